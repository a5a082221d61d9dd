/*
 * Fits a sedan chair to uneven ground. OnStart measures the horizontal distance between the front
 * and back points, or removes the component if something it needs is missing. OnFrameEnd then
 * reads the ground height below both ends, lifts the points to it, and shifts and tilts the middle
 * point to match.
 */
using Engine;

/// <summary>Adjusts the height and tilt of a sedan chair to the ground under its bearers.</summary>
public class ChairPhysicsSim : Component
{
    public Transform? middlePoint, frontCenter, backCenter;
    public float heightOffsetFront, heightOffsetBack, deltaHeight, deltaDis = 1f;
    public List<Transform> frontPoints = [], backPoints = [];
    public Vector3 UpAxis = new(0f, 0f, 1f);
    ClipPlayer? animComponent;

    public override void OnStart()
    {
        if (middlePoint == null || frontCenter == null || backCenter == null || frontPoints.Count == 0 || backPoints.Count == 0 || Object.Layer == Layers.Number("DramaActor"))
        {
            Destroy(this);
            return;
        }
        Vector3 front = Mean(frontPoints), back = Mean(backPoints);
        deltaDis = new Vector2(front.x - back.x, front.z - back.z).Length;
        deltaHeight = (front.y + back.y) * 0.5f - middlePoint.Position.y;
        animComponent = GetInParents<ClipPlayer>();
        if (animComponent != null) animComponent.Always = true;
    }

    static Vector3 Mean(List<Transform> points)
    {
        var sum = Vector3.Zero;
        foreach (var point in points) sum += point.Position;
        // OnStart has already ruled out an empty list, which would divide by zero.
        return sum * (1f / points.Count);
    }

    static float Ground(Transform at) => PathFinder.GetHeight(at.Position.x, at.Position.z);

    public override void OnFrameEnd()
    {
        // If the two ends are at the same point, no slope can be calculated.
        if (middlePoint == null || frontCenter == null || backCenter == null || deltaDis <= 0f) return;
        float front = Ground(frontCenter), back = Ground(backCenter), middle = Ground(Transform);
        Raise(frontPoints, front + heightOffsetFront);
        Raise(backPoints, back + heightOffsetBack);
        // Front ground 3, back ground 1 and deltaDis 2 give atan(1), a pitch of 45 degrees.
        var pitch = MathF.Atan((front - back) / deltaDis) * Maths.RadToDeg;
        // This shift and the turn below are added to the current pose, so they rely on the pose
        // being set anew before each call.
        middlePoint.LocalPosition += UpAxis * ((front + back) * 0.5f - middle);
        // The default UpAxis (0, 0, 1) becomes (0, 1, 0) here, so the pitch turns around the local
        // Y axis.
        middlePoint.LocalRotation *= Quaternion.FromEuler(new Vector3(UpAxis.y, UpAxis.z, UpAxis.x) * pitch);
    }

    static void Raise(List<Transform> points, float height)
    {
        foreach (var point in points)
            if (point != null) point.Position = new Vector3(point.Position.x, height, point.Position.z);
    }
}
