/*
 * Runs the character selection window, from filling the slots to sending the choice to the server.
 * OnWake hides the panel until SetRoleChooseData fills the boards, picks a character and starts
 * loading its model. A click on a slot either selects another character and reloads the model, or
 * opens character creation. All of this shares m_curRoleIndex, which indexes
 * LoginData.loginRoleList, and IsLoadModelFinish, which blocks entering until the model is ready.
 * Leaving goes through the SDK's logout or ReturnLogin, and OnDestroyed releases the bundles and
 * models.
 */
using System.Globalization;
using Engine;
using GCGame;
using GCGame.Table;
using WidgetKit;
using static Games.GlobeDefine.GameDefine_Globe;

/// <summary>The list of the account's characters, with a model of the selected one and a button for entering the game.</summary>
public partial class RoleChooseController : UIControllerBase<RoleChooseController>
{
    const int LastRoleAttr = 98, EnterSound = 289, InvalidChoice = 4;
    const int LevelText = 5222, RebornLevelText = 5133, LevelsPerLife = 100;
    const int ProfessionPicture = 1, ChosenPicture = 3;
    const string ModelName = "ModelObj";

    public int MAX_ROLE_COUNT = 7;

    /// <summary>The name board, the object and the highlight of each slot.</summary>
    public SceneObject?[] labelNameBoard = [], roleItems = [];
    public Sprite?[] m_HighLightSp = [];

    public SceneObject? ObjCurRoleInfo, m_curRole, m_returnBtnObj;
    public ClipPlayer? animation;
    public DragSpin? spinWithMouse;
    public ChooseRoleObj? curChooseRoleObj;
    public bool IsEnterIng;

    /// <summary>The selected slot, or -1 if there is none.</summary>
    public int m_curRoleIndex = -1;

    /// <summary>Whether the model of the selected character has been loaded. Players can only enter the game after that.</summary>
    public bool IsLoadModelFinish;

    LoginUILogic? m_LoginUILogic;

    static List<LoginData.PlayerRoleData> Roles => LoginData.loginRoleList;
    /// <summary>
    /// Empty without the login logic, so loops over the previews need no check of their own.
    /// </summary>
    IEnumerable<NewPlayerSceneInfo> Previews => m_LoginUILogic != null ? m_LoginUILogic.Previews : [];

    public override void OnWake()
    {
        UIManager.CloseUI(UIInfo.ServerChooseListUI);
        UIManager.CloseUI(UIInfo.UpdateNotice);
        SetInstance(this);
        m_LoginUILogic = LoginUILogic.Instance();
        // The boards hold no character data yet. SetRoleChooseData shows the panel again.
        ShowPanel(false);
        m_returnBtnObj.SetShown(Utils.IsSwitchLogOutApiAvailable());
    }

    void ShowPanel(bool shown)
    {
        if (Transform.Find("Panel").Lives(out var panel)) panel.Object.Active = shown;
    }

    /// <summary>Fills the window, and selects the last character used, or otherwise the first one.</summary>
    public void SetRoleChooseData()
    {
        ShowPanel(true);
        LoginMessage.isWaiting = false;
        MessageBoxLogic.CloseBox();
        if (m_LoginUILogic != null) m_LoginUILogic.ShowChooseRoleCamera();
        var last = PlayerPreferenceData.LastRoleGUID;
        for (var slot = 0; slot < MAX_ROLE_COUNT; slot++)
        {
            // One slot more than there are characters stays active, for creating a new one. With 3
            // characters and 7 slots, slots 0 to 3 are active, and slot 3 gets the empty board.
            if (At(roleItems, slot).Lives(out var item)) item.Active = slot <= Roles.Count;
            if (slot == Roles.Count) SetRoleBoardDetail(At(labelNameBoard, slot), "", "", "", "", "", slot);
            if (slot >= Roles.Count) continue;
            FillBoard(slot, Roles[slot]);
            if (Roles[slot].guid == last) SetCurRoleIndex(slot);
        }
        // Reached without a selection if no GUID matched the last one used. A selection left from
        // an earlier call is kept. With no characters the index stays -1, and LoadPlayer returns
        // at once.
        if (m_curRoleIndex < 0 && Roles.Count > 0) SetCurRoleIndex(0);
        LoadPlayer();
    }

