namespace Engine;

/// <summary>Tells those who listen, one by one: one who fails holds up neither the others nor whoever tells.</summary>
public static class Listeners
{
    /// <param name="listeners">None is fine.</param>
    /// <param name="call">How to tell one of them.</param>
    /// <param name="source">Named beside an error.</param>
    public static void Tell<T>(T? listeners, Action<T> call, EngineObject? source = null) where T : Delegate
    {
        foreach (var listener in Delegate.EnumerateInvocationList(listeners))
        {
            try
            {
                call(listener);
            }
            catch (Exception e)
            {
                if (source is null) Log.Exception(e);
                else Log.Exception(e, source, listener.Method.Name);
            }
        }
    }
}
