using Engine;

namespace WidgetKit;

// How a widget belongs to its panel, and what the panel keeps of it.
public partial class Widget
{
    /// <summary>Shown below no panel: rows and signs are often made first and put into their window afterwards.</summary>
    static readonly List<Widget> astray = [];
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

    /// <summary>Filled again before the next drawing.</summary>
    public void MarkChanged() => Changed = true;

    /// <summary>Something above has another alpha: the corners stay and only their colours are worked out again.</summary>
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

    /// <summary>Looks for the panel again, after the widget or something above it moved to another parent.</summary>
    public void JoinPanel()
    {
        var found = Panel.Find(Transform);
        if (found == panel && panel != null) return;
        LeavePanel();
        panel = found;
        if (found != null) found.Add(this);
        else astray.Add(this);
        Changed = true;
    }

    /// <summary>Looks for the panels of widgets that had none, once something has moved in the tree.</summary>
    internal static void FindPanels()
    {
        if (astray.Count == 0 || soughtAt == Transform.Rearrangements) return;
        soughtAt = Transform.Rearrangements;
        for (var i = astray.Count - 1; i >= 0; i--)
            if (Panel.Find(astray[i].Transform) != null) astray[i].JoinPanel();
    }

    /// <summary>True when something above moved below another parent, so that the panel may be a different one.</summary>
    internal bool LeftPanel()
    {
        if (rearrangedAt == Transform.Rearrangements || !Transform.Changed) return false;
        return Panel.Find(Transform) != panel;
    }

    void LeavePanel()
    {
        if (panel != null) panel.Remove(this);
        else astray.Remove(this);
        panel = null;
    }

    /// <summary>A box that was given no size of its own takes that of the widget.</summary>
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
