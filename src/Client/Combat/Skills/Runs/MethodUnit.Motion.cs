using Engine;
using static GlobalDefine;

// How units move. Their model's data mean, by kind:
//   all          short 0 not 0: faces the way it moves
//   to a point,  short 1 = 1: the point is seen from the target, else from the owner; short 2: turned with 0 the owner, 1 the target,
//   circling     2 the way from the owner to the target; floats 0 to 2: the point, or the middle of the circle
//   returning    float 0 how far it goes, float 1 how many frames it waits there; text 0 the caster's part that it returns to
//   homing       text 0 the target's part that it aims at
public partial class MethodUnit
{
    public enum BOOMERANGSTATE { BOOMERANGSTATE_LAUNCH = 0, BOOMERANGSTATE_STAY = 1, BOOMERANGSTATE_RETURN = 2 }

    /// <summary>A homing unit stops so far before its target.</summary>
    const float ShortOfTarget = 0.0001f;
    const int FromTarget = 1, TurnedLikeTarget = 1, TurnedToTarget = 2;

    Vector3 initPosition, sourceChaPosition, surroundCenterPosition;

    /// <summary>The way of its flight, in degrees.</summary>
    float initAngle;
    float moveSpeedX, moveSpeedY, moveAccY, speedScale, surroundRadius, boomerangStayTime;
    BOOMERANGSTATE boomerangState;

    public void SetSpeedScale(float speedScale) => this.speedScale = speedScale;
    public bool IsRotationTrace() => methodUnitModel is { } model && model.shortData[0] != 0;

    /// <summary>Degrees that something climbing at these speeds points down.</summary>
    static float Tilt(float speedX, float speedY) => speedX == 0f ? 0f : MathF.Atan(-speedY / speedX) * Maths.RadToDeg;

    static Vector3 Flat(Vector3 v) => new(v.x, 0f, v.z);

    void SetMoveParameter(Vector3 ownerPosition, Quaternion ownerRotation, Vector3 position, float angle, float speedX, float liveTime, float speedY, float accY)
    {
        initAngle = ownerRotation.Euler.y + angle;
        initPosition = ownerRotation * position + ownerPosition;
        surroundCenterPosition = ownerPosition;
        (moveSpeedX, moveSpeedY, moveAccY, methodTotalTime) = (speedX, speedY, accY, liveTime);
        if (methodUnitModel!.methodUnitType == MethodUnitType.METHODUNITTYPE_TOPOSITION) AimAtPoint(ownerPosition, ownerRotation);
        else if (methodUnitModel.methodUnitType == MethodUnitType.METHODUNITTYPE_SURROUND) FindCentre(ownerPosition, ownerRotation);
    }

    Vector3 Point => new(methodUnitModel!.floatData[0], methodUnitModel.floatData[1], methodUnitModel.floatData[2]);

    /// <summary>Chooses speeds and life so that the unit ends at its goal. One that can't reach it in its life flies straight on.</summary>
    void AimAtPoint(Vector3 ownerPosition, Quaternion ownerRotation)
    {
        var data = methodUnitModel!.shortData;
        var seen = GetTargetPosition(out var target);
        if (!seen && (data[1] == FromTarget || data[2] is TurnedLikeTarget or TurnedToTarget)) return;
        var way = Turning(data[2], ownerPosition, ownerRotation, target) * Point + (data[1] == FromTarget ? target : ownerPosition) - initPosition;
        float time;
        if (GlobalFunction.FloatEqual(moveAccY, 0f))
        {
            var speed = MathF.Sqrt(moveSpeedX * moveSpeedX + moveSpeedY * moveSpeedY);
            time = way.Length / speed;
            if (speed == 0f || time > methodTotalTime) return;
            var velocity = way.Normalised * speed;
            (moveSpeedX, moveSpeedY) = (Flat(velocity).Length, velocity.y);
        }
        else
        {
            time = Flat(way).Length / moveSpeedX;
            if (moveSpeedX == 0f || time > methodTotalTime) return;
            moveSpeedY = GlobalFunction.FloatEqual(time, 0f) ? 0f : (way.y - 0.5f * moveAccY * time * time) / time;
        }
        if (way != Vector3.Zero) initAngle = Quaternion.Look(way).Euler.y;
        methodTotalTime = time;
    }

    void FindCentre(Vector3 ownerPosition, Quaternion ownerRotation)
    {
        var data = methodUnitModel!.shortData;
        var seen = GetTargetPosition(out var target);
        var turning = seen ? Turning(data[2], ownerPosition, ownerRotation, target) : ownerRotation;
        surroundCenterPosition = turning * Point + (seen && data[1] == FromTarget ? target : ownerPosition);
        initPosition.y = surroundCenterPosition.y;
        surroundRadius = Flat(initPosition - surroundCenterPosition).Length;
    }

