using Engine;
using Rules;
using Flat = System.Numerics.Vector2;

/// <summary>An area on the ground. Heights are ignored, and a character is inside if any part of its collision circle is.</summary>
public class IScaner(Vector3 center)
{
    protected const float DrawSeconds = 1f;

    public Vector3 scanCenter = center;

    /// <summary>Whether each check draws the outline. Only has an effect while debug logging is on.</summary>
    public bool drawRange;
    public Colour drawColor = Colour.Red;

    public virtual bool Scan(ClientCha target) => true;
    public virtual float GetMaxLength() => 0f;

    protected Flat Centre => new(scanCenter.x, scanCenter.z);
    protected static Flat PlaceOf(ClientCha cha) => new(cha.transCached.Position.x, cha.transCached.Position.z);
}

public class Rect_Scaner(Vector3 center, float width, float length, float forwardAngle) : IScaner(center)
{
    /// <summary>The width, the length, and the direction in degrees.</summary>
    public float rectWidth = width, rectLength = length, rectForwardAngle = forwardAngle;

    public override float GetMaxLength() => MathF.Sqrt((rectLength * rectLength + rectWidth * rectWidth) / 4f);

    public override bool Scan(ClientCha target)
    {
        if (drawRange) DebugLogger.DrawRect(scanCenter, rectLength, rectWidth, Quaternion.FromEuler(0f, rectForwardAngle, 0f), drawColor, DrawSeconds);
        return target != null && Reach.Box(Centre, rectWidth, rectLength, rectForwardAngle, PlaceOf(target), target.GetCollisionRadius());
    }

    /// <summary>Whether a point lies inside the rectangle with these corners. Heights are ignored.</summary>
    public static bool IsInRectArea(Vector3 p1, Vector3 p2, Vector3 p3, Vector3 p4, Vector3 point) =>
        Multiply(point, p1, p2) * Multiply(point, p4, p3) <= 0f && Multiply(point, p4, p1) * Multiply(point, p3, p2) <= 0f;

    /// <summary>Returns the cross product of the vectors from the last point to the first two.</summary>
    public static float Multiply(Vector3 p, Vector3 p1, Vector3 p2) => (p.x - p2.x) * (p1.z - p2.z) - (p1.x - p2.x) * (p.z - p2.z);
}

/// <summary>A circle, or a ring if the inner radius is above 0.</summary>
public class Circle_Scaner(Vector3 center, float radius, float minRadius) : IScaner(center)
{
    public float circleRadius = radius, circleMinRadius = minRadius;

    public override float GetMaxLength() => circleRadius;

    public override bool Scan(ClientCha target)
    {
        if (drawRange) DebugLogger.DrawCircle(scanCenter, circleRadius, drawColor, DrawSeconds);
        return target != null && Reach.Ring(Centre, circleRadius, circleMinRadius, PlaceOf(target), target.GetCollisionRadius());
    }
}

public class Sector_Scaner(Vector3 center, float radius, float angle, float forwardAngle) : IScaner(center)
{
    /// <summary>The radius, the total angle, and the direction of the centre line. Both angles are in degrees.</summary>
    public float sectorRadius = radius, sectorAngle = angle, sectorForwardAngle = forwardAngle;

    public override float GetMaxLength() => sectorRadius;

    public override bool Scan(ClientCha target)
    {
        if (drawRange) DebugLogger.DrawSector(scanCenter, sectorRadius, sectorAngle, sectorForwardAngle, drawColor, DrawSeconds);
        return target != null && Reach.Sector(Centre, sectorRadius, sectorAngle, sectorForwardAngle, PlaceOf(target), target.GetCollisionRadius());
    }
}
