using Engine;
using GCGame.Table;
using NewbieLogicScripts;
using static GlobalDefine;

/// <summary>The tutorial in a flat area, without its scene and its steps. Tests play single steps.</summary>
sealed class NightWorld : IDisposable
{
    const string Role = """[{ "Id": 3, "RoleAttrID": 1, "PKMode": 2, "Group": 1, "EquipArmor": 7, "EquipWeapon": 8, "Attack": 40, "Skill": [41, 42, 43, 44], "Flat": 45 }]""";

    readonly VillageWorld village;

    public NightWorld(string? roles = null, params (string Table, string Rows)[] more)
    {
        village = new VillageWorld(null, [("NewbieRoleConfig", roles ?? Role), .. more]).Open();
        GameManager.gameManager.PlayerDataPool.SetCreateRoleInfo(1, "Ada", 1, 0);
        GameManager.gameManager.PlayerDataPool.currentRoleData.chaEquipVisual[0] = 3;
        Night = new SceneObject("night").Add<NewbieLogic>();
        Assert.True(Game.StepUntil(() => Night.mainGroup != null, 30));
        GameManager.gameManager.ClientNetType = ClientNetConnectType.Client_Local;
        // Remove all steps, because the tests play their own.
        Night.mainGroup!.Init("", []);
        Errors = Game.TakeErrors();
        Game.ExpectedErrors = ["There is no cutscene", "is not in buff table"];
    }

    public GameFixture Game => village.Game;
    public NewbieLogic Night { get; }
    public string[] Errors { get; }
    public static ClientCha Player => ObjManager.Instance.PlayerCha;

    /// <summary>Starts a step and returns its group, which shows whether the step has ended.</summary>
    public static LogicGroup Play(ILogicImpl step)
    {
        var group = new LogicGroup();
        group.Init("", [step]);
        group.StartExcute();
        return group;
    }

    public static ClientCha Monster(int id, int role, float z = 60f)
    {
        var cha = VillageWorld.Create(id, x: 50f, z: z, role: role);
        cha.SetModelState(ModelObjWLP.ModelState.LoadingAndToShow);
        return cha;
    }

    public void Dispose() => village.Dispose();
}
