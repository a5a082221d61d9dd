namespace System.Runtime.CompilerServices;

/// <summary>Lets records compile for the old framework that compiler extensions target.</summary>
static class IsExternalInit;
