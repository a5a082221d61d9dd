using Server.Net;
using Server.Story;
using Server.World;

namespace Server;

// Dungeons are fought out by the player's client alone. Of what it reports only the victory counts, and that only once and not too early.
public sealed partial class Player
{
    const int Victory = 1;

    /// <summary>The client's own clock leads out first.</summary>
    const double Grace = 15;

    double enteredAt;
    bool hasWon;

    DungeonPlan? Dungeon => scene?.Plan.Dungeon;

    /// <summary>Through its gate, or from where a mission leads there. The way back ends at the gate in any case.</summary>
    void EnterDungeon(int id)
    {
        if (Array.Find(server.World.Scenes, plan => plan.Id == id) is not { Dungeon: { } plan } inside)
            return;
        if (character!.Level < plan.Level)
        {
            Send(Messages.Notice(Notice.GateClosed, $"{plan.Level}"));
            return;
        }
        GoOwnWay();
        var gate = server.World.Scenes.SelectMany(static scene => scene.Teleports).First(way => way.To == id);
        GoTo(server.OpenPrivate(id)!, gate.X, gate.Z);
        if (inside.Teleports is [var back, ..])
            (character.Scene, character.X, character.Z) = (back.To, back.X, back.Z);
    }

    /// <summary>Called when the client shows the dungeon.</summary>
    void BeginDungeon()
    {
        (enteredAt, hasWon) = (server.Now, false);
        TellTimeLeft();
    }

    /// <summary>After a victory the client leads out by itself, and sooner.</summary>
    void TellTimeLeft()
    {
        if (Dungeon is { } plan && !hasWon)
            Send(Messages.TimeInside(plan.MaxSeconds - (server.Now - enteredAt)));
    }

    void StepDungeon()
    {
        if (Dungeon is { } plan && server.Now > enteredAt + plan.MaxSeconds + Grace)
            GoBack();
    }

    void Win()
    {
        if (Dungeon is not { } plan || hasWon)
            return;
        if (server.Now < enteredAt + plan.MinSeconds)
        {
            NoteOddity($"reports a victory after {server.Now - enteredAt:0} s");
            return;
        }
        hasWon = true;
        if (plan.Deed is { } deed)
            Note(deed);
        Gain(plan.Experience);
        foreach (var thing in plan.Things)
            Win(thing.Kind, thing.Count);
        Missions.CountFor(MissionKind.Dungeon, mission => mission.Row.TarPara == scene!.Plan.Id);
    }

    void GoBack()
    {
        var outside = server.FindScene(character!.Scene);
        if (outside != null)
            GoTo(outside, character.X, character.Z);
        else
            GoTo(server.FindScene(server.World.Start)!);
    }

    /// <summary>The client decides who dies here, and has taken the body away.</summary>
    void RiseInDungeon()
    {
        LoseSight(Figure!);
        See(Figure!);
        Send(Messages.OwnNumbers(Figure!));
        Send(Messages.Rises(Figure!));
        TellTimeLeft();
    }

    /// <summary>The client moves by itself here, dashes and blows included.</summary>
    void Follow(float x, float z)
    {
        if (scene!.Contains(x, z))
            (Figure!.X, Figure.Z, Figure.Target) = (x, z, null);
    }

    void ClosePrivateScene()
    {
        if ((scene ?? ahead) is { Plan.IsPrivate: true } own)
            server.Close(own);
    }

    /// <summary>Nobody disturbs him there. Afterwards he stands where he stood.</summary>
    bool WatchAt(int stage)
    {
        if (Array.Find(server.World.Scenes, plan => plan.Id == stage && plan.StageOf == scene!.Plan.Id) == null)
            return false;
        GoTo(server.OpenPrivate(stage)!, Figure!.X, Figure.Z);
        return true;
    }
}
