using Engine;

/// <summary>A plane in front of the camera that covers the whole view, for a black screen or a coloured flash.</summary>
public sealed class ScreenPlane : Component
{
    /// <summary>The distance from the camera and half the size of the plane, in metres. Large enough for any normal field of view.</summary>
    public float distance = 90f, halfWidth = 240f, halfHeight = 140f;

    /// <summary>The name of the shader. With the default one, objects in front of the plane stay visible.</summary>
    public string shader = "Custom/ScreenMask";

    public override void OnWake()
    {
        var plane = Object.Add<MeshRenderer>();
        (plane.CastsShadow, plane.ReceivesShadow) = (false, false);
        plane.Mesh = new Mesh
        {
            Vertices = [new(-halfWidth, -halfHeight, distance), new(-halfWidth, halfHeight, distance), new(halfWidth, halfHeight, distance), new(halfWidth, -halfHeight, distance)],
            Uv = [new(0f, 0f), new(0f, 1f), new(1f, 1f), new(1f, 0f)],
            Triangles = [0, 1, 2, 0, 2, 3],
        };
        plane.SharedMaterial = new Material(Shader.Find(shader));
    }
}
