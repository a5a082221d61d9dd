using System.Numerics;
using Rules;
using Server.Combat;
using Server.Net;

namespace Server;

// What a player does in fights, and what comes of them.
public sealed partial class Player
{
    /// <summary>A held key asks again in each frame until its skill runs.</summary>
    const double RepeatsWithin = 0.5;

    const int MaxOddities = 20, CurrentExperience = 4, NextExperience = 5;
    const int AtTheEntry = 2;

    readonly HashSet<string> oddities = [];
    double refusedAt = double.NegativeInfinity;
    internal Fighter? Fighter => Figure?.Fighter;

    internal int LevelOf(int skill) => character!.Skills.GetValueOrDefault(skill)?.Level ?? 0;

    void UseSkill(CG_Use_Skill request)
    {
        if (Fighter is not { } fighter || scene?.Battle is not { } battle)
            return;
        var id = (int)request.NSkillIndex;
        if (!battle.Content.Groups.TryGetValue(id, out var group) || !fighter.Groups.Contains(id) || !HasLearned(battle, id, group.SkillId))
        {
            NoteOddity($"wants to use the skill {id}, which he hasn't learned");
            Refuse(battle, fighter);
            return;
        }
        var level = LevelOf(group.SkillId);
        if (!battle.CanUse(fighter, group, level))
        {
            Refuse(battle, fighter);
            return;
        }
        var yaw = Heading.FromMessage(request.NSkillDirection);
        var target = battle.Fighters.FirstOrDefault(other => other.Figure.Id == request.WSkillTargetID);
        battle.Use(fighter, group, level, (yaw % 360 + 360) % 360, target);
    }

    bool HasLearned(Battle battle, int group, int skill) =>
        character!.Skills.TryGetValue(skill, out var learned) && battle.Content.Skills.TryGetValue(skill, out var row) && SkillBook.GroupOf(row, learned.Talent) == group;

    /// <summary>Whoever asked stands still and waits for an answer. A repeat needs none, and who is busy must not be disturbed.</summary>
    void Refuse(Battle battle, Fighter fighter)
    {
        if (fighter is not { Run: null, Leap: null, IsDead: false } || fighter.IsHelpless(battle.Now) || battle.Now - refusedAt < RepeatsWithin)
            return;
        refusedAt = battle.Now;
        Send(Messages.State(fighter.Figure, RoleState.Idle, 0));
    }

    /// <summary>One line for each thing that no sound client does, and not many of them.</summary>
    internal void NoteOddity(string what)
    {
        if (oddities.Count < MaxOddities && oddities.Add(what))
            ServerLog.Info($"{account.Name} {what}.");
    }

    void GetUp(int way)
    {
        if (Dungeon != null)
        {
            RiseInDungeon();
            return;
        }
        if (Fighter is not { IsDead: true } fighter)
            return;
        if (way == AtTheEntry)
        {
            GoOwnWay();
            StandAtEntry();
        }
        else
        {
            // He may have fallen over the lake.
            var shore = scene!.Ground.Nearest(new Vector2(Figure!.X, Figure.Z));
            (Figure.X, Figure.Z) = (shore.X, shore.Y);
        }
        fighter.Drive = null;
        fighter.FoughtAt = scene!.Battle!.Now; // Those who felled him may still be there.
        fighter.Recover();
        scene!.Tell(Figure!, Messages.Rises(Figure!));
        scene.Tell(Figure!, Messages.Move(Figure!, MoveType.PullBack, (Figure!.X, Figure.Z)));
        scene.Tell(Figure!, Messages.State(Figure!, RoleState.Idle, 0));
    }

    internal void Gain(int experience)
    {
        if (Fighter is not { } fighter)
            return;
        character!.Experience += experience;
        TellGain(GC_AddPic_Notice.NTYPE.nType_AddPic_Exp, experience);
        var before = character.Level;
        for (; LevelsAhead.ContainsKey(character.Level + 1) && character.Experience >= ExperienceFor(character.Level); character.Level++)
            character.Experience -= ExperienceFor(character.Level);
        if (character.Level > before)
        {
            fighter.Figure.Level = character.Level;
            Send(Messages.LevelUp(fighter.Figure));
            fighter.Grow();
            fighter.Recover();
            LearnByItself();
            Missions.TellOffers();
            server.Accounts.MarkChanged(character!);
            Reach(Activities.Deed.Level, character.Level);
            if (guild != null)
                TellMembers(server, guild);
        }
        TellExperience();
    }

    /// <summary>What the next level takes.</summary>
    long ExperienceFor(int level) => LevelsAhead.GetValueOrDefault(level);

    Dictionary<int, long> LevelsAhead => scene!.Battle!.Content.Experience;

    void TellExperience()
    {
        Send(Messages.Wealth(Figure!, NextExperience, ExperienceFor(character!.Level)));
        Send(Messages.Wealth(Figure!, CurrentExperience, character.Experience));
    }
}
