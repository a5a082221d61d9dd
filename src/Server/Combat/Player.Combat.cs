using System.Numerics;
using Rules;
using Server.Combat;
using Server.Net;

namespace Server;

// Skill requests, revival and experience.
public sealed partial class Player
{
    /// <summary>The minimum time between two refusals, in seconds. While a key is held, the client repeats its request every frame.</summary>
    const double RepeatsWithin = 0.5;

    const int MaxInvalidRequests = 20, CurrentExperience = 4, NextExperience = 5;
    const int AtTheEntry = 2;

    readonly HashSet<string> invalidRequests = [];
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
            LogInvalidRequest($"requested the skill {id}, which the character has not learned");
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

    /// <summary>
    /// Refuses a skill. The client waits for an answer before the player can move, but repeated requests need no further one, and a player who is
    /// busy must not be interrupted.
    /// </summary>
    void Refuse(Battle battle, Fighter fighter)
    {
        if (fighter is not { Run: null, Leap: null, IsDead: false } || fighter.IsHelpless(battle.Now) || battle.Now - refusedAt < RepeatsWithin)
            return;
        refusedAt = battle.Now;
        Send(Messages.State(fighter.Figure, RoleState.Idle, 0));
    }

    /// <summary>Logs something that an unmodified client would never do. Each message is logged once, and their number is limited.</summary>
    internal void LogInvalidRequest(string what)
    {
        if (invalidRequests.Count < MaxInvalidRequests && invalidRequests.Add(what))
            ServerLog.Info($"{account.Name} {what}.");
    }

    void Revive(int way)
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
            StopFollowing();
            StandAtEntry();
        }
        else
        {
            // The player may have died above the lake, so move them to the nearest shore.
            var shore = scene!.Ground.Nearest(new Vector2(Figure!.X, Figure.Z));
            (Figure.X, Figure.Z) = (shore.X, shore.Y);
        }
        fighter.Drive = null;
        fighter.FoughtAt = scene!.Battle!.Now; // The attackers may still be nearby, so the player is still in a fight.
        fighter.Recover();
        scene!.Broadcast(Figure!, Messages.Rises(Figure!));
        scene.Broadcast(Figure!, Messages.Move(Figure!, MoveType.PullBack, (Figure!.X, Figure.Z)));
        scene.Broadcast(Figure!, Messages.State(Figure!, RoleState.Idle, 0));
    }

    internal void Gain(int experience)
    {
        if (Fighter is not { } fighter)
            return;
        character!.Experience += experience;
        SendGain(GC_AddPic_Notice.NTYPE.nType_AddPic_Exp, experience);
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
            Missions.SendOffers();
            server.Accounts.MarkChanged(character!);
            Reach(Activities.Deed.Level, character.Level);
            if (guild != null)
                SendMembers(server, guild);
        }
        SendExperience();
    }

    /// <summary>Returns the experience required at this level to reach the next one, or 0 if the level is not in the table.</summary>
    long ExperienceFor(int level) => LevelsAhead.GetValueOrDefault(level);

    Dictionary<int, long> LevelsAhead => scene!.Battle!.Content.Experience;

    void SendExperience()
    {
        Send(Messages.Wealth(Figure!, NextExperience, ExperienceFor(character!.Level)));
        Send(Messages.Wealth(Figure!, CurrentExperience, character.Experience));
    }
}
