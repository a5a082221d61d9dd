using Engine;
using GCGame.Table;
using Rules;
using static GlobalDefine;

/// <summary>How a hit pushes the target.</summary>
public class HitMoveParameter
{
    /// <summary>The speed to the right and forward, in units per second.</summary>
    public Vector2 moveSpeed;

    /// <summary>The duration in animation frames.</summary>
    public float totalFrame;
    public HitMoveDirection moevDirection;

    /// <summary>Whether the push also affects players who can still move or are using a skill.</summary>
    public bool affectPlayer;
}

/// <summary>One step of a skill, with its duration, its animations and the effects of its hits.</summary>
public partial class ModelMethodMain(Tab_MethodMain row, MethodManager methods)
{
    public const int HIT_BUFF_NUM = 3;

    public readonly int methodMainID = row.MethodId, methodGroupID = row.GroupId;

    /// <summary>The animations in the order in which they are played, or null if there are none. Unknown IDs leave null entries at the end.</summary>
    public readonly AnimationParameter?[]? methodAnimations = InitMethodAnimations(row.AnimationParams);

    public readonly HitType hitType = (HitType)row.HitType;
    public readonly float hitFrame = row.HitFrame, realHitFrame = row.RealHitFrame;
    public readonly float hitPZ = row.HitPZ, hitHateRate = row.HitHateRate;
    public readonly HitDeadType hitDeadType = (HitDeadType)row.HitDeadType;

    /// <summary>The duration of the step, and the recovery time after the last step, in seconds.</summary>
    public readonly float methodTime = row.MethodFrame / ANIM_FPS, methodEndTime = row.MethodEndFrame / ANIM_FPS;

    public readonly float hitForceZ = row.HitForceZ, hitForceY = row.HitForceY;
    public readonly Vector3 hitTorque = new(row.HitForceTorqueX, row.HitForceTorqueY, row.HitForceTorqueZ);

    public readonly HitMoveParameter hitMove = new()
    {
        moveSpeed = new Vector2(row.HitMoveSpeedX, row.HitMoveSpeedZ),
        totalFrame = row.HitMoveFrame,
        moevDirection = (HitMoveDirection)row.HitMoveDirection,
        affectPlayer = row.HitAffectPlayer != 0,
    };

    public readonly int hitEffectID = row.HitEffectId;
    public readonly string hitEffectPosName = row.HitEffectPosName;

    /// <summary>The maximum number of targets per hit check.</summary>
    public readonly short hitNumLimit = row.HitNumLimit;

    /// <summary>Whether each target can be hit only once while the step is running.</summary>
    public readonly bool hitOnce = row.HitOnce != 0;
    public readonly int hitComboNum = row.HitComboNum;
    public readonly float damageCalcCent = row.DamageCalcCent;
    public readonly bool breakDef = row.BreakDef != 0;
    public readonly int hitAudioID = row.HitAudioId, defHitAudioID = row.DefHitAudio;

    public readonly int[] hitBuffID = SkillTrigger.Slots<int>(HIT_BUFF_NUM, i => row.GetHitBuffIDbyIndex(i));
    public readonly int[] hitBuffFrame = SkillTrigger.Slots(HIT_BUFF_NUM, row.GetHitBuffFramebyIndex);
    public readonly int[] hitBuffOdds = SkillTrigger.Slots<int>(HIT_BUFF_NUM, i => row.GetHitBuffOddsbyIndex(i));

    public readonly float hitPhysicDamage = row.HitPhysicDamage, hitPhysicDamageCent = row.HitPhysicDamageCent;
    public readonly float hitMagicDamage = row.HitMagicDamage, hitMagicDamageCent = row.HitMagicDamageCent;

    public readonly int[] methodTriggerIDs = row.TriggerIDList;

    public static AnimationParameter?[]? InitMethodAnimations(int[] ids)
    {
        if (ids.Length == 0) return null;
        var animations = new AnimationParameter?[ids.Length];
        var count = 0;
        foreach (var id in ids)
        {
            if (TableManager.GetMethodAnimationByID(id, 0) is not { } clip) continue;
            animations[count++] = new AnimationParameter
            {
                animationName = clip.AnimationName,
                playSpeed = clip.PlayerSpeed,
                wrapMode = (WrapMode)clip.WrapMode,
                crossFadeTime = clip.CrossFadeTime,
                replayAniamtion = clip.ReplayAnimation != 0,
            };
        }
        return animations;
    }

    /// <summary>Whether this is the last step of its group. Also true if the group is unknown.</summary>
    public bool IsLastMethodMain() => methods.GetModelMethodGroupByID(methodGroupID) is not { } group || group.GetLastMethodMainID() == methodMainID;

    ModelPlayerSkill? Skill => methods.GetModelPlayerSkillByMethodGroupID(methodGroupID);

    // The damage at a skill level, as a fixed amount and as a percentage of the attacker's attack power.
    public float GetPhysicDamage(int level) => Growth.Power(hitPhysicDamage, Skill?.hitDamageStep ?? 0, level);
    public float GetPhysicDamageCent(int level) => Growth.Power(hitPhysicDamageCent, Skill?.hitDamageCentStep ?? 0, level);
    public float GetMagicDamage(int level) => Growth.Power(hitMagicDamage, Skill?.hitDamageAPStep ?? 0, level);
    public float GetMagicDamageCent(int level) => Growth.Power(hitMagicDamageCent, Skill?.hitDamageCentAPStep ?? 0, level);
}
