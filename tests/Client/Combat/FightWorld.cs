using Engine;
using GCGame.Table;
using static GlobalDefine;

/// <summary>The main player in an open area, with fights resolved by the client. Tests define the skills in the tables.</summary>
sealed class FightWorld : IDisposable
{
    /// <summary>The duration of a skill frame in seconds.</summary>
    public const float Frame = 1f / 25f;

    /// <summary>The buffs added by hits and blocks.</summary>
    const string Buffs = """[{ "Id": 2, "AddType": 2 }, { "Id": 4, "AddType": 2, "Time": -1 }, { "Id": 108, "AddType": 2 }]""";

    readonly MovementWorld world = new();

    public FightWorld(params (string Table, string Rows)[] tables)
    {
        Game.Tables["BuffTable"] = Buffs;
        foreach (var (table, rows) in tables) Game.Tables[table] = rows;
        TableManager.Reset();
        GameManager.gameManager.ClientNetType = ClientNetConnectType.Client_Local;
        GameManager.gameManager.MethodManager.Init();
        Player.SetModelState(ModelObjWLP.ModelState.LoadingAndToShow);
        Player.GetGroup = Rules.Hostility.Players;
        Player.SetChaRotation(Quaternion.Identity, true, true);
        Player.SetPositionWLP(50f, 50f);
        // Disable the player control, which would otherwise move the player every frame.
        world.Control.bIsInUse = false;
    }

    public GameFixture Game => world.Game;
    public MovementWorld Place => world;
    public ClientCha Player => world.Player;
    public ClientCI Data => world.Data;
    public static MethodManager Models => GameManager.gameManager.MethodManager;

    /// <summary>Creates a monster with a radius of half a unit.</summary>
    /// <param name="x">The distance to the right of the player.</param>
    /// <param name="z">The distance in front of the player.</param>
    public static ClientCha Monster(int id, float x, float z)
    {
        var cha = MovementWorld.Create(id, ClientChaType.ClientCha_NPC, 50f + x, 50f + z);
        cha.SetModelState(ModelObjWLP.ModelState.LoadingAndToShow);
        cha.GetGroup = 2;
        cha.SetCollisionRadius(0.5f);
        cha.SetRadius(0.5f);
        return cha;
    }

    public bool Use(int group, int step = -1, int target = 0) => Player.UseSkill(group, Quaternion.Identity, target, step);

    /// <summary>Advances the game by the given number of skill frames.</summary>
    public void Step(int frames = 1) => Game.Step(frames, Frame);

    public void Dispose() => world.Dispose();
}