    Quaternion Turning(short kind, Vector3 ownerPosition, Quaternion ownerRotation, Vector3 target)
    {
        if (kind == TurnedLikeTarget && GetTargetQuaternion(out var rotation)) return rotation;
        var way = Flat(target - ownerPosition);
        return kind == TurnedToTarget && way != Vector3.Zero ? Quaternion.Look(way) : ownerRotation;
    }

    void UpdateMove(float delta)
    {
        if (sourceTransForm == null || methodUnitModel is not { } model) return;
        if (sourceCha.Lives(out var caster)) sourceChaPosition = caster.transCached.Position;
        var speed = moveSpeedX * speedScale;
        switch (model.methodUnitType)
        {
            case MethodUnitType.METHODUNITTYPE_TRACE:
            case MethodUnitType.METHODUNITTYPE_TRACESELF:
                Home(speed, delta);
                break;
            case MethodUnitType.METHODUNITTYPE_BOOMERANG:
                GoAndReturn(speed, delta);
                break;
            case MethodUnitType.METHODUNITTYPE_SURROUND:
                Circle(speed, delta);
                break;
            default:
                Fly(speed, delta);
                break;
        }
    }

    void Fly(float speed, float delta)
    {
        if (IsRotationTrace()) sourceTransForm!.Rotation = Quaternion.FromEuler(Tilt(speed, moveSpeedY), initAngle, 0f);
        var climbed = moveSpeedY * delta;
        moveSpeedY += moveAccY * delta;
        sourceTransForm!.Position += Ahead * (speed * delta) + Vector3.Up * climbed;
    }

    Vector3 Ahead => Quaternion.FromEuler(0f, initAngle, 0f) * Vector3.Forward;

    void Home(float speed, float delta)
    {
        if (!Target.Lives(out var target))
        {
            Vanish();
            return;
        }
        var way = target.transCached.Position - sourceTransForm!.Position;
        var aim = PartOf(target);
        FaceAndMove(way, aim, speed * delta, MathF.Min(speed * delta, MathF.Max(Flat(way).Length - ShortOfTarget, 0f)));
    }

    /// <param name="way">To the one it goes to.</param>
    /// <param name="aim">The part of that one it goes to, if any.</param>
    /// <param name="reach">How far it would get over the ground.</param>
    /// <param name="step">How far it goes.</param>
    void FaceAndMove(Vector3 way, Transform? aim, float reach, float step)
    {
        var transform = sourceTransForm!;
        var toAim = aim != null ? aim.Position - transform.Position : way;
        if (IsRotationTrace() && toAim != Vector3.Zero) transform.Rotation = Quaternion.Look(toAim);
        var flat = Flat(way);
        var share = reach < flat.Length ? reach / flat.Length : 1f;
        transform.Position += flat.Normalised * step + Vector3.Up * (aim != null ? toAim.y * share : 0f);
    }

    Transform? PartOf(ClientCha cha) =>
        methodUnitModel!.stringData[0] is { Length: > 0 } name ? GlobalFunction.FindClientChaChildByName(cha, name, false) : null;

    void GoAndReturn(float speed, float delta)
    {
        const int farthest = 0, waiting = 1;
        var data = methodUnitModel!.floatData;
        var transform = sourceTransForm!;
        switch (boomerangState)
        {
            case BOOMERANGSTATE.BOOMERANGSTATE_LAUNCH:
                if (GlobalFunction.GetDistance2D(transform.Position, initPosition) < data[farthest]) transform.Position += Ahead * (speed * delta);
                else boomerangState = BOOMERANGSTATE.BOOMERANGSTATE_STAY;
                break;
            case BOOMERANGSTATE.BOOMERANGSTATE_STAY:
                boomerangStayTime += delta;
                if (boomerangStayTime >= data[waiting] / ANIM_FPS) boomerangState = BOOMERANGSTATE.BOOMERANGSTATE_RETURN;
                break;
            default:
                var way = sourceChaPosition - transform.Position;
                var step = speed * delta;
                if (step * step >= Flat(way).LengthSquared) Vanish();
                else FaceAndMove(way, sourceCha.Lives(out var caster) ? PartOf(caster) : null, step, step);
                break;
        }
    }

    void Circle(float speed, float delta)
    {
        if (GlobalFunction.FloatLessEqual(surroundRadius, 0f)) return;
        var transform = sourceTransForm!;
        var turn = Quaternion.AngleAxis(speed / surroundRadius * Maths.RadToDeg * delta, Vector3.Up);
        var offset = turn * (Flat(transform.Position - surroundCenterPosition).Normalised * surroundRadius);
        if (IsRotationTrace()) transform.Rotation = Quaternion.FromEuler(Tilt(speed, moveSpeedY), Quaternion.Look(offset).Euler.y + 90f, 0f);
        surroundCenterPosition += Vector3.Up * (moveSpeedY * delta);
        moveSpeedY += moveAccY * delta;
        transform.Position = surroundCenterPosition + offset;
    }
}
