/*
 * Builds a local test scene in two steps. OnWake clears old objects and prepares the map, the
 * methods and navigation; OnStart then creates the player and NPCs, pushes loose bodies and places
 * the blocks. NPCs and enemies are made by Create, which numbers them upwards from objid, while
 * the player has a fixed ID. After that, OnFrame drives the arc movement and the keyboard, and the
 * buttons reuse the same methods and fields.
 */
using System.Collections;
using System.Globalization;
using Engine;
using Games.Scene;
using static GlobalDefine;
using CharAtb = GlobalDefine.CharAtb;

/// <summary>Sets up a scene for testing without a server. It contains a player, an enemy, walls that appear and disappear, and a column of buttons.</summary>
public partial class TestUI : Component
{
    const int TestScene = 20, EverybodyIsAnEnemy = 4, FrameRate = 60, PlayerId = 65530, Character = 21212121;
    const int BlockEffect = 72, NoEffect = -1, FreeSlot = -1, MiddleBlock = 1, TestMount = 1, TestSkill = 2, SkillUser = 2, StoryOfCombo = 110;
    const string SceneName = "TestScene1";

    static readonly (Vector2 From, Vector2 To)[] blocks =
        [(new(34f, 23f), new(26f, 19f)), (new(27f, 26f), new(34f, 19f)), (new(39f, 40f), new(35f, 45f))];

    public int roleAttrID = 2, roleModelID = 2, Group1 = 20, roleSpeed1 = 600;
    public int roleAttrID2 = 2, roleModelID2 = 2, Group2 = 19, roleSpeed2 = 600;
    /// <summary>
    /// The ID for the next character made by Create. It only counts up and must stay clear of
    /// PlayerId.
    /// </summary>
    public int objid = 2;
    public bool justOne = true, isPlayer;
    public ClientCha? mainPlayer;
    public Vector3 explosionPos = new(15.5f, 1.8f, 15.5f);
    public float force = 2000f, explosionRadius = 1f, explosionUp = 0.7f;
    public string intputRoleAttrID = "769", intputChangeModelRoleID = "12";
    public LightSkillManager? lightSkillManager;
    public Collider[]? colliders;
    public float leftTime = 0.2f;
    public bool isAlpha;

    static GameManager Game => GameManager.gameManager;
    static ClientCha? Player => ObjManager.Instance.PlayerCha;

    public override void OnWake()
    {
        Game.RunningScene = TestScene;
        // If the scene was reloaded, characters with the same IDs may still exist.
        ObjManager.Instance.RemoveAllObj();
        SceneMng.Instance.InitSceneMapData(TestScene);
        Game.MethodManager.Init();
        // Navigation is added after the map data has been read, and only if the map has a width;
        // without a map there is nothing to navigate.
        if (SceneMng.Instance.MapWidth >= 1) Object.Add<Navigation>();
        App.TargetFrameRate = FrameRate;
        SceneMng.Instance.iScnPKMode = EverybodyIsAnEnemy;
    }

    public override void OnStart()
    {
        Game.ClientNetType = ClientNetConnectType.Client_Local;
        CreatePlayer();
        GenerateNPC();
        PushThings();
        // The task waits five seconds before it touches a block, so the blocks added below exist
        // by then.
        StartTask(TestCorotuine(5f));
        // Blocks are removed first so that the new ones start from an empty set. TestCorotuine
        // uses MiddleBlock both as the block's ID and as its position in the array, so the two
        // must agree.
        SceneMng.Instance.DeleteAllDynamicBlock();
        foreach (var (from, to) in blocks) SceneMng.Instance.AddDynamicBlock(from, to, FreeSlot, BlockEffect);
        SceneMng.Instance.AddSafePlace(blocks[0].From, SceneSafePlace.SafePlaceType.SAFE_PLACE_TYPE_CIRCLE, 0f, 5f, 0f, FreeSlot, NoEffect);
        UIManager.ShowUI(UIInfo.JoyStickRoot);
    }

    void CreatePlayer()
    {
        var data = new Obj_Init_Data { m_fX = 30f, m_fZ = 20f, m_RoleAttrID = roleAttrID, m_RoleModelID = roleModelID, m_ObjID = PlayerId };
        data.m_EquipVisual[1] = 1;
        // Set before the character is created, because other code compares object IDs with it to
        // recognise the player.
        ClientCha.PlayerScnID = PlayerId;
        Game.ClientNetMng.CreateMainClientCI().InitWhenCreate();
        ObjManager.Instance.CreateMainPlayer(data);
        mainPlayer = Player;
        if (!mainPlayer.Lives(out var cha)) return;
        if (cha.Get<PlayerControl>().Lives(out var control)) control.isInTestScnen = true;

        var record = Game.ClientNetMng.CreateMainClientCI();
        // The message is taken from a pool and given back below, so it must not be used or kept
        // after ResetAndRecycle.
        var start = GC_Init_ClientCI.Take();
        (start.NAtbModelID, start.NCharID) = (roleModelID, Character);
        record.Init(start);
        record.SetClientCha(cha);
        start.ResetAndRecycle();

        // Completes the link in both directions: the record already knows the character, and now
        // the character knows the record.
        cha.SetClientCI(record);
        cha.SetIsPlayer(true);
        cha.GetGroup = Group1;
        Set(cha, roleSpeed1, CharAtb.ChgAtb_SP);
        // Set applies the attributes in the order given. Each maximum comes before its current
        // value, so that the value does not exceed an older, lower limit.
        Set(cha, 100_000, CharAtb.ChgAtb_MaxHP, CharAtb.ChgAtb_HP, CharAtb.ChgAtb_MaxMP, CharAtb.ChgAtb_MP, CharAtb.ChgAtb_MaxDander, CharAtb.ChgAtb_Dander);
        Set(cha, 100, CharAtb.ChgAtb_AP, CharAtb.ChgAtb_FMAP, CharAtb.ChgAtb_SkillMoveSpeedCent);
        // Only reached if the player exists. Otherwise the field stays null and OnFrame skips the
        // arc movement.
        lightSkillManager = new LightSkillManager(cha);
    }

