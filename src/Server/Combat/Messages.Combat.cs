using Rules;
using Server.Accounts;
using Server.World;

namespace Server.Net;

/// <summary>What clients are told to put figures into.</summary>
public enum RoleState
{
    Idle = 0,
    Reeling = 5,
    Float = 6,
    KnockedDown = 8,
    Dead = 11
}

// What is told of fights.
public static partial class Messages
{
    const uint NoAcceleration = 1_000_000;

    /// <param name="figure">Uses it, facing the way it faces.</param>
    /// <param name="group">The skill; 0 breaks off the one that runs.</param>
    /// <param name="step">Counts from 1.</param>
    /// <param name="target">Whom it is meant for, if anybody.</param>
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

    /// <summary>Attributes and their values; the player's own record has more of them than others see.</summary>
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

    /// <summary>The player's new level, with all that clients make of one.</summary>
    public static ReadOnlySpan<byte> LevelUp(Figure figure)
    {
        var message = GC_CharAtbChange.Take();
        message.SetNID(figure.Id);
        message.SetNAtbType(Atb.Level);
        message.SetNAtbValue((uint)figure.Level);
        message.SetIIsSourceChar(1);
        message.SetNAtbPercent((uint)figure.Level); // Without a base value the record's own would be lost.
        return Record(message);
    }

    /// <param name="figure">The player's.</param>
    /// <param name="kind">What the player has so much of: 4 experience, 5 what the next level takes.</param>
    /// <param name="value">How much.</param>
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

    /// <summary>A monster falls, thrown by the step that struck it or where it stands, and its body goes by itself.</summary>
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

    /// <summary>A monster flies to pieces.</summary>
    public static ReadOnlySpan<byte> BreaksUp(Figure figure) => Destroy(figure, 9);

    public static ReadOnlySpan<byte> Dies(Figure figure) => Life(figure, dies: true);
    public static ReadOnlySpan<byte> Rises(Figure figure) => Life(figure, dies: false);

    static ReadOnlySpan<byte> Life(Figure figure, bool dies)
    {
        const int rises = 1; // Others only get up if this is odd.
        var message = GC_Char_Revive.Take();
        message.SetNID((int)figure.Id);
        message.SetNType(rises);
        message.SetNReviveTime(0);
        message.SetNIsDing(dies ? 1 : 0);
        return Record(message);
    }

    /// <summary>Whether the player is in the middle of a fight.</summary>
    public static ReadOnlySpan<byte> Fights(Figure figure, bool fights)
    {
        var message = GC_IN_OUT_BATTLE_STATUS.Take();
        message.SetWID((int)figure.Id);
        message.SetStatus(fights ? 1 : 0);
        return Record(message);
    }

    /// <summary>Whom a peaceful player may strike.</summary>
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

    /// <summary>Switches flags of the player on.</summary>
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

    /// <summary>One of the many numbers that say how this world is.</summary>
    public static ReadOnlySpan<byte> WorldFlag(int flag, int value)
    {
        const uint setsFlag = 1;
        var message = GC_Sync_ServerValue.Take();
        message.SetNType(setsFlag);
        message.SetNValue1((uint)flag);
        message.SetNValue2((uint)value);
        return Record(message);
    }

    /// <summary>One of the player's own flags.</summary>
    public static ReadOnlySpan<byte> OwnFlag(int flag, int value)
    {
        var message = GC_Char_Flag_Changed.Take();
        message.SetNType((uint)flag);
        message.SetNValue((uint)value);
        return Record(message);
    }

    /// <summary>The skill book, which the client's scripts keep.</summary>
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