    /// <summary>
    /// Looks up the role row and then its model row to get the profession and the two pictures.
    /// Without a role row the board is left as it was. Without a model row the profession stays
    /// empty, so SetRoleBoardDetail shows the slot as one without a character.
    /// </summary>
    void FillBoard(int slot, LoginData.PlayerRoleData role)
    {
        var id = role.ModelVisualID;
        if (id > LastRoleAttr)
        {
            Log.Error($"curProfession value is out of range {id}");
            id = 0;
        }
        if (TableManager.GetRoleAttrByID(id, 0) is not { } attributes)
        {
            Log.Error($"can not find cur char info in talbe, char id:{id}");
            return;
        }
        string family = "", picture = "", chosen = "";
        if (TableManager.GetRoleModelByID(attributes.ModelId, 0) is { } model)
        {
            family = Utils.GetProfession(id);
            picture = Utils.GetProfessionPicByID(model.HeadPic, ProfessionPicture);
            chosen = Utils.GetProfessionPicByID(model.HeadPic, ChosenPicture);
        }
        else
        {
            Log.Error($"can not find cur char info in talbe, char id:{id}");
        }
        SetRoleBoardDetail(At(labelNameBoard, slot), role.name, family, role.level.ToString(CultureInfo.InvariantCulture), picture, chosen, slot);
    }

    /// <summary>Fills the board of a slot. If there is no name or profession, the board shows a button for creating a character.</summary>
    public void SetRoleBoardDetail(SceneObject? board, string? name, string? family, string level, string spriteName, string spriteHightName, int index)
    {
        if (board == null) return;
        var isRole = !string.IsNullOrEmpty(name) && !string.IsNullOrEmpty(family);
        if (board.GetInTree<Button>(true).Lives(out var create)) create.Object.Active = !isRole;
        var head = Part<Sprite>(board, "RoleHead");
        head.SetShown(isRole);
        if (board.Transform.Find("backGround").Lives(out var back)) back.Object.Active = isRole;
        // The head and background are already hidden and the create button is shown, so an empty
        // slot needs no texts or pictures.
        if (!isRole) return;
        if (head != null) head.SpriteName = spriteName;
        if (At(m_HighLightSp, index).Lives(out var highlight)) highlight.SpriteName = spriteHightName;
        SetText(board, "LabelName", name!);
        SetText(board, "LabelLevel", TextOfLevel(level));
        SetText(board, "LabelProfession", family!);
    }

    /// <summary>
    /// Turns a total level into the shown text, where every 100 levels are one life. Level 100 is
    /// still shown plainly, 101 gives 1 and 1, and 250 gives 249 / 100 = 2 and 249 % 100 + 1 = 50.
    /// Text that is not a number, or is below 1, counts as level 1.
    /// </summary>
    static string TextOfLevel(string text)
    {
        if (!int.TryParse(text, NumberStyles.Integer, CultureInfo.InvariantCulture, out var level) || level < 1) level = 1;
        return level > LevelsPerLife
            ? StrDictionary.GetClientDictionaryString("#{" + RebornLevelText + "}", (level - 1) / LevelsPerLife, (level - 1) % LevelsPerLife + 1)
            : StrDictionary.GetClientDictionaryString("#{" + LevelText + "}", level.ToString(CultureInfo.InvariantCulture));
    }

    static void SetText(SceneObject board, string part, string text)
    {
        if (Part<Label>(board, part).Lives(out var label)) label.Text = text;
    }

    static T? Part<T>(SceneObject board, string name) where T : Component => board.Transform.Find(name).Lives(out var part) ? part.Get<T>() : null;
    /// <summary>
    /// The slot arrays may be shorter than MAX_ROLE_COUNT, so an index outside them gives null
    /// instead of an exception.
    /// </summary>
    static T? At<T>(T?[] parts, int index) where T : EngineObject => index >= 0 && index < parts.Length ? parts[index] : null;

    /// <summary>
    /// Moves the selection and its marks but does not load the model. Callers follow it with
    /// LoadPlayer.
    /// </summary>
    public void SetCurRoleIndex(int index)
    {
        m_curRoleIndex = index;
        LoginData.UpdateLoginRoleInfo((ulong)index);
        for (var slot = 0; slot < Math.Min(MAX_ROLE_COUNT, Roles.Count); slot++)
        {
            if (At(m_HighLightSp, slot).Lives(out var highlight)) highlight.Object.Active = slot == index;
            // The highlight replaces the normal head picture, so exactly one of the two is active
            // in each filled slot.
            if (At(labelNameBoard, slot).Lives(out var board) && board.Transform.Find("RoleHead").Lives(out var head)) head.Object.Active = slot != index;
        }
    }

