using Engine;

/// <summary>
/// Where a character is for the server. Its model follows; skills and walls count from here.
/// </summary>
public class ChaShadow
{
    public Vector3 pos;
    public float speed;

    /// <summary>Unit direction on the ground (x, z); zero when standing.</summary>
    public Vector2 direction;

    /// <summary>Degrees.</summary>
    public float facedir;
}
