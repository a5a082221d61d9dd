using Engine;

namespace WidgetKit;

/// <summary>An item that can be dragged to a <see cref="DropTarget"/>. If it is dropped anywhere else, it returns to its place.</summary>
public class DragItem : Component
{
    Transform? home;
    Vector3 homePosition;
    int homeIndex;
    SceneObject? carried;

    /// <summary>Whether to drag a copy and leave the original in place.</summary>
    public bool cloneOnDrag;
    /// <summary>Whether only mostly horizontal drags pick up the item. Vertical drags can then scroll a list.</summary>
    public bool onlySideways;

    public Action<DragItem, SceneObject?>? Dropped;

    public virtual void OnDragStart()
    {
        if (!Enabled || KitCamera.Current is not { } touch) return;
        if (onlySideways && MathF.Abs(touch.TotalDelta.x) <= MathF.Abs(touch.TotalDelta.y)) return;
        if (cloneOnDrag) carried = SceneObject.Copy(Object, Transform.Parent, null, Name);
        if (carried == null) carried = Object;
        var t = carried.Transform;
        (home, homePosition, homeIndex) = (t.Parent, t.LocalPosition, t.Index);
        var root = KitRoot.Above(Object);
        var panel = Panel.Find(Transform);
        // Leave the clipped panel so that the item is visible everywhere.
        if (root != null && panel != null && panel.Clipping == Clipping.Clip) t.SetParent(root.Transform, true);
        foreach (var collider in carried.GetAllInTree<Collider>()) collider.Enabled = false;
    }

    public virtual void OnDrag(Vector2 delta)
    {
        if (carried == null || KitCamera.CurrentCamera == null) return;
        var camera = KitCamera.CurrentCamera.Camera;
        var p = camera.ScreenToWorld(KitCamera.LastPosition);
        carried.Transform.Position = new Vector3(p.x, p.y, carried.Transform.Position.z);
    }

    public virtual void OnDragEnd()
    {
        if (carried == null) return;
        var was = carried;
        carried = null;
        foreach (var collider in was.GetAllInTree<Collider>()) collider.Enabled = true;
        var under = KitCamera.Current?.Object;
        var target = under != null && under != KitCamera.FallThrough ? under.GetInParents<DropTarget>() : null;
        Dropped?.Invoke(this, under);
        if (target != null && target.Take(this))
        {
            if (was != Object) EngineObject.Destroy(was);
            return;
        }
        if (was != Object)
        {
            EngineObject.Destroy(was);
            return;
        }
        if (home != null && was.Transform.Parent != home)
        {
            was.Transform.SetParent(home, true);
            was.Transform.Index = homeIndex;
        }
        Spring.Begin(was, homePosition, 15f);
    }
}

/// <summary>An object on which dragged items can be dropped.</summary>
public sealed class DropTarget : Component
{
    /// <summary>The function that decides whether an item is accepted, or null to accept all. Rejected items return to their place.</summary>
    public Func<DragItem, bool>? Accept;
    public List<EventBinding> onDrop = [];
    public static DragItem? Item { get; private set; }

    internal bool Take(DragItem item)
    {
        if (!ActiveAndEnabled) return false;
        Item = item;
        var taken = Accept is null || Accept(item);
        if (taken) Bindings.Run(onDrop);
        Item = null;
        return taken;
    }
}
