using Engine;

/// <summary>
/// Darkens everything except characters. A second camera draws the characters, with a black plane behind them. There is one instance per main camera,
/// shared by everything that uses the effect.
/// </summary>
public sealed class DarkBackground
{
    static readonly string[] figureLayers = ["BackLayer", "CityCha", "CollisionCha"];
    /// <summary>Added to the main camera's depth, so the second camera is drawn directly after the main camera and before all others.</summary>
    const float Later = 0.01f;

    static readonly int transparency = Shader.PropertyId("_Transparent");

    public Camera? Main, Figures;
    public SceneObject? Mask;
    public float Alpha = 1f, Speed, Left;
    public bool Started;
    float goal;

    public void Init(Camera? main)
    {
        if (main == null || Figures != null) return;
        Main = main;
        var holder = new SceneObject("BlackScreenCamera");
        holder.Transform.SetParent(main.Transform, false);
        Mask = ResourceManager.InstantiateResource("Prefab/Effect/FlashPlane");
        if (Mask == null)
        {
            EngineObject.DestroyNow(holder);
            return;
        }
        Figures = holder.Add<Camera>();
        (Figures.Far, Figures.Near, Figures.FieldOfView) = (main.Far, main.Near, main.FieldOfView);
        (Figures.Background, Figures.Clear, Figures.CullingMask, Figures.Depth) = (Colour.Clear, ClearMode.Depth, 0, main.Depth + Later);
        Figures.Enabled = false;
        Mask.Transform.SetParent(holder.Transform, false);
        Mask.Transform.SetLocal(Vector3.Zero, Quaternion.Identity, Vector3.One);
        Mask.Layer = Layers.Number("BackLayer");
        Mask.Active = false;
        SetAlpha(0f);
    }

    public void Fade(float to, float seconds)
    {
        if (DramaAnimManager.isPlayingCutscene || !ShowApart(true)) return;
        goal = Maths.Clamp01(to);
        if (seconds <= 0f)
        {
            Arrive();
            return;
        }
        (Left, Speed, Started) = (seconds, (to - Alpha) / seconds, true);
        if (Mask != null) Mask.Active = true;
    }

    /// <summary>Updates the final darkness when scripts change the values of a fade.</summary>
    public void Aim() => goal = MathF.Round(Maths.Clamp01(Alpha + Speed * Left), 3);

    public bool ShowApart(bool apart)
    {
        if (Main == null || Figures == null) return false;
        var figures = Layers.Mask(figureLayers);
        if (apart) Main.CullingMask &= ~figures;
        else Main.CullingMask |= figures;
        Figures.CullingMask = apart ? figures : 0;
        Figures.Enabled = apart;
        // Copy the main camera's view, which may be zoomed.
        if (apart) Follow();
        return true;
    }

    void Follow() => (Figures!.FieldOfView, Figures.Near, Figures.Far) = (Main!.FieldOfView, Main.Near, Main.Far);

    public void SetAlpha(float alpha)
    {
        Alpha = Maths.Clamp01(alpha);
        if (Mask != null && Mask.GetInTree<Renderer>(true).Lives(out var plane) && plane.OwnMaterial.Lives(out var material)) material.Set(transparency, Alpha);
    }

    public void Finish()
    {
        var dark = Alpha > 0f;
        if (!dark) ShowApart(false);
        if (Mask != null) Mask.Active = dark;
    }

    /// <summary>Ends a fade exactly at its final value. Any remaining darkness would keep the second camera enabled.</summary>
    void Arrive()
    {
        Started = false;
        SetAlpha(goal);
        Finish();
    }

    public void Update(float seconds)
    {
        if (Figures != null && Main != null && Figures.Enabled) Follow();
        if (!Started) return;
        Left -= seconds;
        if (Left > 0f) SetAlpha(Alpha + Speed * seconds);
        else Arrive();
    }

    public void Stop()
    {
        (Started, Left) = (false, 0f);
        SetAlpha(0f);
        Finish();
    }
}
