using Engine;

namespace AreaTOD;

// Stand-in: no area has a shape yet.
public class AreaShape : Component
{
    /// <summary>1 inside, falling to 0 at the end of its border.</summary>
    public float WeightAt(Vector3 point) => 0f;
}
