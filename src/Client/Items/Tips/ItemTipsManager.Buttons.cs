/*
 * Decides which buttons a tooltip offers and what each does when tapped. AddTipsButton tests the
 * item against the player and requests a template for each button on offer; when one has loaded,
 * FillButton gives it a caption and a handler. The handlers read m_ItemData at the moment of the
 * tap and either call the item actions, or close the tooltip and raise a script event that opens
 * another window. Before most forge jumps IsFunctionOpen must agree, and GoTo records the window
 * to come back to.
 */
using Engine;
using GCGame;
using GCGame.Table;
using static GlobalDefine;

// The buttons in a tooltip, for what the player can do with the item.
public partial class ItemTipsManager
{
    /// <summary>
    /// The type travels in LoadUIInfo from the request to FillButton, so a new member needs an
    /// entry in ButtonsFor or ForWareHouse and a case in FillButton.
    /// </summary>
    public enum TipsButtonType
    {
        Use = 0, Equip = 1, FillIn = 2, Reinforce = 3, Refine = 4, Consignment = 5, Sell = 6, PuIntoWareHouse = 8, GetOutWareHouse = 9, Combine = 10, Jump = 11,
        Copy = 12, MountEquip = 13, MountEquipEvo = 14, ChangeMountEquip = 15, MountEquipSuit = 16, MountEquipReRandom = 17,
    }

    const int CopyGuide = 1;

    /// <summary>
    /// Set when a copy button has been filled and null before that. GetGuideObj hands it to the
    /// beginner's guide.
    /// </summary>
    SceneObject? m_CopyBtn;

    /// <summary>
    /// Needs m_ItemData to be set already. The order of the arrays matters, because each Request
    /// gets a higher index than the one before and the button grid receives that index.
    /// </summary>
    public void AddTipsButton(int playerLevel, int playerProfession, bool bWareHouseOpen)
    {
        if (m_ItemData is not { } item || TableManager.GetItemBaseByID((int)item.ModelID, 0) is not { } row) return;
        // With the warehouse open, its two buttons replace the normal ones entirely.
        foreach (var (button, isOffered) in bWareHouseOpen ? ForWareHouse(item) : ButtonsFor(item, row, playerLevel, playerProfession))
            if (isOffered) Request(ItemTipsChildItemType.TipsButton, button: button);
    }

    /// <summary>
    /// The item's position picks the button: one in the bag can be put in, and one in the warehouse
    /// can be taken out.
    /// </summary>
    static (TipsButtonType Button, bool IsOffered)[] ForWareHouse(SItemUnitClient item) =>
        [(TipsButtonType.PuIntoWareHouse, SItemUnitClient.IsItemInBag(item.Pos)), (TipsButtonType.GetOutWareHouse, SItemUnitClient.IsItemInWareHouse(item.Pos))];

    /// <summary>
    /// Each entry pairs a button with its condition, and the entries do not depend on each other. A
    /// gem, for example, gets both FillIn and Combine.
    /// </summary>
    static (TipsButtonType Button, bool IsOffered)[] ButtonsFor(SItemUnitClient item, Tab_ItemBase row, int level, int profession)
    {
        // A level equal to NeedLevel is enough. This limits Use and Equip; the other buttons
        // ignore the player's level.
        bool isOldEnough = level >= item.NeedLevel, isWorn = SItemUnitClient.IsItemInEquip(item.Pos), isGem = SItemUnitClient.IsItemGem(item.Type);
        // isOnMount implies isMounts, so mount equipment shows either ChangeMountEquip or
        // MountEquip and not both.
        bool isMounts = SItemUnitClient.IsItemMountEquip(item.Type), isOnMount = isMounts && SItemUnitClient.IsMountItemEquiped(item.Pos);
        return
        [
            (TipsButtonType.Use, isOldEnough && SItemUnitClient.IsItemCanUse(item.Type)),
            (TipsButtonType.Jump, SItemUnitClient.IsNeedUseJump(item.Type)),
            (TipsButtonType.Equip, isOldEnough && !isWorn && SItemUnitClient.IsItemEquip(item.Type) && Utils.CanBeUsedForProfession(row.RoleLimit, profession)),
            (TipsButtonType.FillIn, isGem),
            (TipsButtonType.Reinforce, isWorn && SItemUnitClient.IsItemCanReinforce(item.ModelID)),
            (TipsButtonType.Refine, isWorn && SItemUnitClient.IsTtemCanRefine(item.ModelID)),
            (TipsButtonType.ChangeMountEquip, isOnMount),
            (TipsButtonType.MountEquip, isMounts && !isOnMount),
            (TipsButtonType.MountEquipEvo, isMounts && SItemUnitClient.IsItemMountCanEvo((int)item.ModelID)),
            (TipsButtonType.MountEquipReRandom, isOnMount),
            (TipsButtonType.MountEquipSuit, isOnMount && item.SuitID != 0),
            (TipsButtonType.Consignment, SItemUnitClient.IsItemCanConsignment(item)),
            (TipsButtonType.Sell, !isWorn && SItemUnitClient.IsItemCanSell(item.ModelID)),
            (TipsButtonType.Combine, isGem || SItemUnitClient.IsIntensifyMaterials(item.Type)),
            (TipsButtonType.Copy, SItemUnitClient.IsItemCanCopy(item)),
        ];
    }

