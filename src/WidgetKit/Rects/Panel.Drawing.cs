using Engine;

namespace WidgetKit;

public sealed partial class Panel
{
    private bool contentDue = true, widgetOrderDue = true;

    /// <summary>Brings every panel up to date. The game calls it once a frame, after everything has moved.</summary>
    public static void UpdateAll()
    {
        var panels = All;
        for (var i = 0; i < panels.Count; i++) panels[i].Refresh();
    }

    /// <summary>Some widget has to be filled again.</summary>
    internal void MarkContent() => contentDue = true;

    /// <summary>Widgets came, went or changed their order.</summary>
    internal void MarkOrder() => contentDue = widgetOrderDue = true;

    // Stand-in: widgets are kept in order but not drawn yet.
    private void Refresh()
    {
        if (widgetOrderDue) widgets.Sort(static (a, b) => a.Depth != b.Depth ? a.Depth.CompareTo(b.Depth) : a.Id.CompareTo(b.Id));
        contentDue = widgetOrderDue = false;
    }

    private void DropBatches() { }

    private void RaiseEffectOrder(int queue, int order)
    {
        if (panelEffectRenderQueue == queue && panelEffectSortingOrder == order) return;
        panelEffectRenderQueue = queue;
        panelEffectSortingOrder = order;
        TeXiaoChangedEvent?.Invoke();
    }
}
