using System.Text;
using Connection;
using ContentBuilder.Tables;
using Engine;
using Server.Net;
using Server.Tests;

/// <summary>
/// The whole client in the village, with a server in the same process. The village is a flat area of 160 by 160 units. Other players are simple test
/// clients.
/// </summary>
sealed class VillageWorld : IDisposable
{
    public const int Village = 101, Side = 160;

    static readonly string[] tables = ["RoleAttr", "RoleModel", "SceneInfo", "Profession", "ArmorVisual", "HangingVisual", "HangingModel"];

    /// <param name="map">The map of the village, or null for a flat one.</param>
    /// <param name="more">Rows of additional tables.</param>
    public VillageWorld(byte[]? map = null, params (string Table, string Rows)[] more) : this(null, map, more) { }

    /// <param name="host">The server of another game, or null to start one.</param>
    /// <param name="map">The map of the village, or null for a flat one.</param>
    /// <param name="more">Rows of additional tables.</param>
    public VillageWorld(Server.GameServer? host, byte[]? map, (string Table, string Rows)[] more)
    {
        var rows = tables.ToDictionary(static t => t, static t => TableSources.ReadRows($"{Content}/tables/{t}.json").ToJsonString());
        // Dialogue -1 is for characters who have nothing to say.
        rows["NPCDialogNew"] = """[{ "Id": -1 }, { "Id": 1 }, { "Id": 2 }]""";
        foreach (var (table, json) in more) rows[table] = json;
        Game = new GameFixture(rows, host: host);
        Game.LoadingScene = static () => new SceneObject("loading").Add<LoadingWindow>();
        SceneChangeTests.Pack("lantern_lake", map ?? SceneMngTests.Map(Side, Side), Scene);
        Game.Step();
    }

    public const string Scene = """
        { "objects": [
          { "name": "Main Camera", "tag": "MainCamera", "components": [ "Camera" ] },
          { "name": "place", "components": [ { "type": "Games.Scene.SceneLogic" } ] } ] }
        """;

    static string Content => Path.GetDirectoryName(ScriptFiles.Folder)!;

    public GameFixture Game { get; }
    public static ClientCha Self => ObjManager.Instance.PlayerCha;

    /// <summary>Logs in, creates a character and enters the village.</summary>
    public void Enter(string name = "ada")
    {
        Assert.Equal(LoginResult.Success, ClientNetMng.SendLoginALL("", "", name, "", "", "", "memory", 3100));
        Game.Step();
        PlayerPreferenceData.SkipNewBieCopyScene = true;
        ClientNetMng.SendCreateChar(0, 1, 2, LegacyPackets.Gbk.GetBytes(name));
        Assert.True(Game.StepUntil(static () => Self != null), "The player's character doesn't appear.");
    }

    /// <summary>Enters the village without a server. The test creates the characters itself.</summary>
    public VillageWorld Open()
    {
        ClientNetMng.GetInstance().CreateMainClientCI().InitWhenCreate();
        ClientNetMng.EnterScene(Village);
        Assert.True(Game.StepUntil(static () => SceneObject.Find("place") != null));
        Game.Step(2);
        return this;
    }

    /// <summary>Creates a character, as a message from the server would.</summary>
    public static ClientCha Create(int id, long charId = 0, float x = 50f, float z = 50f, int role = 201, int group = 2, int profession = 0)
    {
        var record = new Obj_Init_Data { m_ObjID = id, m_CharID = charId, m_RoleAttrID = role, m_fX = x, m_fZ = z, m_Param1 = group, m_nProfession = profession };
        if (charId == 0) ObjManager.Instance.CreateNPCWlp(record);
        else if (charId == ClientCha.MainPlayerCharID) ObjManager.Instance.CreateMainPlayer(record);
        else ObjManager.Instance.CreateOtherPlayer(record);
        var cha = ObjManager.Instance.GetObj(id)!;
        cha.SetChaAtb((int)GlobalDefine.CharAtb.ChgAtb_SP, 500, false);
        return cha;
    }

    /// <summary>Creates the main player and connects it to its data.</summary>
    public static ClientCha CreateSelf(int id = 1)
    {
        ClientCha.MainPlayerCharID = 1000;
        var cha = Create(id, 1000, role: 1);
        var data = ClientCI.GetClientCI()!;
        cha.SetClientCI(data);
        data.SetClientCha(cha);
        return cha;
    }

    /// <summary>Lets another player enter the village.</summary>
    public GameClient Join(string name) => new GameClient(Game.Server).Enter(Game.Server, name);

    /// <summary>Places the camera so that it sees the whole village.</summary>
    public static void LookFromAbove()
    {
        var camera = Camera.Main!.Transform;
        camera.Position = new Vector3(Side / 2f, 250f, Side / 2f);
        camera.Rotation = Quaternion.FromEuler(90f, 0f, 0f);
    }

    /// <summary>Records all calls to scripts from now on. A plus marks calls made while the player is dead.</summary>
    public static void ListenToScripts() => LuaManager.GetInstance().DoString("""
        calls = {}
        local function note(module, _, name, args)
          local values = {}
          for i = 1, args and args.Length or 0 do values[i] = type(args[i - 1]) == "userdata" and "*" or tostring(args[i - 1]) end
          local player = ObjManager.Instance.PlayerCha
          calls[#calls + 1] = module .. "." .. name .. "(" .. table.concat(values, ",") .. ")" .. (player and player:IsDie() and "+" or "")
          return true
        end
        UIBehavior, OnUIEvent = note, note
        UICenterNoticeLogic = { AddStrNotice = function(_, text) calls[#calls + 1] = text:match("%d+") end }
        RevivalSuccess = function() calls[#calls + 1] = "reborn" end
        """);

    /// <summary>Gets the calls recorded since this property was last read.</summary>
    public static string ScriptCalls => LuaManager.GetInstance().DoString<string>("local text = table.concat(calls, ' ') calls = {} return text")!;

    public static ClientCha? Find(string name) =>
        ObjManager.Instance.allClientChaIdInScene.Values.OfType<ClientCha>().FirstOrDefault(cha => cha != null && cha.Name == name);

    /// <summary>Errors about missing templates and shaders, which may not be part of the content.</summary>
    static readonly string[] missingContent = ["There is nothing to copy", "can not find model shader", "can not find effect shader"];

    public void Dispose()
    {
        Game.ExpectedErrors = [.. Game.ExpectedErrors, .. missingContent];
        Game.Dispose();
    }
}
