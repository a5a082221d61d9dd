namespace Engine;

/// <summary>The renderers that are shown while the object covers at least the given fraction of the screen's height.</summary>
public sealed class LodLevel
{
    public float Height { get; set; }
    public Renderer[] Renderers { get; set; } = [];
}

/// <summary>
/// Shows one of several levels of detail, depending on the object's size on the screen. If it is too small for the last level, nothing is shown.
/// </summary>
public sealed class LodGroup : Component
{
    static readonly List<LodGroup> groups = [];

    LodLevel[] levels = [];
    Vector3 centre;
    float radius;

    public LodLevel[] Levels
    {
        get => levels;
        set
        {
            Show(null);
            levels = value;
            Measure();
        }
    }

    /// <summary>The level that is always shown, or -1 to choose by size.</summary>
    public int Forced { get; set; } = -1;

    /// <summary>Measures the current size of all renderers.</summary>
    public void Measure()
    {
        Bounds? all = null;
        foreach (var level in levels)
            foreach (var r in level.Renderers)
            {
                if (r == null) continue;
                var bounds = r.Bounds;
                if (all is { } known)
                {
                    known.Include(bounds);
                    bounds = known;
                }
                all = bounds;
            }
        centre = all is { } box ? Transform.ToLocal(box.Centre) : default;
        radius = all?.Extents.Length ?? 0f;
    }

    public override void OnEnabled() => groups.Add(this);

    public override void OnDisabled()
    {
        groups.Remove(this);
        Show(null);
    }

    internal static void Choose(Vector3 eye, float lens)
    {
        for (var i = 0; i < groups.Count; i++) groups[i].ChooseFor(eye, lens);
    }

    void ChooseFor(Vector3 eye, float lens)
    {
        var height = radius * lens * RenderSettings.LodBias / MathF.Max((Transform.ToWorld(centre) - eye).Length, 0.01f);
        var chosen = Forced;
        for (var i = 0; i < levels.Length && chosen < 0; i++)
            if (height >= levels[i].Height) chosen = i;
        Show(chosen < 0 ? levels.Length : Math.Min(chosen, levels.Length - 1));
    }

    /// <summary>Shows a level, or all of them if the argument is null.</summary>
    void Show(int? chosen)
    {
        for (var i = 0; i < levels.Length; i++)
            foreach (var r in levels[i].Renderers)
                if (r is not null) r.HiddenByLod = chosen is { } c && c != i;
        if (chosen is not { } level || level >= levels.Length) return;
        // Levels can share renderers, so show those of this level again.
        foreach (var r in levels[level].Renderers)
            if (r is not null) r.HiddenByLod = false;
    }
}
