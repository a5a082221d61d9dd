/*
 * Runs the preview stage: it creates a player character and dummies locally, points the camera at
 * them and removes them again. Callers use SetProfession and then Reset, which opens the joystick
 * window; its callback creates the character and then the dummies. While the character exists, the
 * game's network type is switched to local, and CleanUp switches it back to online. mIsActive ties
 * these steps together: Reset sets it, CleanUp clears it, and the callback checks it before
 * creating anything.
 */
using Engine;
using GCGame;
using GCGame.Table;
using static GlobalDefine;

namespace SkillPreview;

/// <summary>The stage of the skill preview, with a character and some training dummies. It runs without a server.</summary>
public class SkillPreviewLogic : Component
{
    const long CharId = 65635;
    const int AttackPower = 100, DummyHealth = 1_000_000, DummyTurn = 500, Callings = 14;

    public SceneObject? SkillPreviewNodeRoot;
    public Camera? MainCamera;
    public ClientCha? MainPlayer;
    public ushort PlayerScnID = 1;
    public int RoleAttrID = 2, RoleModelID = 2, Group1 = 20, RoleSpeed1 = 600;
    public int RoleAttrID2 = 2, RoleModelID2 = 2, Group2 = 19, RoleSpeed2 = 600;
    public float defaultfX = 1f, defaultfZ = 1f, defaultStep = 0.5f;

    /// <summary>The map of the stage, or an empty string if it has none.</summary>
    public string MapName = "";
    public int Dummies;

    /// <summary>The camera's initial pitch and yaw in degrees, and its distance.</summary>
    public Vector3 View = new(19f, 40f, 11f);

    /// <summary>
    /// The stage that woke last. Read it through Instance, which returns null once the stage no
    /// longer lives.
    /// </summary>
    static SkillPreviewLogic? _instance;
    /// <summary>
    /// The dummies by object ID. CleanUp uses the keys to remove them from ObjManager.
    /// </summary>
    readonly Dictionary<int, ClientCha> mNPCDic = [];
    Profession mProfession;
    bool mIsActive;
    /// <summary>
    /// The place of the next dummy, which determines both its object ID and its position.
    /// </summary>
    int npcCount;

    public static SkillPreviewLogic? Instance => _instance.Lives(out var stage) ? stage : null;

    public override void OnWake()
    {
        _instance = this;
        if (MainCamera == null) MainCamera = Get<Camera>();
        // Navigation is added only after the map data has been found and loaded. An empty map name
        // skips all of this.
        if (MapName.Length > 0 && BundleManager.LoadMapData(MapName + ".scn.txt").Lives(out var map) && SceneMng.Instance.LoadSceneInfo(map.Bytes)) Object.Add<Navigation>();
    }

    public override void OnFrame()
    {
        // Handle the keyboard here. In normal scenes, the skill bar does this, but it is not open in the preview.
        if (MainPlayer != null && PlayerControl.Instance.Lives(out var control)) control.UpdateKeyBoard(Clock.Delta);
    }

    /// <summary>Copies the view of the main camera, which the camera controls move but which does not render anything here.</summary>
    public override void OnFrameEnd()
    {
        // If the stage camera is itself the main camera, there is nothing to copy.
        if (!MainCamera.Lives(out var eye) || !Camera.Main.Lives(out var leader) || ReferenceEquals(eye, leader)) return;
        (eye.Transform.Position, eye.Transform.Rotation, eye.FieldOfView) = (leader.Transform.Position, leader.Transform.Rotation, leader.FieldOfView);
    }

    public override void OnDevPage()
    {
        const float width = 150f, height = 40f;
        if (!GameStart.IsForDevelopers) return;
        // Start below the back button, which scales with the window.
        var top = Gui.ScreenSize.Height / 12f;
        Gui.BeginArea(new Rect(0f, top, width, Gui.ScreenSize.Height - top));
        if (Gui.Button("del", width, height)) CleanUp();
        if (Gui.Button("create", width, height)) Reset();
        if (Gui.Button("init scene", width, height)) InitScene(6);
        if (Gui.Button("npc", width, height)) CreateNPC();
        Gui.EndArea();
    }

