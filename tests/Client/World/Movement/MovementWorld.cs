using ClientTests.Net;
using Connection;
using Engine;
using Games.Scene;
using static GlobalDefine;

/// <summary>An open area of 100 by 100 units with the main player on it. The up key moves north. Sent messages are recorded.</summary>
sealed class MovementWorld : IDisposable
{
    public const int PlayerId = 7;
    public const float Speed = 5f;

    readonly RecordedLibrary sent = new();
    readonly WindowWorld windows = new();

    public MovementWorld(params string[] map)
    {
        if (map.Length > 0) GroundTests.Load(map);
        else GroundTests.LoadOpen(100, 100);
        new SceneObject("camera") { Tag = "MainCamera" }.Add<Camera>();
        new SceneObject("logic").Add<SceneLogic>();
        Data = ClientNetMng.GetInstance()!.CreateMainClientCI();
        Player = Create(PlayerId, ClientChaType.ClientCha_MainPlayer, 50.5f, 50.5f);
        ObjManager.Instance.PlayerCha = Player;
        Player.SetClientCI(Data);
        Data.SetClientCha(Player);
        Control = Player.Object.Add<PlayerControl>();
        Game.Step();
        MainCameraControl.Instance()!.Enabled = false;
        Camera.Main!.Transform.Euler = Vector3.Zero;
        ConnectionLibrary.Current = sent;
        // Ignore errors about missing templates. They are part of the content, which might not be installed.
        Game.TakeErrors();
    }

    public GameFixture Game => windows.Game;
    public ClientCha Player { get; }
    public ClientCI Data { get; }
    public PlayerControl Control { get; }
    public Vector3 At => Player.Transform.Position;

    /// <summary>Creates a character without a model and registers it.</summary>
    public static ClientCha Create(int id, ClientChaType type, float x, float z) => Create<ClientCha>(id, type, x, z);

    public static T Create<T>(int id, ClientChaType type, float x, float z) where T : ClientCha, new()
    {
        var root = new SceneObject($"{id}") { Active = false };
        var cha = root.Add<T>();
        cha.clientChaType = type;
        cha.SetIsMainPlayer(type == ClientChaType.ClientCha_MainPlayer);
        cha.SetIsPlayer(type != ClientChaType.ClientCha_NPC);
        cha.objID = id;
        root.Active = true;
        ObjManager.Instance.AddObj(id, cha);
        cha.SetPositionWLP(x, z);
        cha.PathFinderIns.SetObjID((uint)id);
        cha.SetChaAtb((int)CharAtb.ChgAtb_SP, (int)(Speed * 100f), false);
        return cha;
    }

    /// <summary>Returns the moves reported since the last call.</summary>
    public List<CG_Client_Obj_Move> TakeMoves() => Take<CG_Client_Obj_Move>(MessageID.PACKET_CG_CLIENT_OBJ_MOVE);

    /// <summary>Returns the messages of one type that were sent since the last call, and discards all others.</summary>
    public List<T> Take<T>(MessageID id) where T : PacketDistributed, new()
    {
        var head = "FE00" + ((int)id).ToString("X4");
        var messages = sent.Frames.Where(frame => frame.StartsWith(head, StringComparison.Ordinal))
            .Select(static frame => (T)new T().ParseFrom(Convert.FromHexString(frame[8..]))).ToList();
        sent.Frames.Clear();
        return messages;
    }

    public void Dispose()
    {
        ObjManager.Instance.RemoveAllObj();
        SceneMng.Instance.Clear();
        windows.Dispose();
    }
}
