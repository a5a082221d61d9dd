using System.Runtime.CompilerServices;

// Every call into the interpreter passes plain numbers and pointers: nothing to convert on the way.
[assembly: DisableRuntimeMarshalling]