    public override void OnDestroyed()
    {
        // CleanUp must run here too, or the game would stay in local mode after the stage is gone.
        CleanUp();
        // A newer stage may already have taken over the field, so clear it only if it still refers
        // to this one.
        if (ReferenceEquals(_instance, this)) _instance = null;
    }

    /// <summary>Initialises the game for the stage when the preview runs on its own.</summary>
    public void InitScene(int sceneId)
    {
        GameManager.gameManager.InitGame();
        GameManager.gameManager.RunningScene = sceneId;
        SceneMng.Instance.InitSceneMapData(sceneId);
        GameManager.gameManager.MethodManager.Init();
        // The map width is known only after InitSceneMapData. The check for an existing component
        // avoids adding a second one, because OnWake may have added it.
        if (SceneMng.Instance.MapWidth > 0 && Get<Navigation>() == null) Object.Add<Navigation>();
        App.TargetFrameRate = 60;
    }

    /// <summary>
    /// Only stores the value. It takes effect when the next Reset creates the character.
    /// </summary>
    public void SetProfession(Profession profession) => mProfession = profession;

    public void Reset()
    {
        // Removes the previous character first. This also clears mIsActive, so the flag must be
        // set afterwards.
        CleanUp();
        mIsActive = true;
        // The player may have closed the preview by the time the window is ready. In that case, no character is needed.
        UIManager.ShowUI(UIInfo.JoyStickRoot, (success, _) =>
        {
            if (success && this != null && mIsActive) CreateMainPlayer(mProfession);
        });
    }

    public static int GetRoleAttrID(Profession profession)
    {
        // Tries roles 1 to 14 and returns the first one whose profession matches.
        for (var role = 1; role <= Callings; role++)
            if (Utils.GetProfessionID(role) == (int)profession) return role;
        return (int)ModelVisualName.MODELVISUAL_INVALID;
    }

    /// <summary>
    /// Returns -1 if the role has no row in the table.
    /// </summary>
    public static int GetRoleModelID(int roleAttrId) => TableManager.GetRoleAttrByID(roleAttrId, 0)?.ModelId ?? -1;

    public void CreateMainPlayer(Profession profession)
    {
        // Set this before any fighting starts: in local mode, MethodBase.SetAttack resolves hits
        // with SetBeAttack_Client instead of SetBeAttack.
        GameManager.gameManager.ClientNetType = ClientNetConnectType.Client_Local;
        var role = GetRoleAttrID(profession);
        var record = new Obj_Init_Data { m_RoleAttrID = role, m_RoleModelID = GetRoleModelID(role), m_ObjID = PlayerScnID, m_nProfession = (int)profession };
        record.m_EquipVisual[1] = 1;
        ClientCha.PlayerScnID = PlayerScnID;
        ObjManager.Instance.CreateMainPlayer(record);
        // CreateMainPlayer returns nothing here, so success is judged by whether ObjManager now
        // has a living player.
        if (!ObjManager.Instance.PlayerCha.Lives(out var player))
        {
            Log.Error($"Cannot create a character for the skill preview of profession {profession}.");
            // Closes the joystick window and restores the online mode that was changed above.
            CleanUp();
            return;
        }
        MainPlayer = player;
        if (SkillPreviewNodeRoot != null) player.Transform.SetParent(SkillPreviewNodeRoot.Transform, false);
        // The data object and the character refer to each other, so both links must be set.
        var data = ClientNetMng.GetInstance()!.CreateMainClientCI();
        data.InitWhenCreate();
        player.SetClientCI(data);
        data.SetClientCha(player);
        player.SetIsPlayer(true);
        player.GetGroup = Group1;
        Strengthen(player);
        player.isDie = false;
        player.SetcharID(CharId);
        player.SetPositionWLP(0f, 0f);
        player.SetChaRotation(new Vector3(0f, -30f, 0f), true, true);
        player.Name = "core";
        if (player.Get<PlayerControl>().Lives(out var control)) control.isInTestScnen = true;
        if (MapName.Length > 0) LookAtStage();
        // Stops at the first dummy that cannot be created, as the count would otherwise stay below
        // the target and the loop would not end.
        while (mNPCDic.Count < Dummies && CreateNPC()) { }
    }

