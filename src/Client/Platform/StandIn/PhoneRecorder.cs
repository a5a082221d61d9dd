using Engine;

/// <summary>Records all calls to the phone's platform in order, as "Class.method(argument, …)" without the package name.</summary>
public sealed class PhoneRecorder : IPhoneLog
{
    readonly List<string> calls = [];
    public IReadOnlyList<string> Calls => calls;

    public void Record(string className, string method, object?[] args) =>
        calls.Add($"{className[(className.LastIndexOf('.') + 1)..]}.{method}({string.Join(", ", args.Select(Shown))})");

    static string Shown(object? arg) => arg is string[] list ? $"[{string.Join(", ", list)}]" : FormattableString.Invariant($"{arg}");
}
