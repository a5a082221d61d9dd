using Engine;

/// <summary>A round shadow on the ground. All of them share mesh and material, so that a crowd's are one draw.</summary>
public sealed class GroundSpot : Component
{
    const float Radius = 0.55f, Height = 0.04f;

    static Mesh? disc;
    static Material? shade;

    static GroundSpot() => GameStatics.EndWithGame(static () => (disc, shade) = (null, null));

    public override void OnWake()
    {
        if (disc == null) disc = MakeDisc();
        if (shade == null) shade = new Material(Shader.Find("Custom/SimpleShadow"));
        var spot = Object.Add<MeshRenderer>();
        (spot.Mesh, spot.SharedMaterial, spot.CastsShadow) = (disc, shade, false);
    }

    static Mesh MakeDisc() => new()
    {
        Name = "ground spot",
        Vertices = [new(-Radius, Height, -Radius), new(-Radius, Height, Radius), new(Radius, Height, Radius), new(Radius, Height, -Radius)],
        Uv = [new(0f, 0f), new(0f, 1f), new(1f, 1f), new(1f, 0f)],
        Triangles = [0, 1, 2, 0, 2, 3],
    };
}
