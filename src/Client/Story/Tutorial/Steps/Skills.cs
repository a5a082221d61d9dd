/*
 * Runs the tutorial steps in which characters cast skills and in which buttons of the skill bar
 * are unlocked. A step starts in Excute, or in Do for the short one, and leaves slow work to a
 * task or callback. The task or an event later calls PopCurrentLogicImplAndExcuteNextImpl, which
 * hands control to the next step; Guide_RandomNpc has no such call and works until Release.
 * Characters can vanish during a wait, so the code checks them with Lives again before it uses
 * them.
 */
using System.Collections;
using Engine;
using static NewbieLogicScripts.Environment_Sensor;

namespace NewbieLogicScripts;

// Steps in which characters use skills, and steps that unlock the player's skills.

/// <summary>Makes all characters of one kind use an entrance skill as soon as their models have loaded.</summary>
public class Guide_UseBornSkill : ShortStep
{
    public int attrId, bornSkillId;

    protected override void Do()
    {
        // The skill ID travels as param1, because the callback is static and cannot read this
        // step's fields.
        foreach (var cha in StepTools.Everybody)
            if (cha.objAttrID == attrId && cha.visualManager.Lives(out var visuals)) visuals.AddMainBoneLoadFinishCallBack(LoadMainBoneCallBack, bornSkillId, null, null);
    }

    static void LoadMainBoneCallBack(ModelVisualManager manager, object? param1, object? param2, object? param3)
    {
        // Loading can finish much later, so the model, its owner and the player are all checked
        // here. Without a living player there is no direction to face, and the skill is skipped.
        if (!manager.Lives(out var visuals) || !visuals.ownerCha.Lives(out var cha) || param1 is not int skill || !NewbieLogic.Player.Lives(out var player)) return;
        // Points from the character to the player: with the player at x 10 and the character at x
        // 4, way has x 6, so the cast faces the player.
        var way = player.Transform.Position - cha.Transform.Position;
        StepTools.UseSkill(cha, skill, Quaternion.Look(way));
    }
}

/// <summary>
/// Casts a skill, plays a sound 0.8 seconds later and ends after 1 second in all (0.8 + 0.2). If
/// the character is missing, only the cast is skipped and the timing stays the same.
/// </summary>
public class Guide_YunShi_UseSkill : ILogicImpl
{
    const float Falls = 0.8f, Echoes = 0.2f;

    public int roleAttrId, skillId, skillSoundId;
    public Quaternion rotation;

    public override bool Excute(ILogicOwner logicOwner, DataContext? dataContext)
    {
        if (StepTools.Find(roleAttrId).Lives(out var cha)) StepTools.UseSkill(cha, skillId, rotation);
        NewbieLogic.instance!.StartTask(WaitAndEnd(logicOwner));
        return true;
    }

    IEnumerator WaitAndEnd(ILogicOwner owner)
    {
        yield return Wait.Seconds(Falls);
        if (skillSoundId > 0) StepTools.PlaySound(skillSoundId);
        yield return Wait.Seconds(Echoes);
        owner.PopCurrentLogicImplAndExcuteNextImpl();
    }
}

public class Guide_BossUseSkill : ILogicImpl
{
    public enum BossSkill { Born1 = 287, Born2 = 295, Pai = 282, Zhua = 283 }
    public enum BossAttrType { First = 2357, Second = 2368 }

    const float Before = 1f;

    public BossSkill needUseSkill;
    public BossAttrType roleAttr;

    public override bool Excute(ILogicOwner logicOwner, DataContext? dataContext)
    {
        NewbieLogic.instance!.StartTask(WaitAndUse(logicOwner));
        return true;
    }