    void FillButton(SceneObject button, LoadUIInfo info)
    {
        // The grid gets the load index because templates may finish loading in a different order
        // from the requests.
        m_ToolTipsManager.AddChildObjToBtnGrid(button, info.LoadIndex);
        (int Caption, Action<SceneObject> Tap)? does = info.btnType switch
        {
            TipsButtonType.Use => (5284, OnTipsUseBtnClick),
            TipsButtonType.Equip => (5285, OnTipsEquipBtnClick),
            TipsButtonType.FillIn => (5286, OnTipsFillInBtnClick),
            TipsButtonType.Reinforce => (5287, OnTipReinforceBtnClick),
            TipsButtonType.Refine => (5288, OnTipsRefineBtnClick),
            TipsButtonType.Consignment => (5289, OnTipsConsignmentBtnClick),
            TipsButtonType.Sell => (5290, OnTipsSellBtnClick),
            TipsButtonType.PuIntoWareHouse => (7195, OnMoveItemToWareHouseClick),
            TipsButtonType.GetOutWareHouse => (7196, OnMoveItemToBagClick),
            TipsButtonType.Combine => (7660, OnTipsCombineBtnClick),
            TipsButtonType.Jump => (5284, OnTipsJumpBtnClick),
            TipsButtonType.Copy => (8043, OnCopyBtnClick),
            TipsButtonType.MountEquip => (5285, OnMountEquipBtnClick),
            TipsButtonType.MountEquipEvo => (5402, OnMountEquipEvoBtnClick),
            TipsButtonType.ChangeMountEquip => (1005, OnChangeMountEquipBtnClick),
            TipsButtonType.MountEquipSuit => (14619, OnMountEquipSuitBtnClick),
            TipsButtonType.MountEquipReRandom => (14620, OnMountEquipReRandomBtnClick),
            _ => null,
        };
        // A type without a case still gets a caption and a handler that does nothing, so tapping
        // it has no effect.
        SetUpButton(button, does is { } known ? Utils.GetDicByID(known.Caption) : Captions.Of("未知"), does?.Tap ?? (static _ => { }));
        if (info.btnType != TipsButtonType.Copy) return;
        // The field is set before the guide is told, so GetGuideObj can already return the button
        // if the guide asks for it during registration.
        m_CopyBtn = button;
        NewBieGuideManager.Instance.RegisterFunctionType(NewBieGuideManager.EquipCopyBtn, this);
    }

    /// <summary>
    /// Any index other than CopyGuide yields null, as does asking before a copy button exists.
    /// </summary>
    public SceneObject? GetGuideObj(int nIndex) => nIndex == CopyGuide ? m_CopyBtn : null;
    public void SkipPlayerGuide(object? guide) { }

