using Engine;

namespace WidgetKit;

/// <summary>Can be picked up and dropped on a <see cref="DropTarget"/>; elsewhere it goes back.</summary>
public class DragItem : Component
{
    Transform? home;
    Vector3 homePosition;
    int homeIndex;
    SceneObject? carried;

    /// <summary>A copy is carried and the original stays.</summary>
    public bool cloneOnDrag;
    /// <summary>Only a drag that starts so many degrees off the scroll direction picks the item up; 0 for any.</summary>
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
        // Out of the clip region, so that it can be carried anywhere.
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

/// <summary>Something that carried items can be dropped on.</summary>
public sealed class DropTarget : Component
{
    /// <summary>True when the item was taken; false sends it home.</summary>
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
