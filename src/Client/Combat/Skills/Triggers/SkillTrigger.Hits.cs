using Engine;
using Rules;
using static GlobalDefine;

// Hit checks and their results.
public partial class SkillTrigger
{
    // Shared by all triggers and set up before each use.
    static readonly Rect_Scaner rectScaner = new(Vector3.Zero, 0f, 0f, 0f);
    static readonly Circle_Scaner circleScaner = new(Vector3.Zero, 0f, 0f);
    static readonly Sector_Scaner sectorScaner = new(Vector3.Zero, 0f, 0f, 0f);

    TargetScan? __targetScan;

    /// <summary>Releases the characters of the last scan. Triggers are kept between scenes.</summary>
    internal void ForgetTargets() => __targetScan = null;

    Area Area => Area.Of(shortData, floatData);

    /// <summary>Whether only the skill's target can be hit.</summary>
    bool IsForTargetOnly => byteData[0] != 0;

    // The impact of a hit: how long it pauses the attacker and the target in seconds, and how it shakes the target, relative to the attacker.
    public float AttackerPause => shortData[1] / ANIM_FPS;
    public float TargetPause => shortData[2] / ANIM_FPS;
    public Vector3 TargetShake => new(floatData[7], floatData[8], floatData[9]);
    public float TargetShakeTime => floatData[10] / 1000f;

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
        // A counter-attack may use this same trigger during the loop, so keep it from overwriting this scan.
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

    /// <summary>Counts the enemies in the area without hitting them, and fires the triggers that follow a hit check.</summary>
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

    /// <summary>Finds all matching characters around the trigger's position.</summary>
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
