using Engine;
using Rules;
using static GlobalDefine;

// Judgements: whom the skill strikes, and what follows from that.
public partial class SkillTrigger
{
    // Set up anew before each use.
    static readonly Rect_Scaner rectScaner = new(Vector3.Zero, 0f, 0f, 0f);
    static readonly Circle_Scaner circleScaner = new(Vector3.Zero, 0f, 0f);
    static readonly Sector_Scaner sectorScaner = new(Vector3.Zero, 0f, 0f, 0f);

    /// <summary>Made for the trigger's first scan.</summary>
    TargetScan? __targetScan;

    /// <summary>A trigger serves every scene; whom it met in one goes with that scene.</summary>
    internal void ForgetTargets() => __targetScan = null;

    Area Area => Area.Of(shortData, floatData);

    /// <summary>Spares everybody but the target.</summary>
    bool IsForTargetOnly => byteData[0] != 0;

    // What the fighters feel of a hit: seconds for which it holds each of them, and how it shakes the victim, seen from the striker.
    public float StrikerHold => shortData[1] / ANIM_FPS;
    public float VictimHold => shortData[2] / ANIM_FPS;
    public Vector3 VictimShake => new(floatData[7], floatData[8], floatData[9]);
    public float VictimShakeTime => floatData[10] / 1000f;

    void Judge(MethodBase run, ClientCha source)
    {
        if (Shape(run, Colour.Red) is not { } shape) return;
        if (IsForTargetOnly)
        {
            if (!IsTargetIn(shape, run, source, out var target)) return;
            var struck = run.SetAttack(target, this);
            run.ImplementCollisionTriggers(struck);
            if (struck) run.collisionTargetChaNum++;
            return;
        }
        var scan = Scan(Enemy_Filter.Instance, shape, source);
        var count = Math.Min(scan.scanedTargetLength, run.methodMainModel!.hitNumLimit);
        if (count < 1) return;
        // Whoever parries may judge by this very trigger before the round is over.
        __targetScan = null;
        var anybody = false;
        for (var i = 0; i < count; i++)
        {
            var struck = scan.scanedTarget[i]!.targetCha;
            if (!run.SetAttack(struck, this)) continue;
            Count(run, struck);
            anybody = true;
        }
        __targetScan = scan;
        run.ImplementCollisionTriggers(anybody);
    }

    /// <summary>Like a judgement, but nobody feels it.</summary>
    void CountTouched(MethodBase run, ClientCha source)
    {
        if (Shape(run, Colour.Green) is not { } shape) return;
        if (IsForTargetOnly)
        {
            if (!IsTargetIn(shape, run, source, out _)) return;
            run.ImplementCollisionTriggers(false);
            run.collisionTargetChaNum++;
            return;
        }
        var scan = Scan(Enemy_Filter.Instance, shape, source);
        var count = Math.Min(scan.scanedTargetLength, run.methodMainModel!.hitNumLimit);
        for (var i = 0; i < count; i++) Count(run, scan.scanedTarget[i]!.targetCha);
        if (count > 0) run.ImplementCollisionTriggers(false);
    }

    static void Count(MethodBase run, ClientCha touched)
    {
        run.collisionChaNum++;
        if (touched.objID == run.methodTargetID) run.collisionTargetChaNum++;
    }

    static bool IsTargetIn(IScaner shape, MethodBase run, ClientCha source, out ClientCha? target)
    {
        target = run.Target;
        return target != null && Enemy_Filter.Instance.Filt(target, source) && shape.Scan(target);
    }

    TargetScan Scan(IFilter filter, IScaner shape, ClientCha source)
    {
        if (__targetScan is null) __targetScan = new TargetScan(filter, shape, source);
        else __targetScan.ResetTargetScan(filter, shape, source);
        __targetScan.ScanTarget();
        return __targetScan;
    }

    /// <summary>All who stand round the place where the trigger acts.</summary>
    TargetScan ScanAround(IFilter filter, MethodBase run, float radius, ClientCha source)
    {
        (circleScaner.scanCenter, circleScaner.circleRadius, circleScaner.circleMinRadius) = (run.GetTriggerPosition(), radius, 0f);
        circleScaner.drawRange = false;
        return Scan(filter, circleScaner, source);
    }

    IScaner? Shape(MethodBase run, Colour colour)
    {
        var area = Area;
        var rotation = run.GetTriggerQuat();
        IScaner shape;
        switch (area.Shape)
        {
            case Area.Box:
                (rectScaner.rectWidth, rectScaner.rectLength, rectScaner.rectForwardAngle) = (area.Width, area.Length, rotation.Euler.y);
                shape = rectScaner;
                break;
            case Area.Ring:
                (circleScaner.circleRadius, circleScaner.circleMinRadius) = (area.Width, area.Length);
                shape = circleScaner;
                break;
            case Area.Slice:
                (sectorScaner.sectorRadius, sectorScaner.sectorAngle) = (area.Width, area.Length);
                sectorScaner.sectorForwardAngle = (rotation * Quaternion.AngleAxis(area.Turn, Vector3.Up)).Euler.y;
                shape = sectorScaner;
                break;
            default: return null;
        }
        shape.scanCenter = run.GetTriggerPosition() + rotation * new Vector3(area.Offset.X, area.Offset.Y, area.Offset.Z);
        (shape.drawRange, shape.drawColor) = (true, colour);
        return shape;
    }
}
