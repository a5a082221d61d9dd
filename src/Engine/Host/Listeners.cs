namespace Engine;

/// <summary>Calls event handlers one by one so that an exception in one of them affects neither the others nor the caller.</summary>
public static class Listeners
{
    /// <summary>Calls all handlers and logs their exceptions.</summary>
    /// <param name="listeners">The handlers, or null if there are none.</param>
    /// <param name="call">Invokes one handler.</param>
    /// <param name="source">The object that is named in error messages.</param>
    public static void Notify<T>(T? listeners, Action<T> call, EngineObject? source = null) where T : Delegate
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