    static void Set(ClientCha cha, int value, params ReadOnlySpan<CharAtb> attributes)
    {
        foreach (var attribute in attributes) cha.SetChaAtb((int)attribute, value, false);
    }

    public void GenerateNPC()
    {
        if (justOne)
        {
            if (Create(30f, 20f, roleAttrID2, roleModelID2, Group2).Lives(out var one))
                Set(one, 1_000_000, CharAtb.ChgAtb_MaxHP, CharAtb.ChgAtb_HP, CharAtb.ChgAtb_MaxMP, CharAtb.ChgAtb_MP);
            return;
        }
        // Places 7 * 7 = 49 characters in a grid, 6 apart, from 2.5 to 38.5 on both axes. Unlike
        // the single NPC above, they act by themselves, so the AI that Create switches off is
        // switched on again.
        for (var i = 0; i < 7; i++)
            for (var j = 0; j < 7; j++)
            {
                if (!Create(2.5f + 6f * i, 2.5f + 6f * j, roleAttrID2, roleModelID2, Group2).Lives(out var cha)) continue;
                cha.IsDoingAI = true;
                cha.SearchEnemDistance = 10f;
                Set(cha, 10_000, CharAtb.ChgAtb_MaxHP, CharAtb.ChgAtb_HP);
                Set(cha, 1_000_000, CharAtb.ChgAtb_MaxMP, CharAtb.ChgAtb_MP);
            }
    }

    ClientCha? Create(float x, float z, int role, int model, int group)
    {
        // The number is used up even if no character results, so a later call does not try the
        // same ID again.
        var id = objid++;
        ObjManager.Instance.CreateNPCWlp(new Obj_Init_Data { m_fX = x, m_fZ = z, m_RoleAttrID = role, m_RoleModelID = model, m_ObjID = id });
        // The new character is fetched by its ID. Callers must expect null and then skip their own
        // settings.
        if (!ObjManager.Instance.GetObj<ClientCha>(id).Lives(out var cha)) return null;
        cha.GetGroup = group;
        cha.IsDoingAI = false;
        Set(cha, roleSpeed2, CharAtb.ChgAtb_SP);
        cha.chaRotationVel = 500f;
        cha.SetIsPlayer(isPlayer);
        // Taken from the placed character and not from x and z, so it includes the height.
        cha.BornPostion = cha.transCached.Position;
        Set(cha, 100, CharAtb.ChgAtb_SkillMoveSpeedCent);
        return cha;
    }

    void SpawnEnemy()
    {
        // The role comes from the text field; text that is not a number gives role 0. Model and
        // group are always 0 here.
        if (!Create(30f + Dice.Range(0, 5), 10f + Dice.Range(0, 5), Number(intputRoleAttrID), 0, 0).Lives(out var enemy)) return;
        Set(enemy, 1000, CharAtb.ChgAtb_MaxHP, CharAtb.ChgAtb_HP);
        // Overrides the isPlayer setting that Create has just applied, so this one is an enemy
        // whatever the field says.
        enemy.SetIsPlayer(false);
        enemy.ResetShadow();
    }

    void PushThings()
    {
        // The result is kept in a field because the "AddTorque" button later spins the same
        // bodies. Things that enter the sphere afterwards are not included.
        colliders = Physics.Sphere(explosionPos, explosionRadius);
        foreach (var body in Bodies())
        {
            body.MaximumSpin = 180f;
            body.Push(force * (Vector3.Forward + Vector3.Up * 0.5f), explosionPos);
            body.Spin += new Vector3(0f, 550f, 50f);
        }
    }

    IEnumerable<Body> Bodies()
    {
        foreach (var collider in colliders ?? [])
            if (collider != null && collider.Get<Body>().Lives(out var body)) yield return body;
    }

    public void ChangeModel()
    {
        if (!Player.Lives(out var cha)) return;
        // Switches between 1 and 2; any other value, such as 0, becomes 1. The change shows only
        // when the array is passed to SetEquipVisual.
        cha.chaEquipVisual[0] = cha.chaEquipVisual[0] == 1 ? 2 : 1;
        cha.SetEquipVisual(cha.chaEquipVisual, null, null, null, null);
    }

    public override void OnFrame()
    {
        lightSkillManager?.Update(Clock.Delta);
        // This scene has no skill bar, which forwards key presses in other scenes.
        if (PlayerControl.Instance.Lives(out var control)) control.UpdateKeyBoard(Clock.Delta);
    }

    public override void OnFixedStep()
    {
        if (leftTime > 0f) leftTime -= Clock.Delta;
    }

    /// <summary>Removes the middle block after the given delay, and puts it back five seconds later.</summary>
    public IEnumerator TestCorotuine(float delayTime)
    {
        yield return Wait.Seconds(delayTime);
        SceneMng.Instance.DeleteDynamicBlock(MiddleBlock);
        yield return Wait.Seconds(5f);
        SceneMng.Instance.AddDynamicBlock(blocks[MiddleBlock].From, blocks[MiddleBlock].To, FreeSlot, BlockEffect);
    }

    /// <summary>
    /// Empty, invalid or too large text gives 0 instead of an exception: "12" gives 12,
    /// "99999999999" gives 0.
    /// </summary>
    static int Number(string text) => int.TryParse(text, NumberStyles.Integer, CultureInfo.InvariantCulture, out var number) ? number : 0;
}
