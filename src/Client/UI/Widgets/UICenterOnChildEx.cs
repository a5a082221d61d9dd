using Engine;
using WidgetKit;

/// <summary>Settles on one child of a list, also of one that recycles its objects.</summary>
public class UICenterOnChildEx : CentreOnChild
{
    /// <summary>Recycled objects lie in another order than they stand in the tree: the next page is the one that lies beside.</summary>
    protected override List<Transform> Candidates()
    {
        var children = base.Candidates();
        if (Get<WrapList>() == null) return children;
        if (Area!.Movement == Movement.Horizontal) children.Sort(static (a, b) => a.LocalPosition.x.CompareTo(b.LocalPosition.x));
        else children.Sort(static (a, b) => b.LocalPosition.y.CompareTo(a.LocalPosition.y));
        return children;
    }
}
