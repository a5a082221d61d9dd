using Engine;

/// <summary>A plane before the camera that covers its whole picture: a black screen or a flash of colour.</summary>
public sealed class ScreenPlane : Component
{
    /// <summary>Metres before the camera, and half the width and height there: enough for any usual field of view.</summary>
    public float distance = 90f, halfWidth = 240f, halfHeight = 140f;

    /// <summary>The usual one leaves out what stands before the plane.</summary>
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
