using Engine;
using WidgetKit;

/// <summary>Centres a child of a list, including lists that reuse their items.</summary>
public class UICenterOnChildEx : CentreOnChild
{
    /// <summary>Returns the children that can be centred. Reused items are sorted by position, because their order in the hierarchy is different.</summary>
    protected override List<Transform> Candidates()
    {
        var children = base.Candidates();
        if (Get<WrapList>() == null) return children;
        if (Area!.Movement == Movement.Horizontal) children.Sort(static (a, b) => a.LocalPosition.x.CompareTo(b.LocalPosition.x));
        else children.Sort(static (a, b) => b.LocalPosition.y.CompareTo(a.LocalPosition.y));
        return children;
    }
}
