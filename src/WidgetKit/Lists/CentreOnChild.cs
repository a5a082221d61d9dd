using Engine;

namespace WidgetKit;

/// <summary>Makes a scroll area stop with one child in its centre.</summary>
public class CentreOnChild : Component
{
    public float springStrength = 8f;
    /// <summary>
    /// The distance in pixels after which a drag moves on to the next or previous child, even if the current one is still the nearest. 0 always picks
    /// the nearest.
    /// </summary>
    public float nextPageThreshold;
    public Action? onFinished;
    /// <summary>Called when the area starts moving to a child.</summary>
    public Action<SceneObject>? onCentre;

    public ScrollArea? Area { get; protected set; }
    public SceneObject? CentredObject { get; protected set; }

    public override void OnStart() => Recenter();

    public override void OnEnabled()
    {
        if (Area == null) return;
        Area.CentreOnChild = this;
        Recenter();
    }

    public override void OnDisabled()
    {
        if (Area != null && Area.CentreOnChild == this) Area.CentreOnChild = null;
    }

    public override void OnDestroyed()
    {
        if (Area != null) Area.DragFinished -= OnDragFinished;
    }

    protected virtual void OnDragFinished()
    {
        if (ActiveAndEnabled) Recenter();
    }

    /// <summary>Finds the scroll area above and subscribes to its drags. Disables this component if there is none.</summary>
    protected virtual bool FindArea()
    {
        if (Area != null) return true;
        Area = GetInParents<ScrollArea>();
        if (Area == null)
        {
            Log.Warning($"{GetType().Name} requires {nameof(ScrollArea)} on a parent object in order to work");
            Enabled = false;
            return false;
        }
        Area.CentreOnChild = this;
        Area.DragFinished += OnDragFinished;
        foreach (var bar in (ReadOnlySpan<ProgressBar?>)[Area.HorizontalBar, Area.VerticalBar])
            if (bar is Slider slider) slider.DragFinished += OnDragFinished;
        return true;
    }

    /// <summary>Centres the child that is nearest to where the current movement would end.</summary>
    public virtual void Recenter()
    {
        if (!FindArea() || Transform.ChildCount == 0) return;
        var corners = Area!.Panel.WorldCorners;
        var centre = (corners[0] + corners[2]) * 0.5f;
        var speed = Area.Momentum * Area.MomentumAmount;
        var pick = centre - Spring.Dampen(ref speed, 9f, 2f) * 0.01f;
        Area.Momentum = default;

        var children = Candidates();
        var chosen = -1;
        var nearest = float.MaxValue;
        for (var i = 0; i < children.Count; i++)
        {
            var distance = (children[i].Position - pick).LengthSquared;
            if (distance >= nearest) continue;
            nearest = distance;
            chosen = i;
        }
        if (chosen < 0) return;
        if (nextPageThreshold > 0f && KitCamera.Current is { } touch && CentredObject != null && CentredObject == children[chosen].Object)
        {
            var way = Transform.Rotation * touch.TotalDelta;
            var along = Area.Movement switch { Movement.Horizontal => way.x, Movement.Vertical => -way.y, _ => way.Length };
            if (along > nextPageThreshold) chosen = Math.Max(0, chosen - 1);
            else if (along < -nextPageThreshold) chosen = Math.Min(children.Count - 1, chosen + 1);
        }
        CentreOn(children[chosen], centre);
    }

    /// <summary>Returns the children that can be centred, in order.</summary>
    protected virtual List<Transform> Candidates()
    {
        var children = Get<GridLayout>() is { IsNone: false } grid ? grid.ChildList() : Enumerable.Range(0, Transform.ChildCount).Select(Transform.Child).ToList();
        children.RemoveAll(static t => !t.Object.ActiveInTree);
        return children;
    }

    public void CentreOn(Transform target)
    {
        if (!FindArea()) return;
        var corners = Area!.Panel.WorldCorners;
        CentreOn(target, (corners[0] + corners[2]) * 0.5f);
    }

    /// <summary>Moves the scroll area so that the child ends up at a point in the world.</summary>
    protected void CentreOn(Transform? target, Vector3 point)
    {
        if (target == null || Area == null)
        {
            CentredObject = null;
            return;
        }
        CentredObject = target.Object;
        var panel = Area.Transform;
        var offset = panel.ToLocal(target.Position) - panel.ToLocal(point);
        if (!Area.CanMoveHorizontally) offset.x = 0f;
        if (!Area.CanMoveVertically) offset.y = 0f;
        offset.z = 0f;
        Spring.Begin(panel.Object, panel.LocalPosition - offset, springStrength).onFinished = onFinished;
        onCentre?.Invoke(target.Object);
    }
}
