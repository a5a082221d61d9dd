/*
 * Moves the caster by a dash or turns them. Move adjusts the Dash step by step, each call
 * returning the dash to go on with, and then passes it to SetForceMove. GoalOf decides whether it
 * heads for a point or straight ahead, and Face does the turning for both triggers.
 */
using Engine;
using Rules;
using static GlobalDefine;

// Triggers that move or turn the caster.
public partial class SkillTrigger
{
    void Move(MethodBase run, ClientCha source)
    {
        var dash = Dash.Of(byteData, shortData, floatData);
        if (!dash.IsPossible) return;
        // A fixed dash ignores both the caster's movement flag and their speed attribute.
        if (!dash.IsFixed)
        {
            if (!source.IsEnbleFlag(RoleFlagType.SKILL_FORCE_MOVE)) return;
            dash = dash.At(source.GetChaAtb(CharAtb.ChgAtb_SkillMoveSpeedCent));
        }
        dash = dash.Braked();
        var isLocal = true;
        if (GoalOf(dash, run) is { } goal)
        {
            isLocal = false;
            var way = goal - source.transCached.Position;
            // With a living target, the sum of both radii is passed too: 0.5 and 0.4 give 0.9.
            dash = dash.Towards(new(way.x, way.z), run.Target.Lives(out var target) ? target.GetRadius() + source.GetRadius() : 0f);
        }
        Vector2 speed = new(dash.Speed.X, dash.Speed.Y);
        source.SetForceMove(speed, dash.Seconds, isLocal, ForceMoveLevel.FORCEMOVELEVEL_SKILL, dash.PassesOthers, dash.Acceleration);
        if (!dash.TurnsCaster) return;
        var ahead = GlobalFunction.Vector2ToVector3(speed);
        Face(source, isLocal ? source.chaRotation * ahead : ahead, true);
    }

    /// <summary>
    /// Returns the destination of a dash, or null if it goes straight ahead. Dashes towards a target also go straight ahead if there is no target.
    /// </summary>
    static Vector3? GoalOf(Dash dash, MethodBase run)
    {
        // The cast turns -1 into 4294967295, so one comparison rejects negative and too large
        // indices. Those use the current step's start.
        if (dash.Kind == Dash.Back)
            return run.ownerGroup is { } group && (uint)dash.Argument < (uint)group.methods.Count ? group.methods[dash.Argument].methodStartPosition : run.methodStartPosition;
        return dash.Kind != Dash.Ahead && run.Target.Lives(out var target) ? target.transCached.Position : null;
    }

    void FaceTarget(MethodBase run, ClientCha source)
    {
        if (run.Target.Lives(out var target)) Face(source, target.transCached.Position - source.transCached.Position, byteData[0] != 0);
    }

    static void Face(ClientCha source, Vector3 way, bool immediately)
    {
        // Ignores height so the caster stays upright; a zero vector has no direction to face.
        way.y = 0f;
        if (way == Vector3.Zero) return;
        source.SetChaRotation(Quaternion.Look(way), true, immediately);
        source.ResetShadowRotation();
    }
}
