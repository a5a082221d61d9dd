using Engine;
using Rules;
using static GlobalDefine;

// What carries and turns the caster.
public partial class SkillTrigger
{
    const float SlowestSkill = 0.5f, FastestSkill = 1.5f;

    /// <summary>Units a second: sideways, ahead.</summary>
    Vector2 MoveSpeed => new(floatData[0], floatData[1]);
    float MoveTime => floatData[2] / ANIM_FPS;
    float MoveAcceleration => floatData[3];
    bool MovesThroughOthers => byteData[0] != 0;
    MethodForceMoveType MoveKind => (MethodForceMoveType)byteData[1];
    bool FacesMove => byteData[2] != 0;

    /// <summary>Past the target how far, or before it; for a way back, the step whose beginning it leads to.</summary>
    short MoveArgument => shortData[0];
    bool IgnoresAttributes => shortData[2] != 0;

    void Move(MethodBase run, ClientCha source)
    {
        var (speed, time, acceleration, through) = (MoveSpeed, MoveTime, MoveAcceleration, MovesThroughOthers);
        if (time <= 0f || MoveKind > MethodForceMoveType.METHOD_FORCEMOVE_TYPE_METHODSTARTPOS) return;
        if (!IgnoresAttributes)
        {
            if (!source.IsEnbleFlag(RoleFlagType.SKILL_FORCE_MOVE)) return;
            var percent = source.GetChaAtb(CharAtb.ChgAtb_SkillMoveSpeedCent);
            speed *= percent > 0 ? Math.Clamp(percent / 100f, SlowestSkill, FastestSkill) : 1f;
        }
        var pace = speed.Length;
        acceleration = Dash.Braked(pace, time, acceleration);
        var isLocal = true;
        if (GoalOfMove(run, source) is { } goal)
        {
            isLocal = false;
            var way = GlobalFunction.Vector3ToVector2(goal.Place - source.transCached.Position);
            var distance = MathF.Min(Dash.Distance(pace, time, acceleration), MathF.Max(way.Length + goal.Beyond, 0f));
            if (distance <= 0f && MoveKind == MethodForceMoveType.METHOD_FORCEMOVE_TYPE_TARGETBACK) return;
            through |= MoveKind == MethodForceMoveType.METHOD_FORCEMOVE_TYPE_TARGETBACK;
            time = GlobalFunction.GetAccMotionTime(distance, pace, acceleration);
            speed = way.Normalised * pace;
        }
        source.SetForceMove(speed, time, isLocal, ForceMoveLevel.FORCEMOVELEVEL_SKILL, through, acceleration);
        if (FacesMove) Face(source, isLocal ? source.chaRotation * GlobalFunction.Vector2ToVector3(speed) : GlobalFunction.Vector2ToVector3(speed), true);
    }

    /// <summary>Where the move leads, and how far beyond that point; none for one that just goes ahead.</summary>
    (Vector3 Place, float Beyond)? GoalOfMove(MethodBase run, ClientCha source)
    {
        if (MoveKind == MethodForceMoveType.METHOD_FORCEMOVE_TYPE_METHODSTARTPOS)
            return (run.ownerGroup is { } group && (uint)MoveArgument < (uint)group.methods.Count ? group.methods[MoveArgument].methodStartPosition : run.methodStartPosition, 0f);
        if (MoveKind == MethodForceMoveType.METHOD_FORCEMOVE_TYPE_NORMAL || !run.Target.Lives(out var target)) return null;
        var reach = target.GetRadius() + source.GetRadius() + MoveArgument;
        return (target.transCached.Position, MoveKind == MethodForceMoveType.METHOD_FORCEMOVE_TYPE_TARGETBACK ? reach : -reach);
    }

    void FaceTarget(MethodBase run, ClientCha source)
    {
        if (run.Target.Lives(out var target)) Face(source, target.transCached.Position - source.transCached.Position, byteData[0] != 0);
    }

    static void Face(ClientCha source, Vector3 way, bool immediately)
    {
        way.y = 0f;
        if (way == Vector3.Zero) return;
        source.SetChaRotation(Quaternion.Look(way), true, immediately);
        source.ResetShadowRotation();
    }
}