    /// <summary>Handles a click on a slot. The slot's number is the name of its object.</summary>
    public void OnRoleBandClick(SceneObject? item)
    {
        if (item == null || !int.TryParse(item.Name, NumberStyles.Integer, CultureInfo.InvariantCulture, out var slot)) return;
        if (slot >= 0 && slot < Roles.Count)
        {
            // Selecting the same character again would rebuild its model for nothing and block the
            // enter button meanwhile.
            if (slot == m_curRoleIndex) return;
            SetCurRoleIndex(slot);
            // Cleared before LoadPlayer, so that a load which completes at once can still set it,
            // and the player cannot enter while the old model is being replaced.
            IsLoadModelFinish = false;
            LoadPlayer();
            return;
        }
        // A number outside the list belongs to the slot for a new character.
        if (m_LoginUILogic != null) m_LoginUILogic.EnterCreateRole();
        SetInstance(null);
    }

    public void OnEnterClick()
    {
        // Ignores clicks until OnBodyLoaded has finished the model of the selected character.
        if (!IsLoadModelFinish) return;
        if (GameManager.gameManager.SoundManager.Lives(out var sounds)) sounds.PlaySoundEffect(EnterSound, 1f);
        if (m_curRoleIndex < 0)
        {
            LoginMessage.ShowLoginMessageBox(InvalidChoice, LoginMessage.EventInvalidOperation, MESSAGEBOX_TYPE.TYPE_OK, LoginMessage.DIC_ID.TITLE);
            return;
        }
        StartTask(LoginMessage.ShowConnectMessageBox());
        ClientNetMng.SendSelectChar(m_curRoleIndex);
        // The server receives only the slot number. The player data is stored locally as well,
        // which needs a valid entry in the list.
        if (m_curRoleIndex >= Roles.Count) return;
        var player = GameManager.gameManager.PlayerDataPool;
        player.currentRoleData = Roles[m_curRoleIndex];
        player.CreateRoleSlot = m_curRoleIndex;
    }

    public void OnBackClick()
    {
        // Logging out uses this window, so close it last.
        SDKCallback.Instance().LogOutFromGameInner(false, false);
        UIManager.CloseUI(UIInfo.RoleChoose);
    }

    /// <summary>Returns to the login screen after the account has been logged out.</summary>
    public void ReturnLogin()
    {
        // The login scene becomes the active one before the models are removed and the server
        // choice opens.
        if (m_LoginUILogic != null && m_LoginUILogic.LoginScene is { } scene) Scenes.SetActive(scene);
        RemoveModels();
        LoginUILogic.LoginSelectType = LoginUILogic.LoginSelect.ReLogin;
        SetInstance(null);
        OnEnterServerMain();
    }

    public void OnEnterServerMain()
    {
        if (m_LoginUILogic == null) return;
        ClientNetMng.SendLeaveGame();
        m_LoginUILogic.EnterServerChoose();
    }

    /// <summary>
    /// Casts a ray from the UI camera through the screen point. The point counts as UI only if the
    /// object hit has the tag "UI", and it does not count if the window manager or its camera is
    /// gone.
    /// </summary>
    public bool IsClickOnUI(Vector2 screenPos) =>
        UIManager.Instance.Lives(out var windows) && windows.UICamera.Lives(out var camera)
        && Physics.Ray(camera.Camera.ScreenRay(screenPos), out var hit) && hit.Object.Tag == "UI";

    public override void OnDestroyed()
    {
        IsLoadModelFinish = false;
        base.OnDestroyed();
        if (m_curRole != null) Destroy(m_curRole);
        // The message box is released along with this window's own bundle.
        ReleaseBundles(UIInfo.MessageBox, UIInfo.RoleChoose);
        RemoveModels();
    }

    /// <summary>
    /// Windows without a bundle name are skipped. RoleCreateController uses this method too.
    /// </summary>
    internal static void ReleaseBundles(params UIPathData[] windows)
    {
        foreach (var window in windows)
            if (BundleManager.GetBundleNameByUIPathData(window) is { } name) BundleManager.ReleaseOneUIBundle(name);
    }

    void RemoveModels()
    {
        foreach (var preview in Previews) RemoveChild(preview.CurrertPlayer, ModelName);
    }

    /// <summary>
    /// Uses DestroyNow because Prepare calls this just before Build adds a child with the same
    /// name. A missing parent or child is ignored.
    /// </summary>
    static void RemoveChild(SceneObject? parent, string name)
    {
        if (parent != null && parent.Transform.Find(name).Lives(out var child)) DestroyNow(child.Object);
    }
}
