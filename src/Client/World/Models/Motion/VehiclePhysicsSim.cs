/*
 * Makes a cart trail behind its joint and lean with the ground, and moves the parts of an object
 * that was knocked away. VehiclePhysicsSim remembers its own last position: OnStart records it
 * with the distances to the joint and between the wheels, and OnFrameEnd pulls it towards the
 * joint's new position. HitFlySimulation slows down frame by frame and stops once isFinished is
 * set.
 */
using Engine;

/// <summary>A cart that is pulled along behind a joint. It tilts when its wheels are at different heights.</summary>
public class VehiclePhysicsSim : Component
{
    const float MaxRoll = 30f;

    public float heightOffset, AdjustAngle = 15f;
    public Transform? jointPoint, leftTire, rightTire;
    public Vector3 rot = new(0f, 90f, 0f);
    Vector3 lastJointPoint, lastVehiclePoint;
    float deltaLength, shaftLength;
    ClipPlayer? animComponent;

    public override void OnStart()
    {
        if (jointPoint == null || leftTire == null || rightTire == null || Object.Layer == Layers.Number("DramaActor"))
        {
            Destroy(this);
            return;
        }
        (lastJointPoint, lastVehiclePoint) = (jointPoint.Position, Transform.Position);
        deltaLength = Vector3.Distance(lastVehiclePoint, lastJointPoint);
        shaftLength = Vector3.Distance(leftTire.Position, rightTire.Position);
        rot.z = AdjustAngle;
        animComponent = GetInParents<ClipPlayer>();
        if (animComponent != null) animComponent.Always = true;
    }

    public override void OnFrameEnd()
    {
        if (jointPoint == null || leftTire == null || rightTire == null) return;
        var joint = jointPoint.Position;
        // The direction cannot be calculated without a shaft and an axle.
        if (deltaLength <= 0f || shaftLength <= 0f || lastVehiclePoint == joint) return;
        // The cart goes back to its own last position first, so that the wheel heights are read
        // there and not where a parent has moved it.
        Transform.Position = lastVehiclePoint;
        var place = joint + (lastVehiclePoint - joint).Normalised * deltaLength;
        float left = Ground(leftTire), right = Ground(rightTire), difference = left - right;
        // Asin has no result for a ratio beyond 1, so a larger difference takes the full roll by
        // its sign and leaves the height as it is.
        if (MathF.Abs(difference) > shaftLength)
        {
            rot.x = difference < 0f ? -MaxRoll : MaxRoll;
        }
        else
        {
            // With the wheels 2 apart, a difference of 1 gives 30 degrees; 1.6 would give 53 and
            // is held to 30.
            rot.x = Math.Clamp(MathF.Asin(difference / shaftLength) * Maths.RadToDeg, -MaxRoll, MaxRoll);
            place.y = (left + right) * 0.5f;
        }
        // Setting the height may have changed the distance to the joint, so the direction is
        // scaled to deltaLength again below.
        if (place == joint) return;
        (lastJointPoint, lastVehiclePoint) = (joint, joint + (place - joint).Normalised * deltaLength);
        Transform.Position = lastVehiclePoint;
        Transform.Rotation = Quaternion.Look(joint - lastVehiclePoint) * Quaternion.FromEuler(rot);
    }

    float Ground(Transform tire) => PathFinder.GetHeight(tire.Position.x, tire.Position.z) + heightOffset;
}

/// <summary>Moves an object that was knocked away, until its animation ends.</summary>
public class HitFlySimulation : Component
{
    public SceneObject? obj;
    public float speed = 0.1f, speedReductionFactor = 1f, distance;
    public string animationName = "";
    public Vector3 dir;
    public bool isFinished;

    public override void OnStart() => dir = new Vector3(0f, 0f, 1f);

    public override void OnFrameEnd()
    {
        if (isFinished || obj == null) return;
        speed = MathF.Max(speed - Clock.Delta * speed * speedReductionFactor, 0f);
        if (obj.Get<ClipPlayer>().Lives(out var player) && (!player.IsPlaying(animationName) || player[animationName] is { } clip && clip.Time >= clip.Length)) isFinished = true;
        // The running total, not just this frame's speed, is added to each child; the object
        // itself is not moved.
        distance += speed;
        for (var i = 0; i < obj.Transform.ChildCount; i++) obj.Transform.Child(i).LocalPosition += dir * distance;
    }
}