    IEnumerator WaitAndUse(ILogicOwner owner)
    {
        var boss = StepTools.Find((int)roleAttr);
        yield return Wait.Seconds(Before);
        // The direction depends on the boss: First casts at yaw 90, Second at yaw -180. Another
        // value gives null, so no skill is used, but the step still ends and the tutorial goes on.
        float? yaw = roleAttr switch { BossAttrType.Second => -180f, BossAttrType.First => 90f, _ => null };
        if (yaw is { } direction && boss.Lives(out var cha)) StepTools.UseSkill(cha, (int)needUseSkill, Quaternion.FromEuler(0f, direction, 0f));
        owner.PopCurrentLogicImplAndExcuteNextImpl();
    }
}

/// <summary>
/// Makes a boss cast its leaving skill, slows its animation to half speed and has it removed 3
/// seconds later. The step ends one frame after it starts, so the next step already runs while the
/// boss is leaving.
/// </summary>
public class Guide_BossLeave : ILogicImpl
{
    const float Slow = 0.5f, Seconds = 3f;

    public int BossAttrId = 2357, BossLeaveId = 289;

    public override bool Excute(ILogicOwner logicOwner, DataContext? dataContext)
    {
        var boss = StepTools.Find(BossAttrId);
        if (boss != null) StepTools.UseSkill(boss, BossLeaveId, Quaternion.FromEuler(0f, 90f, 0f));
        NewbieLogic.instance!.StartTask(Leave(boss, logicOwner));
        return true;
    }

    static IEnumerator Leave(ClientCha? boss, ILogicOwner owner)
    {
        // The skill was used just before this task started. The wait gives its animation time to
        // become the current state, which is the one slowed below.
        yield return Wait.Frame;
        if (boss.Lives(out var cha))
        {
            if (cha.animationController is { currAnimationState: { } playing }) playing.Speed = Slow;
            ObjManager.Instance.RemoveObj(cha.objID, Seconds);
        }
        owner.PopCurrentLogicImplAndExcuteNextImpl();
    }
}

/// <summary>
/// Unlocks buttons of the skill bar. It can also explain them with a guide, slow down time, and use a skill automatically if the player hesitates.
/// </summary>
public class Guide_SkillOpen : ILogicImpl
{
    const int None = -1;

    public List<int> skillIndex = [];
    public ILogicImpl? internalLogic;
    /// <summary>
    /// autoUseSkillID holds a button ID until Excute replaces it with the ID of the skill behind
    /// that button. A negative value means no automatic cast.
    /// </summary>
    public int iGuideId = None, autoUseSkillID = None;
    public float fWaitTime = -1f, fTimeSlowPercent = 1f;
    /// <summary>
    /// Set by whichever comes first, the guide's end or the timer, so that these two paths cannot
    /// both pop the step.
    /// </summary>
    bool allLogicHasRunOver;
    TaskHandle? waitTime;

    public override bool Excute(ILogicOwner logicOwner, DataContext? dataContext)
    {
        var hasBar = NewBieSkillBarLogic.Instance.Lives(out var bar);
        if (autoUseSkillID >= 0) autoUseSkillID = hasBar ? bar!.skillButtonId2SkillId.GetValueOrDefault(autoUseSkillID, None) : None;
        allLogicHasRunOver = false;
        internalLogic?.Excute(logicOwner, dataContext);
        if (hasBar) skillIndex.ForEach(bar!.OpenSkillBySkillButtonId);
        if (iGuideId > 0)
        {
            NewBieGuideManager.Instance.StartGuideGroup(iGuideId);
            logicOwner.Register_Environment_Sensor(Environment_Sensor_Type.Sensor_GuideGroupEnded);
        }
        Clock.Scale = fTimeSlowPercent;
        // With a timer, the step ends through the timer or the guide's end. With a guide alone, it
        // waits for the guide's end, and with neither it ends at once.
        if (fWaitTime > 0f) waitTime = NewbieLogic.instance!.StartTask(WaitTime(logicOwner));
        else if (iGuideId <= 0) logicOwner.PopCurrentLogicImplAndExcuteNextImpl();
        return true;
    }

