using System.Text;
using Connection;
using Engine;
using Server.Net;
using Server.Tests;

/// <summary>
/// The whole client in the village, which is a flat place of 160 by 160 here, with the server beside it and other players without a
/// game of their own.
/// </summary>
sealed class VillageWorld : IDisposable
{
    public const int Village = 101, Side = 160;

    static readonly string[] tables = ["RoleAttr", "RoleModel", "SceneInfo", "Profession", "ArmorVisual", "HangingVisual", "HangingModel"];

    public VillageWorld(byte[]? map = null)
    {
        Game = new GameFixture(tables.ToDictionary(static t => t, static t => File.ReadAllText($"{Content}/tables/{t}.json")));
        Game.LoadingScene = static () => new SceneObject("loading").Add<LoadingWindow>();
        SceneChangeTests.Pack("lantern_lake", map ?? SceneMngTests.Map(Side, Side), Scene);
        Game.Step();
    }

    const string Scene = """
        { "name": "place", "components": [ { "type": "Games.Scene.SceneLogic" } ],
          "children": [ { "name": "Main Camera", "tag": "MainCamera", "components": [ "Camera" ] } ] }
        """;

    static string Content => Path.GetDirectoryName(ScriptFiles.Folder)!;

    public GameFixture Game { get; }
    public static ClientCha Self => ObjManager.Instance.PlayerCha;

    /// <summary>Logs in, makes a role and goes all the way into the village.</summary>
    public void Enter(string name = "ada")
    {
        Assert.Equal(LoginResult.Success, ClientNetMng.SendLoginALL("", "", name, "", "", "", "memory", 3100));
        Game.Step();
        PlayerPreferenceData.SkipNewBieCopyScene = true;
        ClientNetMng.SendCreateChar(0, 1, 2, LegacyPackets.Gbk.GetBytes(name));
        Assert.True(Game.StepUntil(static () => Self != null), "The player's character doesn't appear.");
    }

    /// <summary>Somebody else comes into the village.</summary>
    public GameClient Join(string name) => new GameClient(Game.Server).Enter(Game.Server, name);

    public static ClientCha? Find(string name) =>
        ObjManager.Instance.allClientChaIdInScene.Values.OfType<ClientCha>().FirstOrDefault(cha => cha != null && cha.Name == name);

    public void Dispose() => Game.Dispose();
}
