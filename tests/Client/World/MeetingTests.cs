using Benchmarks;
using Connection;
using Engine;
using Server;

/// <summary>A player with a complete client, for tests with several players.</summary>
public sealed class Neighbour : IDisposable
{
    const int Village = 101;

    readonly Play play;
    readonly INativeLibrary library;

    /// <param name="host">The server of another player. If it is null, a new server is started.</param>
    public Neighbour(string name, GameServer? host)
    {
        play = new Play(draws: false, level: 10, host: host);
        library = ConnectionLibrary.Current;
        play.Enter(name);
        play.Until("the village", static () => Play.Self.Lives(out var self) && self.GetIsModelShow());
        play.StepsServer = host == null;
    }

    public GameServer Server => play.Server;

    /// <summary>Advances this player's game by one frame. The games in one process take turns.</summary>
    public void Step()
    {
        ConnectionLibrary.Current = library;
        play.Step();
    }

    public void Stand(float x, float z)
    {
        var figure = Server.Players.First(static player => player.Figure!.Name == Play.Self!.Name).Figure!;
        (figure.X, figure.Z) = (x, z);
        Play.Self!.SetPositionWLP(x, z);
    }

    public void Do(string what)
    {
        ConnectionLibrary.Current = library;
        if (what == "ride") Assert.True(GameManager.gameManager.MountDataMgr.MountUpDown(false));
        else Gather();
    }

    /// <summary>Gathers the nearest remaining herb.</summary>
    void Gather()
    {
        var herb = ObjManager.Instance.allCollectObjIdInScene.Values.OfType<ClientCollectObj>()
            .MinBy(static o => Vector3.Distance(o.Transform.Position, Play.Self!.Transform.Position))!;
        Stand(herb.Transform.Position.x, herb.Transform.Position.z - 1f);
        var request = CG_InteractNPC.Take();
        request.WID = herb.objID;
        request.Msg_Type = (int)GC_InteractNPC.Interact_Msg_Type.Talk;
        request.SendPacket();
    }

    /// <summary>Returns what the named player appears to be doing in this game.</summary>
    public string See(string name)
    {
        var seen = ObjManager.Instance.allClientChaIdInScene.Values.OfType<ClientCha>().FirstOrDefault(cha => cha != null && cha.Name == name);
        return !seen.Lives(out var cha) ? "nothing" : cha.IsQingGongState() ? "leap" : cha.castManager?.IsCasting() == true ? "gather" : cha.IsOnMount() ? "ride" : "stand";
    }

    public void Dispose() => play.Dispose();
}

/// <summary>Tests with two players at the lake, each with a complete client.</summary>
public class MeetingTests
{
    [Fact]
    public void Each_player_sees_what_the_other_is_doing()
    {
        using var ada = new Neighbour("ada", null);
        using var bea = new IsolatedGame().Create(typeof(Neighbour), "bea", ada.Server);
        foreach (var (who, other, name) in new (dynamic, dynamic, string)[] { (ada, bea, "ada"), (bea, ada, "bea") })
        {
            who.Stand(97f, 69f);
            other.Stand(95f, 66f);
            Until("stand");
            who.Do("ride");
            Until("ride");
            Wait(30);
            who.Do("ride");
            Until("stand");
            who.Do("gather");
            Until("gather");
            Until("stand");
            // Players leap across the lake as soon as they reach the dock.
            who.Stand(82f, 80f);
            Until("leap");
            for (var i = 0; i < 900 && who.See(name) == "leap"; i++) Wait(1);

            void Until(string what)
            {
                for (var i = 0; i < 600 && (other.See(name) != what || who.See(name) != what); i++) Wait(1);
                Assert.Equal((what, what), ((string)who.See(name), (string)other.See(name)));
            }
        }

        void Wait(int frames)
        {
            for (var i = 0; i < frames; i++)
            {
                ada.Step();
                bea.Step();
            }
        }
    }
}
