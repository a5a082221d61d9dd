using Engine;

namespace WidgetKit;

// This part connects a widget to its panel.
public partial class Widget
{
    /// <summary>Active widgets that are not below any panel. Many widgets are created before they are added to their window.</summary>
    static readonly List<Widget> withoutPanel = [];
    static int soughtAt;

    Panel? panel;
    BoxCollider? followingCollider;

    internal bool Changed { get; private set; } = true;
    bool alphaChanged;

    public Panel? Panel
    {
        get
        {
            if (panel == null && ActiveAndEnabled) JoinPanel();
            return panel;
        }
    }

    /// <summary>Marks the widget to be filled again before the next frame is drawn.</summary>
    public void MarkChanged() => Changed = true;

    /// <summary>Marks the colours for an update after the alpha of a parent has changed. The corners stay the same.</summary>
    internal void MarkFaded() => alphaChanged = true;

    public override void OnEnabled()
    {
        base.OnEnabled();
        FindCollider();
        JoinPanel();
    }

    public override void OnDisabled()
    {
        base.OnDisabled();
        LeavePanel();
    }

    /// <summary>Finds the widget's panel again. Call this after the widget or one of its parents was moved to another parent.</summary>
    public void JoinPanel()
    {
        var found = Panel.Find(Transform);
        if (found == panel && panel != null) return;
        LeavePanel();
        panel = found;
        if (found != null) found.Add(this);
        else withoutPanel.Add(this);
        Changed = true;
    }

    /// <summary>Finds panels for the widgets that have none, if any object was moved to another parent.</summary>
    internal static void FindPanels()
    {
        if (withoutPanel.Count == 0 || soughtAt == Transform.Rearrangements) return;
        soughtAt = Transform.Rearrangements;
        for (var i = withoutPanel.Count - 1; i >= 0; i--)
            if (Panel.Find(withoutPanel[i].Transform) != null) withoutPanel[i].JoinPanel();
    }

    /// <summary>Returns whether the widget now belongs to a different panel because it or one of its parents was moved.</summary>
    internal bool LeftPanel()
    {
        if (rearrangedAt == Transform.Rearrangements || !Transform.Changed) return false;
        return Panel.Find(Transform) != panel;
    }

    void LeavePanel()
    {
        if (panel != null) panel.Remove(this);
        else withoutPanel.Remove(this);
        panel = null;
    }

    /// <summary>Makes the object's box collider follow the size of the widget, unless the collider has been given a size of its own.</summary>
    void FindCollider()
    {
        if (followingCollider != null) return;
        var box = Get<BoxCollider>();
        if (box == null || box.Size != Vector3.One) return;
        followingCollider = box;
        FitCollider();
    }

    void FitCollider()
    {
        if (followingCollider == null) return;
        followingCollider.Center = LocalCentre;
        followingCollider.Size = new Vector3(width, height, 0f);
    }
}