    void LookAtStage()
    {
        if (!MainCameraControl.Instance().Lives(out var camera)) return;
        (camera.DefaultPitch, camera.DefaultRaw, camera.DefaultDistance, camera.CurrentDistance) = (View.x, View.y, View.z, View.z);
        (camera.MinDistance, camera.MaxDistance, camera.MinPitch, camera.MaxPitch, camera.FOV) = (6f, 15f, 4f, 28f, 40f);
        // Hide the plane that darkens the background during finishing moves. On this stage, it would only cover the far shore.
        if (camera.blackScreenMask.Lives(out var mask) && mask.GetInTree<Renderer>(true).Lives(out var plane)) plane.Enabled = false;
        // Comes after the new defaults and limits, so that the camera is refreshed with them.
        camera.InvalidMainCameraParam();
        camera.ForceCameraToLookAtTarget();
    }

    void Strengthen(ClientCha player)
    {
        // Each maximum is listed before its current value, so that the current value is set with
        // its new maximum in place. Both use the character's own maximum, so it starts with full
        // health, mana and rage.
        foreach (var (points, value) in (ReadOnlySpan<(CharAtb, float)>)
                 [
                     (CharAtb.ChgAtb_SP, RoleSpeed1), (CharAtb.ChgAtb_MaxHP, player.maxHitPoint), (CharAtb.ChgAtb_HP, player.maxHitPoint),
                     (CharAtb.ChgAtb_MaxMP, player.maxManaPoint), (CharAtb.ChgAtb_MP, player.maxManaPoint),
                     (CharAtb.ChgAtb_MaxDander, player.maxRagePoint), (CharAtb.ChgAtb_Dander, player.maxRagePoint), (CharAtb.ChgAtb_AP, AttackPower),
                 ])
            player.SetChaAtb((int)points, (int)value, false);
    }

    /// <summary>Adds a training dummy next to the others.</summary>
    /// <returns>Whether the dummy was created.</returns>
    public bool CreateNPC()
    {
        // The counter rises even if creation fails. With the default fields, place 0 gives object
        // ID 2 at (1, 1), and place 1 gives object ID 3 at (1.5, 1.5). The added 1 keeps the IDs
        // clear of the player's.
        var place = npcCount++;
        var record = new Obj_Init_Data
        {
            m_ObjID = PlayerScnID + place + 1, m_RoleAttrID = RoleAttrID2, m_RoleModelID = RoleModelID2,
            m_fX = defaultfX + defaultStep * place, m_fZ = defaultfZ + defaultStep * place,
        };
        ObjManager.Instance.CreateNPCWlp(record);
        if (!ObjManager.Instance.GetObj(record.m_ObjID).Lives(out var dummy)) return false;
        // Register the dummy at once, because CleanUp removes only those in this dictionary.
        mNPCDic[record.m_ObjID] = dummy;
        dummy.GetGroup = Group2;
        dummy.IsDoingAI = false;
        dummy.SetChaAtb((int)CharAtb.ChgAtb_SP, RoleSpeed2, false);
        dummy.chaRotationVel = DummyTurn;
        dummy.SetIsPlayer(false);
        dummy.BornPostion = dummy.Transform.Position;
        // The maximum is raised before the current health, in the same order as for the player.
        dummy.SetChaAtb((int)CharAtb.ChgAtb_MaxHP, DummyHealth, false);
        dummy.SetChaAtb((int)CharAtb.ChgAtb_HP, DummyHealth, false);
        return true;
    }

    public void CleanUp()
    {
        // Makes repeated calls harmless. Reset, OnDestroyed, a failed creation and the window's
        // back button can all lead here, even when nothing is on the stage.
        if (!mIsActive) return;
        mIsActive = false;
        UIManager.CloseUI(UIInfo.JoyStickRoot);
        // References to the player are dropped before the object itself is removed, so OnFrame
        // stops handling the keyboard for it.
        MainPlayer = null;
        ObjManager.Instance.PlayerCha = null!;
        ObjManager.Instance.RemoveObj(PlayerScnID, 0f);
        GameManager.gameManager.ClientNetType = ClientNetConnectType.OnLine;
        foreach (var id in mNPCDic.Keys) ObjManager.Instance.RemoveObj(id, 0f);
        mNPCDic.Clear();
    }
}
