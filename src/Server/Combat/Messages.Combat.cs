using Rules;
using Server.Accounts;
using Server.World;

namespace Server.Net;

/// <summary>The states that the server can put a figure into.</summary>
public enum RoleState
{
    Idle = 0,
    Reeling = 5,
    Float = 6,
    KnockedDown = 8,
    Dead = 11
}

public static partial class Messages
{
    const uint NoAcceleration = 1_000_000;

    /// <param name="group">The skill, or 0 to interrupt the current one.</param>
    /// <param name="step">The number of the step, starting at 1.</param>
    public static ReadOnlySpan<byte> UseSkill(Figure figure, int group, int step, Figure? target)
    {
        var message = GC_Use_Skill.Take();
        message.SetWID(figure.Id);
        message.SetNMethodGroupID((uint)group);
        message.SetNMethodMainIndex((uint)step);
        message.SetNSkillDirection(Heading.ToMessage(figure.Yaw));
        message.SetWSkillTargetID(target?.Id ?? 0);
        return Record(message);
    }

    public static ReadOnlySpan<byte> Impact(Figure striker, Figure victim, int damage, uint result, int combo, int step, float yaw)
    {
        var message = GC_AttackImpact.Take();
        message.SetNDamageNumber((uint)damage);
        message.SetNSrcID(striker.Id);
        message.SetNDesID(victim.Id);
        message.SetNAttckType(result);
        message.SetNComboHitNumber((uint)combo);
        message.SetNMethodMainID((uint)step);
        message.SetNAttackDir(Heading.ToMessage(yaw));
        return Record(message);
    }

    /// <summary>Changed attributes. Players receive more of them for their own character than for others.</summary>
    public static ReadOnlySpan<byte> Attributes(Figure figure, IEnumerable<KeyValuePair<int, int>> values, bool isOwn)
    {
        var message = GC_CharAtbChange_Big.Take();
        message.SetIIsSourceChar(isOwn ? 1u : 0u);
        message.SetNID(figure.Id);
        foreach ((var atb, var value) in values)
        {
            message.AddNAtbArray((uint)atb);
            message.AddNAtbArray((uint)value);
        }
        return Record(message);
    }

    /// <summary>The player's new level, which the client also shows as a level-up.</summary>
    public static ReadOnlySpan<byte> LevelUp(Figure figure)
    {
        var message = GC_CharAtbChange.Take();
        message.SetNID(figure.Id);
        message.SetNAtbType(Atb.Level);
        message.SetNAtbValue((uint)figure.Level);
        message.SetIIsSourceChar(1);
        message.SetNAtbPercent((uint)figure.Level); // Also sets the base value, which the client would otherwise lose.
        return Record(message);
    }

    /// <param name="kind">The type of the amount, for example 4 for experience and 5 for the experience that the next level requires.</param>
    public static ReadOnlySpan<byte> Wealth(Figure figure, int kind, long value)
    {
        var message = GC_CharBigAtbChange.Take();
        message.SetNID((int)figure.Id);
        message.SetNAtbType(kind);
        message.SetNAtbValue(value);
        return Record(message);
    }

    public static ReadOnlySpan<byte> State(Figure figure, RoleState state, double seconds)
    {
        var message = GC_Change_State.Take();
        message.SetWID((int)figure.Id);
        message.SetNStateType((int)state);
        message.SetNStateTime((int)(seconds * 1000));
        return Record(message);
    }

    public static ReadOnlySpan<byte> ForceMove(Figure figure, System.Numerics.Vector2 goal, float seconds, float acceleration)
    {
        var message = GC_Force_Move.Take();
        message.SetObjID(figure.Id);
        message.SetDesX(ToWire(goal.X));
        message.SetDesY(ToWire(goal.Y));
        message.SetTotalTime((uint)Math.Max(seconds * 1000, 1));
        if (acceleration != 0)
            message.SetMoveAcc((uint)(NoAcceleration + acceleration * 100));
        return Record(message);
    }

    public static ReadOnlySpan<byte> Target(Figure figure, uint target)
    {
        var message = GC_Change_Target.Take();
        message.SetWID(figure.Id);
        message.SetNTargetID(target);
        return Record(message);
    }

