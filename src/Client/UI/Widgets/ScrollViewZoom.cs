using Engine;
using WidgetKit;

/// <summary>Enlarges the items in a horizontal list as they pass a line.</summary>
public class ScrollViewZoom : Component
{
    ScrollArea? mScrollView;
    Panel? panel;

    /// <summary>Set to true to update the layout once at the end of the frame.</summary>
    public bool repositionNow = true;
    /// <summary>The x position of the line, relative to the parent of the scroll area.</summary>
    public float focusOffset = 340f;
    public float focusScale = 1.2f, normalScale = 1f;
    /// <summary>The distance from the line at which an item has its normal size.</summary>
    public float focusArea = 180f;
    public float itemOffsetX, itemOffsetY, itemSpace;
    public bool ISZOOM = true;
    /// <summary>The distance of the nearest item from the line.</summary>
    public float deltFocus;

    public override void OnStart()
    {
        mScrollView = GetInParents<ScrollArea>();
        if (mScrollView == null) return;
        panel = mScrollView.Panel;
        panel.OnClipMove += OnMove;
    }

    public override void OnDestroyed()
    {
        if (panel != null) panel.OnClipMove -= OnMove;
    }

    public override void OnFrameEnd()
    {
        if (mScrollView == null || !repositionNow || !ISZOOM) return;
        ItemsAutoLayout(0);
        repositionNow = false;
    }

    public void OnMove(Panel moved)
    {
        if (ISZOOM) ItemsAutoLayout(0);
    }

    public void ItemsAutoLayout(int index)
    {
        if (mScrollView == null) return;
        deltFocus = float.MaxValue;
        for (var i = 0; i < Transform.ChildCount; i++)
        {
            var child = Transform.Child(i);
            if (!child.Object.Active) continue;
            var a = mScrollView.Transform.LocalPosition.x + child.LocalPosition.x - focusOffset;
            if (MathF.Abs(a) < MathF.Abs(deltFocus)) deltFocus = a;
            var scale = Maths.Lerp(focusScale, normalScale, focusArea > 0f ? MathF.Abs(a) / focusArea : 1f);
            child.LocalScale = new Vector3(scale, scale, child.LocalScale.z);
        }
    }
}
