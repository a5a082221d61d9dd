using Engine;

/// <summary>A round shadow on the ground. All of them share mesh and material, so that a crowd's are one draw.</summary>
public sealed class GroundSpot : Component
{
    const float Radius = 0.55f, Height = 0.04f, MinLeap = 0.3f;
    const string StandInName = "ground spot";

    static Mesh? disc;
    static Material? shade;

    /// <summary>Whose shadow it is, when he can leave the ground: the spot stays there.</summary>
    public Transform? Leaper;

    static GroundSpot() => GameStatics.EndWithGame(static () => (disc, shade) = (null, null));

    public override void OnWake()
    {
        if (disc == null) disc = MakeDisc();
        if (shade == null) shade = new Material(Shader.Find("Custom/SimpleShadow"));
        var spot = Object.Add<MeshRenderer>();
        (spot.Mesh, spot.SharedMaterial, spot.CastsShadow) = (disc, shade, false);
    }

    /// <summary>When everybody has moved: a leap is fast.</summary>
    public override void OnFrameEnd()
    {
        if (Leaper == null) return;
        var at = Leaper.Position;
        var ground = PathFinder.GetHeight(at.x, at.z);
        if (ground != 0f && at.y - ground > MinLeap) Transform.Position = at with { y = ground };
        else if (Transform.LocalPosition != Vector3.Zero) Transform.LocalPosition = Vector3.Zero;
    }

    /// <summary>For a figure that has none but the sun's shadow: no figure throws that where the processor draws.</summary>
    public static void StandInForSun(SceneObject? figure)
    {
        if (!Rendering.ByProcessor || figure == null || figure.Transform.Find(StandInName) != null) return;
        var spot = new SceneObject(StandInName) { Layer = figure.Layer };
        spot.Transform.SetParent(figure.Transform, false);
        spot.Add<GroundSpot>();
    }

    static Mesh MakeDisc() => new()
    {
        Name = "ground spot",
        Vertices = [new(-Radius, Height, -Radius), new(-Radius, Height, Radius), new(Radius, Height, Radius), new(Radius, Height, -Radius)],
        Uv = [new(0f, 0f), new(0f, 1f), new(1f, 1f), new(1f, 0f)],
        Triangles = [0, 1, 2, 0, 2, 3],
    };
}
