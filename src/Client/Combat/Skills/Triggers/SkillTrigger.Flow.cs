/*
 * Adds and removes buffs, breaks off the running step, jumps to another step, kills the caster and
 * creates monsters. Each method reads its settings from byteData, shortData and floatData, and the
 * same slot means something different in each of them. AddBuff with a radius goes through
 * ScanAround, whose result object is reset by this trigger's next scan, so it has to be read
 * straight away.
 */
using Engine;
using static GlobalDefine;

// Triggers that change the skill's sequence or its participants: interruptions, jumps, buffs, summons and death.
public partial class SkillTrigger
{
    const int Enemies = 1, Allies = 0;

    int BuffType => shortData[0];

    void AddBuff(MethodBase run, ClientCha source)
    {
        float seconds = floatData[0] / ANIM_FPS, radius = floatData[1];
        // Any other value gives null, and then nobody gets the buff.
        IFilter? filter = byteData[0] switch { Enemies => Enemy_Filter.Instance, Allies => Ally_Filter.Instance, _ => null };
        if (filter is null || source.buffManager is null) return;
        // Without a radius only the caster can get the buff, and only if the filter accepts them
        // as their own target.
        if (radius <= 0f)
        {
            if (filter.Filt(source, source)) source.buffManager.AddBuff(BuffFactory.CreateBuff(BuffType, source, seconds));
            return;
        }
        var scan = ScanAround(filter, run, radius, source);
        for (var i = 0; i < scan.scanedTargetLength; i++)
            scan.scanedTarget[i]!.targetCha.buffManager?.AddBuff(BuffFactory.CreateBuff(BuffType, source, seconds));
    }

    /// <summary>Removes the caster's newest buff of the type that the trigger specifies.</summary>
    void DeleteBuff(ClientCha source)
    {
        if (byteData[0] != 0) source.buffManager?.RemoveBuff(BuffType, true);
    }

    static void Break(MethodBase run) =>
        run.BreakMethod(true, true, GameManager.gameManager.ClientNetType != ClientNetConnectType.OnLine);

    void Jump(MethodBase run, ClientCha source)
    {
        if (triggerType is TriggerType.TRIGGER_TYPE_NORMALEND or TriggerType.TRIGGER_TYPE_END) return;
        var jump = Rules.Jump.Of(byteData, shortData, floatData);
        // Stays null without a living target, so that the rule can tell "no target" from a
        // distance of 0.
        float? distance = run.Target.Lives(out var target) ? GlobalFunction.GetDistance2D(target.shadow.pos, source.shadow.pos) : null;
        // A caster without a buff manager counts as not having the buff, because null == true is
        // false.
        if (jump.Happens(source.buffManager?.HasBuff(jump.Buff) == true, Dice.Range(0, 100), run.collisionChaNum, run.collisionTargetChaNum, distance))
            run.ownerGroup?.UseSkill(source, jump.Step, true);
    }

    void Die(ClientCha source) =>
        source.SetDeadWLP(null, byteData[0] == 1 ? ObjDestroyType.ObjDestroyType_Vanish : ObjDestroyType.ObjDestroyType_DelayVanish);

    /// <summary>Summons monsters that exist only on this client. They are on the caster's side and stay until they die.</summary>
    void Summon(MethodBase run, ClientCha source)
    {
        int role = shortData[0], count = shortData[1];
        var rotation = run.GetTriggerQuat();
        // The offset turns with the trigger: floatData[0] is sideways and floatData[1] is ahead.
        // The random spread below is added afterwards, separately for each monster.
        var middle = run.GetTriggerPosition() + rotation * new Vector3(floatData[0], 0f, floatData[1]);
        for (var i = 0; i < count; i++)
        {
            var spread = Dice.InCircle() * floatData[2];
            float x = middle.x + spread.x, z = middle.z + spread.y;
            Navigation.FindNearestPassablePos(ref x, ref z);
            var id = ObjManager.Instance.freePrivateID;
            // A negative ID ends the whole loop, whereas a monster that cannot be found after its
            // creation only skips its own setup.
            if (id < 0) return;
            ObjManager.Instance.CreateNPCWlp(new Obj_Init_Data { m_ObjID = id, m_RoleAttrID = role, m_fX = x, m_fZ = z });
            if (!ObjManager.Instance.GetObj(id).Lives(out var summoned)) continue;
            summoned.SetChaAtb((int)CharAtb.ChgAtb_Level, source.chaLevel, false);
            summoned.IsDoingAI = true;
            summoned.GetGroup = source.GetGroup;
            summoned.SetChaRotation(rotation, true, false);
            summoned.SetDie(false, false);
            summoned.BornPostion = summoned.transCached.Position;
        }
    }
}
