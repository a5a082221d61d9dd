namespace KRCommon;

/// <summary>Whoever measures the game's methods leaves these out.</summary>
[AttributeUsage(AttributeTargets.All)]
public sealed class DontAddProfilerSamplingAttribute : Attribute;
