using System.Runtime.CompilerServices;

// All calls to the interpreter use only numbers and pointers, so no marshalling is needed.
[assembly: DisableRuntimeMarshalling]
