using Engine;

/// <summary>A character's position according to the server. The visible model follows it, and skills and collisions are based on it.</summary>
public class ChaShadow
{
    public Vector3 pos;
    public float speed;

    /// <summary>The movement direction on the ground (x, z) with a length of 1, or zero when the character is standing.</summary>
    public Vector2 direction;

    /// <summary>The direction that the character faces, in degrees.</summary>
    public float facedir;
}
