using Engine;

namespace WidgetKit;

public sealed partial class Panel
{
    const int FirstQueue = 3000;

    readonly List<DrawCall> calls = [];
    readonly HashSet<DrawCall> touched = [];
    ClipRegion[] clips = [];
    bool shapeDue = true, orderChanged = true, everUpdated;

    public IReadOnlyList<DrawCall> DrawCalls => calls;

    /// <summary>Gets the number of window pixels per unit in this panel.</summary>
    public float PixelsPerUnit { get; private set; } = 1f;

    /// <summary>Updates all panels. The game calls this once per frame, after everything has moved.</summary>
    public static void UpdateAll()
    {
        Widget.FindPanels();
        var panels = All;
        for (var i = 0; i < panels.Count; i++)
        {
            panels[i].everUpdated = true;
            panels[i].Refresh();
        }
        PlaceAll();
    }

    /// <summary>
    /// Updates all panels again right before drawing, because some widgets, such as name plates, can still move after <see cref="UpdateAll"/>.
    /// </summary>
    static void FollowLateMoves()
    {
        var panels = All;
        for (var i = 0; i < panels.Count; i++)
            if (panels[i].everUpdated) panels[i].Refresh();
        PlaceAll();
    }

    /// <summary>Numbers the draw calls of all panels in order. The effects of a panel come directly after it.</summary>
    static void PlaceAll()
    {
        var queue = FirstQueue;
        var panels = All;
        for (var i = 0; i < panels.Count; i++)
        {
            var panel = panels[i];
            var place = panel.SnappedPlace();
            var visible = !panel.Object.IsDoomed;
            foreach (var call in panel.calls) call.Place(place, panel.Object.Layer, queue++, panel.sortingOrder, panel.clips, visible);
            panel.PlaceEffects(queue++, panel.sortingOrder);
        }
    }

    /// <summary>Marks the widgets for regrouping after some were added, removed or reordered.</summary>
    internal void MarkOrder() => shapeDue = orderChanged = true;

    void Refresh()
    {
        MeasurePixels();
        // Move widgets to their new panel if they or a parent were moved. This removes them from the list, so iterate backwards.
        for (var i = widgets.Count - 1; i >= 0; i--)
            if (i < widgets.Count && widgets[i].LeftPanel()) widgets[i].JoinPanel();
        if (orderChanged)
        {
            orderChanged = false;
            widgets.Sort(static (a, b) => a.Depth != b.Depth ? a.Depth.CompareTo(b.Depth) : a.Id.CompareTo(b.Id));
        }
        var toPanel = Transform.World.Inverse;
        touched.Clear();
        for (var i = 0; i < widgets.Count; i++)
        {
            var widget = widgets[i];
            switch (widget.Refresh(toPanel))
            {
                case Widget.Redraw.Shape:
                    shapeDue = true;
                    break;
                case Widget.Redraw.Corners when !shapeDue && widget.DrawCall is { } call:
                    call.Copy(widget);
                    touched.Add(call);
                    break;
            }
        }
        if (shapeDue) Regroup();
        else foreach (var call in touched) call.Upload();
        UpdateClips();
    }

    /// <summary>Divides the widgets into draw calls again.</summary>
    void Regroup()
    {
        shapeDue = false;
        var used = 0;
        DrawCall? call = null;
        foreach (var widget in widgets)
        {
            widget.DrawCall = null;
            if (widget.CornerCount == 0) continue;
            if (call is null || !call.Accepts(widget))
            {
                call?.Upload();
                if (used == calls.Count) calls.Add(new DrawCall());
                call = calls[used++];
                call.Begin(widget);
            }
            call.Add(widget);
        }
        call?.Upload();
        for (var i = calls.Count - 1; i >= used; i--)
        {
            calls[i].Destroy();
            calls.RemoveAt(i);
        }
    }

    void DropBatches()
    {
        foreach (var call in calls) call.Destroy();
        calls.Clear();
        shapeDue = true;
    }

    void MeasurePixels()
    {
        var camera = CameraFor(Object.Layer);
        var perWorldUnit = camera != null && camera.Orthographic ? camera.PixelHeight / (2f * camera.OrthographicSize) : 0f;
        PixelsPerUnit = perWorldUnit > 0f ? MathF.Max(0.01f, perWorldUnit * Transform.WorldScale.y) : 1f;
    }

    static Camera? CameraFor(int layer)
    {
        var kit = KitCamera.ForLayer(layer);
        if (kit != null) return kit.Camera;
        foreach (var camera in Camera.All)
            if (camera.Orthographic && (camera.CullingMask & 1 << layer) != 0) return camera;
        return null;
    }

    /// <summary>Returns the panel's position, aligned to whole pixels so that text stays sharp after scrolling.</summary>
    Matrix4 SnappedPlace()
    {
        var place = Transform.World;
        var camera = CameraFor(Object.Layer);
        if (camera == null || !camera.Orthographic || place.m01 != 0f || place.m10 != 0f) return place;
        var pixels = camera.PixelHeight / (2f * camera.OrthographicSize);
        var centre = camera.Transform.Position;
        place.m03 = Snap(place.m03 - centre.x, camera.PixelWidth) + centre.x;
        place.m13 = Snap(place.m13 - centre.y, camera.PixelHeight) + centre.y;
        return place;

        float Snap(float v, int size)
        {
            var half = size * 0.5f;
            return (MathF.Round(half + v * pixels) - half) / pixels;
        }
    }

    /// <summary>Collects up to two clip regions, starting with this panel's own and continuing with the panels above.</summary>
    void UpdateClips()
    {
        var count = 0;
        Span<ClipRegion> found = stackalloc ClipRegion[2];
        for (var p = this; p != null && count < 2; p = p.Transform.Parent != null ? Find(p.Transform.Parent) : null)
        {
            if (p.clipping != Clipping.Clip) continue;
            found[count++] = p == this ? RegionOf(p) : Seen(p);
        }
        if (clips.Length != count) clips = new ClipRegion[count];
        for (var i = 0; i < count; i++) clips[i] = found[i];
    }

    static ClipRegion RegionOf(Panel p)
    {
        var r = p.FinalClip;
        return new ClipRegion(new Vector2(r.x, r.y), new Vector2(r.z * 0.5f, r.w * 0.5f), p.ClipSoftness);
    }

    /// <summary>Returns the clip region of another panel in this panel's space.</summary>
    ClipRegion Seen(Panel other) => Moved(RegionOf(other), Transform.World.Inverse * other.Transform.World);

    static ClipRegion Moved(in ClipRegion r, in Matrix4 place)
    {
        var scale = new Vector2(new Vector2(place.m00, place.m10).Length, new Vector2(place.m01, place.m11).Length);
        return new ClipRegion(place.Point(r.Centre), new Vector2(r.HalfSize.x * scale.x, r.HalfSize.y * scale.y),
            new Vector2(r.Softness.x * scale.x, r.Softness.y * scale.y), r.Angle + MathF.Atan2(place.m10, place.m00) * Maths.RadToDeg);
    }

    void PlaceEffects(int queue, int order)
    {
        var isSame = panelEffectRenderQueue == queue && panelEffectSortingOrder == order && EffectClips.Length == clips.Length;
        if (EffectClips.Length != clips.Length) EffectClips = new ClipRegion[clips.Length];
        for (var i = 0; i < clips.Length; i++) EffectClips[i] = Moved(clips[i], Transform.World);
        if (isSame) return;
        panelEffectRenderQueue = queue;
        panelEffectSortingOrder = order;
        TeXiaoChangedEvent?.Invoke();
    }
}
