using Server.Net;
using Server.Story;
using Server.World;

namespace Server;

// The client runs dungeons by itself. The server only accepts its report of a victory, once per visit and after a minimum time.
public sealed partial class Player
{
    const int Victory = 1;

    /// <summary>How long the server waits after the time limit before it ends a visit, in seconds. Normally, the client ends it first.</summary>
    const double Grace = 15;

    double enteredAt;
    bool hasWon;

    DungeonPlan? Dungeon => scene?.Plan.Dungeon;

    /// <summary>Enters a dungeon through its gate or for a mission. In both cases, the player returns to the gate afterwards.</summary>
    void EnterDungeon(int id)
    {
        if (Array.Find(server.World.Scenes, plan => plan.Id == id) is not { Dungeon: { } plan } inside)
            return;
        if (character!.Level < plan.Level)
        {
            Send(Messages.Notice(Notice.GateClosed, $"{plan.Level}"));
            return;
        }
        StopFollowing();
        var gate = server.World.Scenes.SelectMany(static scene => scene.Teleports).First(way => way.To == id);
        GoTo(server.OpenPrivate(id)!, gate.X, gate.Z);
        if (inside.Teleports is [var back, ..])
            (character.Scene, character.X, character.Z) = (back.To, back.X, back.Z);
    }

    /// <summary>Called when the client has loaded the dungeon.</summary>
    void BeginDungeon()
    {
        (enteredAt, hasWon) = (server.Now, false);
        SendTimeLeft();
    }

    /// <summary>Sends the remaining time. After a victory, the client leaves sooner and does not need it.</summary>
    void SendTimeLeft()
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
            LogInvalidRequest($"reported a victory after only {server.Now - enteredAt:0} s");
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

    /// <summary>Revives the player in a dungeon. The client has already removed the body there, so the figure is created again.</summary>
    void RiseInDungeon()
    {
        LoseSight(Figure!);
        See(Figure!);
        Send(Messages.OwnNumbers(Figure!));
        Send(Messages.Rises(Figure!));
        SendTimeLeft();
    }

    /// <summary>Accepts the position without checks, because the client controls all movement in dungeons.</summary>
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

    /// <summary>
    /// Moves the player to the private scene for a cutscene. Afterwards, the player returns to the same place. Returns false if this scene has no
    /// such cutscene.
    /// </summary>
    bool WatchAt(int stage)
    {
        if (Array.Find(server.World.Scenes, plan => plan.Id == stage && plan.StageOf == scene!.Plan.Id) == null)
            return false;
        GoTo(server.OpenPrivate(stage)!, Figure!.X, Figure.Z);
        return true;
    }
}