    public void OnTipsUseBtnClick(SceneObject go) => HandleTipsUseItemPrepare(m_ItemData);
    public void OnTipsEquipBtnClick(SceneObject go) => HandleTipsEquip(m_ItemData);
    public void OnMoveItemToWareHouseClick(SceneObject go) => HandleTipsMoveItemToWareHouse(m_ItemData);
    public void OnMoveItemToBagClick(SceneObject go) => HandleTipsMoveItemToBag(m_ItemData);
    public void OnTipsJumpBtnClick(SceneObject go) => HandleTipsUseItemJump(m_ItemData);
    public void OnMountEquipBtnClick(SceneObject go) => CloseAndNotify("ItemTipsButtonLogic", "MountEquipJump");
    public void OnMountEquipEvoBtnClick(SceneObject go) => CloseAndNotify("ItemTipsButtonLogic", "MountEquipEvoJump");
    public void OnChangeMountEquipBtnClick(SceneObject go) => CloseAndNotify("ItemTipsButtonLogic", "ChangeMountEquipJump");
    public void OnMountEquipSuitBtnClick(SceneObject go) => CloseAndNotify("ItemTipsButtonLogic", "MountEquipSuitJump");
    public void OnMountEquipReRandomBtnClick(SceneObject go) => CloseAndNotify("ItemTipsButtonLogic", "MountEquipReRandomJump");
    public void OnCopyBtnClick(SceneObject go) => CloseAndNotify("FashionMake", "ShowFashionMake");

    /// <summary>
    /// The ID is read before CloseUI, so the event does not depend on what closing does to
    /// m_ItemData. An ID of 0 stands for "no item" and raises no event.
    /// </summary>
    void CloseAndNotify(string module, string function)
    {
        var id = (int)(m_ItemData?.ID ?? 0);
        CloseUI();
        if (id != 0) Scripts.RaiseUIEvent(module, function, id);
    }

    public void OnItemAchiveApproachBtnClick(SceneObject go)
    {
        // The tooltip stays open here, and its Transform is passed along with the model ID.
        if (m_ItemData is { } item) Scripts.RaiseUIEvent("ItemAchiveApproachManager", "OnAchiveApproachBtnClick", item.ModelID, Transform);
    }

    // Buttons that open the forge.

    const int ForgeFunction = 5, ForgeClosed = 5551;

    /// <summary>
    /// Has a side effect: when the forge is closed to the player it shows a notice. Call it in
    /// answer to a tap, not to decide which buttons to show.
    /// </summary>
    static bool IsFunctionOpen()
    {
        if (PlayerPreferenceData.IsFunctionOpen(ForgeFunction)) return true;
        CentreNoticeLogic.AddNotice(ForgeClosed);
        return false;
    }

    public void OnTipsFillInBtnClick(SceneObject go)
    {
        // No item is passed, so this jump opens the gem page whatever the tooltip holds.
        if (IsFunctionOpen()) GoTo("FillInJump", (int)ForgeActiveFuncType.Gem);
    }

    public void OnTipReinforceBtnClick(SceneObject go) => GoToForge("ReinforceJump", ForgeActiveFuncType.Reinforce);
    public void OnTipsRefineBtnClick(SceneObject go) => GoToForge("RefineJump", ForgeActiveFuncType.Refine);

    void GoToForge(string function, ForgeActiveFuncType page)
    {
        // The forge test comes first, so the notice appears even when the item is no longer worn.
        // The position is checked again because the item may have been taken off since the button
        // was made.
        if (IsFunctionOpen() && m_ItemData is { } item && SItemUnitClient.IsItemInEquip(item.Pos)) GoTo(function, (int)page, item.Pos);
    }

    public void OnTipsCombineBtnClick(SceneObject go)
    {
        // Combining passes the model ID rather than a position, and does not ask IsFunctionOpen.
        if (m_ItemData is { } item) GoTo("CombineJump", (int)item.ModelID);
    }

    /// <summary>Opens another window. When it is closed, the player returns to the bag or the character window.</summary>
    static void GoTo(string function, params object?[] args)
    {
        // The current window is pushed before the event is raised, while the bag or character
        // window can still be found open.
        CloseUI();
        PushCurrentUI(false);
        Scripts.RaiseUIEvent("ItemTipsButtonLogic", function, args);
    }

    public static void PushCurrentUI(bool needBottom)
    {
        if (!UIManager.Instance.Lives(out var windows)) return;
        // The bag is tested first, so if both windows are open the bag is the one pushed. If
        // neither is open, nothing is pushed.
        if (windows.IsUIShow(UIInfo.BackPackMenu)) UIManager.moduleStack.PushModule(UIInfo.BackPackMenu, "BackPackManager.ShowUIForStack", false, true);
        else if (windows.IsUIShow(UIInfo.RoleUI)) UIManager.moduleStack.PushModule(UIInfo.RoleUI, "", false, true);
    }
}
