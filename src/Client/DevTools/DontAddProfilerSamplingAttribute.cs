namespace KRCommon;

/// <summary>Excludes a type or member from profiling.</summary>
[AttributeUsage(AttributeTargets.All)]
public sealed class DontAddProfilerSamplingAttribute : Attribute;
