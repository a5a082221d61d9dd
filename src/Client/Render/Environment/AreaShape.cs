using Engine;

namespace AreaTOD;

// Stand-in: no area has a shape yet.
public class AreaShape : Component
{
    /// <summary>How far beyond its edge an area still counts.</summary>
    public float GradientDistance = 5f;

    public virtual bool isNearAreaFast(Vector3 point) => false;

    /// <summary>0 inside.</summary>
    public virtual float PointDistance(Vector3 point) => float.MaxValue;
}
