namespace System.Runtime.CompilerServices;

/// <summary>Required to compile records for .NET Standard 2.0, which compiler extensions have to target.</summary>
static class IsExternalInit;