    public override void OnEvent(ILogicOwner logicOwner, Environment_Sensor_Type sensor_type)
    {
        if (allLogicHasRunOver) return;
        internalLogic?.OnEvent(logicOwner, sensor_type);
        if (sensor_type != Environment_Sensor_Type.Sensor_GuideGroupEnded) return;
        allLogicHasRunOver = true;
        End(logicOwner);
    }

    /// <summary>
    /// Ends the step when the player has taken too long. After stopping the guide it tries the
    /// skill button once per frame until OnNewBieSkillButton returns true, and only then restores
    /// the clock and pops the step.
    /// </summary>
    IEnumerator WaitTime(ILogicOwner owner)
    {
        yield return Wait.Seconds(fWaitTime);
        if (allLogicHasRunOver) yield break;
        // Set before StopGuideGroup, so that a guide-ended event caused by that call is ignored in
        // OnEvent.
        allLogicHasRunOver = true;
        NewBieGuideManager.Instance.StopGuideGroup();
        while (autoUseSkillID >= 0 && !(PlayerControl.Instance.Lives(out var hand) && hand.OnNewBieSkillButton(autoUseSkillID, true, false, Vector3.Zero))) yield return Wait.Frame;
        End(owner);
    }

    void End(ILogicOwner owner)
    {
        StopWaiting();
        Clock.Scale = 1f;
        owner.PopCurrentLogicImplAndExcuteNextImpl();
    }

    void StopWaiting()
    {
        if (NewbieLogic.instance.Lives(out var night)) night.StopTask(waitTime);
    }

    public override void Release(ILogicOwner logicOwner)
    {
        internalLogic?.Release(logicOwner);
        NewBieGuideManager.Instance.StopGuideGroup();
        StopWaiting();
        Clock.Scale = 1f;
        logicOwner.UnRegister_Environment_Sensor(Environment_Sensor_Type.Sensor_GuideGroupEnded);
    }
}

/// <summary>Moves an NPC to random positions and makes it cast a skill there, until the step is released. The NPC is then removed.</summary>
public class Guide_RandomNpc : ILogicImpl
{
    public int npcAttrID, npcSkillID;
    /// <summary>
    /// The lowest corner of the area. With minPosition (80, 70), width 10 and height 6, the NPC
    /// lands between 80 and 90 on the first axis and between 70 and 76 on the second.
    /// </summary>
    public Vector2 minPosition;
    public float width, height;
    public Quaternion skillDir = Quaternion.FromEuler(0f, -1f, 0f);
    ClientCha? NpcCha;
    TaskHandle? tickCoroute;
    bool bHasRelease;

    public override bool Excute(ILogicOwner logicOwner, DataContext? dataContext)
    {
        NpcCha = StepTools.Find(npcAttrID);
        if (NpcCha == null) DebugLogger.LogError("Random Use Skill Npc is not created");
        else tickCoroute = NewbieLogic.instance!.StartTask(TickToUseSkillNPC());
        return true;
    }

    IEnumerator TickToUseSkillNPC()
    {
        while (!bHasRelease && NpcCha.Lives(out var npc))
        {
            if (!npc.Object.Active)
            {
                yield return Wait.Frame;
                continue;
            }
            // There is no wait between these casts, so one round happens within a single frame,
            // with a new random place for each cast. The pause of 1 to 2 seconds follows the
            // round.
            for (var left = Dice.Range(1, 3); left > 0; left--)
            {
                npc.SetPositionWLP(minPosition.x + Dice.Range(0f, width), minPosition.y + Dice.Range(0f, height));
                StepTools.UseSkill(npc, npcSkillID, skillDir);
            }
            yield return Wait.Seconds(Dice.Range(1f, 2f));
        }
    }

    public override void Release(ILogicOwner logicOwner)
    {
        if (NewbieLogic.instance.Lives(out var night)) night.StopTask(tickCoroute);
        if (NpcCha.Lives(out var npc)) ObjManager.Instance.RemoveObj(npc.objID, 0f);
        bHasRelease = true;
    }
}
