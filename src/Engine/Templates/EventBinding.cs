namespace Engine;

/// <summary>A handler for widget events. It is either a method of a component, with an optional argument, or <see cref="Handler"/>.</summary>
public sealed partial class EventBinding
{
    public Component? Target { get; set; }
    public string Method { get; set; } = "";
    public object? Argument { get; set; }
    /// <summary>A handler that was set by code instead of by name.</summary>
    public Action? Handler { get; set; }

    public EventBinding() { }
    public EventBinding(Action handler) => Handler = handler;
    public EventBinding(Component target, string method, object? argument = null) => (Target, Method, Argument) = (target, method, argument);

    public void Invoke()
    {
        if (Handler is { } handler)
        {
            try { handler(); }
            catch (Exception e) { Log.Exception(e, handler.Target as EngineObject, handler.Method.Name); }
        }
        else if (Target != null)
        {
            NamedMethods.Call(Target, Method, Argument);
        }
    }
}