    /// <summary>
    /// A monster's death. The blow throws the body, or it drops on the spot if <paramref name="step"/> is null. Clients remove the body by
    /// themselves.
    /// </summary>
    public static ReadOnlySpan<byte> Falls(Figure figure, int? step, float yaw)
    {
        const uint drops = 2, thrownByTheBlow = 7;
        var message = GC_Destroy_Obj.Take();
        message.SetWID(figure.Id);
        message.SetNType(step != null ? thrownByTheBlow : drops);
        if (step != null)
        {
            message.SetNMethodID((uint)step);
            message.SetNAttackDirection((uint)(float.DegreesToRadians(yaw) * 1000));
        }
        return Record(message);
    }

    /// <summary>The death of a monster that breaks into pieces.</summary>
    public static ReadOnlySpan<byte> BreaksUp(Figure figure) => Destroy(figure, 9);

    public static ReadOnlySpan<byte> Dies(Figure figure) => Life(figure, dies: true);
    public static ReadOnlySpan<byte> Rises(Figure figure) => Life(figure, dies: false);

    static ReadOnlySpan<byte> Life(Figure figure, bool dies)
    {
        const int rises = 1; // Other players' figures only get up if this is odd.
        var message = GC_Char_Revive.Take();
        message.SetNID((int)figure.Id);
        message.SetNType(rises);
        message.SetNReviveTime(0);
        message.SetNIsDing(dies ? 1 : 0);
        return Record(message);
    }

    /// <summary>Tells clients whether the player is in a fight.</summary>
    public static ReadOnlySpan<byte> Fights(Figure figure, bool fights)
    {
        var message = GC_IN_OUT_BATTLE_STATUS.Take();
        message.SetWID((int)figure.Id);
        message.SetStatus(fights ? 1 : 0);
        return Record(message);
    }

    /// <summary>Allows the figure's player to attack the given character, even in peace mode.</summary>
    public static ReadOnlySpan<byte> Hates(Figure figure, long character)
    {
        var message = GC_ADD_HATRED.Take();
        message.SetWID((int)figure.Id);
        message.SetCharID(character);
        return Record(message);
    }

    public static ReadOnlySpan<byte> Forgives(Figure figure, long character)
    {
        var message = GC_REMOVE_HATRED.Take();
        message.SetWID((int)figure.Id);
        message.SetCharID(character);
        return Record(message);
    }

    /// <summary>Sets the given player flags to 1.</summary>
    public static ReadOnlySpan<byte> Flags(params ReadOnlySpan<int> flags)
    {
        var message = GC_CharFlagChange_Big.Take();
        foreach (var flag in flags)
        {
            message.AddNFlagArray(flag);
            message.AddNFlagArray(1);
        }
        return Record(message);
    }

    /// <summary>Sets one of the server's values that change how the client behaves.</summary>
    public static ReadOnlySpan<byte> WorldFlag(int flag, int value)
    {
        const uint setsFlag = 1;
        var message = GC_Sync_ServerValue.Take();
        message.SetNType(setsFlag);
        message.SetNValue1((uint)flag);
        message.SetNValue2((uint)value);
        return Record(message);
    }

    public static ReadOnlySpan<byte> OwnFlag(int flag, int value)
    {
        var message = GC_Char_Flag_Changed.Take();
        message.SetNType((uint)flag);
        message.SetNValue((uint)value);
        return Record(message);
    }

    /// <summary>The learned skills, which the client's scripts manage.</summary>
    public static ReadOnlySpan<byte> Skills(Character character, IEnumerable<int> fresh)
    {
        var message = GC_Skill_level_Data.Take();
        foreach ((var id, var learned) in character.Skills)
        {
            var item = GC_Skill_Level_Item.Take();
            item.SetNSkillID((uint)id);
            item.SetNSkillLevel((uint)learned.Level);
            item.SetNCharID((ulong)character.Id);
            item.SetNSkillTalent((uint)learned.Talent);
            message.AddNSkillLevelItem(item);
        }
        foreach (var id in fresh)
            message.AddNNewSkillIdList((uint)id);
        return Record(message, ScriptRoute);
    }
}
