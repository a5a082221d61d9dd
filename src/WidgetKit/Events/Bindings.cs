using Engine;

namespace WidgetKit;

/// <summary>Extension methods for lists of event handlers, which templates and code bind to widgets.</summary>
public static class Bindings
{
    /// <summary>Runs all handlers in order. Handlers can change the list or destroy its owner.</summary>
    public static void Run(List<EventBinding>? list)
    {
        if (list is null || list.Count == 0) return;
        if (list.Count == 1)
        {
            list[0].Invoke();
            return;
        }
        foreach (var binding in list.ToArray()) binding.Invoke();
    }

    /// <summary>Adds a handler if it is not in the list yet, and returns its binding.</summary>
    public static EventBinding Add(this List<EventBinding> list, Action handler)
    {
        var found = list.Find(b => b.Handler == handler);
        if (found is null) list.Add(found = new EventBinding(handler));
        return found;
    }

    public static void Remove(this List<EventBinding> list, Action handler) => list.RemoveAll(b => b.Handler == handler);

    /// <summary>Replaces all handlers with this one.</summary>
    public static void Set(this List<EventBinding> list, Action handler)
    {
        list.Clear();
        list.Add(new EventBinding(handler));
    }
}
