using Engine;

/// <summary>A round shadow on the ground. All instances share a mesh and a material, so the shadows of a crowd are drawn in one call.</summary>
public sealed class GroundSpot : Component
{
    const float Radius = 0.55f, Height = 0.04f, MinLeap = 0.3f;
    const string StandInName = "ground spot";

    static Mesh? disc;
    static Material? shade;

    /// <summary>The character that casts the shadow, which stays on the ground when the character jumps. Null for models that cannot jump.</summary>
    public Transform? Character;

    static GroundSpot() => GameStatics.EndWithGame(static () => (disc, shade) = (null, null));

    public override void OnWake()
    {
        if (disc == null) disc = MakeDisc();
        if (shade == null) shade = new Material(Shader.Find("Custom/SimpleShadow"));
        var spot = Object.Add<MeshRenderer>();
        (spot.Mesh, spot.SharedMaterial, spot.CastsShadow) = (disc, shade, false);
    }

    /// <summary>Runs after all characters have moved so that the shadow does not lag behind a fast jump.</summary>
    public override void OnFrameEnd()
    {
        if (Character == null) return;
        var at = Character.Position;
        var ground = PathFinder.GetHeight(at.x, at.z);
        if (ground != 0f && at.y - ground > MinLeap) Transform.Position = at with { y = ground };
        else if (Transform.LocalPosition != Vector3.Zero) Transform.LocalPosition = Vector3.Zero;
    }

    /// <summary>Adds a round shadow to a model if software rendering is used, because the sun does not cast shadows of characters then.</summary>
    public static void StandInForSun(SceneObject? figure)
    {
        if (!Rendering.IsSoftware || figure == null || figure.Transform.Find(StandInName) != null) return;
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
