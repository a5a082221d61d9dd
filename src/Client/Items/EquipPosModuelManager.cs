/*
 * Fills a panel of equipment cells and shows a model of the character with them. After Init,
 * InitItemCellGrid creates a cell for each child of equipPosRoot and stores the position filter;
 * RefreshItem then gathers the player's matching items by position, and RefreshUI puts them into
 * the cells. The model is created separately in OnStart, and SetEquip, SetRefineEffect and
 * dragging change it later. The remaining methods set texts and handle the buttons, including the
 * rename highlight, which depends on a stored flag and the player's level.
 */
using System.Globalization;
using Engine;
using GCGame.Table;
using WidgetKit;
using static GlobalDefine;

/// <summary>Shows the player's equipment around a model of the character, which can be rotated.</summary>
public class EquipPosModuelManager : ItemContainer
{
    const int Slots = 8, SpiritsPerSlot = 16, BroadProfession = 3, EffectLayer = 23, RenameFrom = 15, RenameUntil = 29;
    const float BroadScale = 0.9f, FaXiangTilt = 12f;

    static EquipPosModuelManager? m_Instance;

    public SceneObject? equipPosRoot, renameEffect, redPoint;
    public Label? playerName, playerLevel, playerCombatPower, playerVipLevel;
    public Label[] equipExtInfo = [];
    public EngineObject? prototype;
    public TextureWidget? PlayerTexture;

    readonly Dictionary<ushort, SItemUnitClient> m_CurItemList = [];
    SItemUnitClient.IsItemFunc? m_PosFilter;
    FakeModelObj? m_FakeObjRT;
    uint lingyunEffectGlobalID, faxiangEffectGlobalID;

    public static EquipPosModuelManager? Instance => m_Instance.Lives(out var panel) ? panel : null;

    public override void OnWake() => m_Instance = this;

    public override void OnStart()
    {
        SetRenameFreeState();
        InitFakeModel();
    }

    public override void OnDestroyed()
    {
        if (m_FakeObjRT != null) Destroy(m_FakeObjRT.Object);
        // A newer panel may have taken over m_Instance in OnWake, and its reference must survive
        // the end of this one.
        if (ReferenceEquals(m_Instance, this)) m_Instance = null;
    }

    public virtual void InitItemCellGrid(ItemCell.ItemCellType cellType, SItemUnitClient.IsItemFunc? posFilter)
    {
        if (posFilter is null || prototype == null || equipPosRoot == null) return;
        m_PosFilter = posFilter;
        for (var i = 0; i < equipPosRoot.Transform.ChildCount; i++)
        {
            if (!ItemCell.CreateCell(prototype, cellType, i, equipPosRoot.Transform.Child(i).Object).Lives(out var cell)) continue;
            // The first eight cells get their own empty-slot pictures, with names ending in 01 to
            // 08. Later cells keep the sprite they have.
            if (i < Slots) cell.bgSprite.SpriteName = string.Create(CultureInfo.InvariantCulture, $"Common_icon_emptyequip_0{i + 1}");
            AddItemCell(i, cell);
        }
    }

    public void RefreshItem(SItemUnitClient.IsItemFunc? typeFilter)
    {
        if (ClientCI.GetClientCI() is not { } player) return;
        m_CurItemList.Clear();
        foreach (var (pos, item) in player.ItemPosDic)
            if (m_PosFilter?.Invoke(pos) != false && typeFilter?.Invoke(item.Type) != false) m_CurItemList[pos] = item;
        RefreshUI();
    }

    public void RefreshUI()
    {
        for (var i = 0; i < numPerPage; i++)
        {
            var item = m_CurItemList.GetValueOrDefault((ushort)(globalPosStart + i));
            // RefreshItem reads ItemPosDic directly and not through GetItemByPos, so the gem
            // spirits have to be copied into the item here. They belong to the slot, not to the
            // item, and each slot has 16 values: slot 2 copies indexes 32 to 47.
            if (item != null && i < Slots && ClientCI.GetClientCI() is { } player)
                Array.Copy(player.gemSpiritPropertyIDArray, i * SpiritsPerSlot, item.gemSpiritInfo, 0, SpiritsPerSlot);
            if (CellAt(i).Lives(out var cell) && cell.SetData(item)) cell.UpdateCell();
        }
    }

    public ItemCellBase? GetItemCell(ushort globalPos) => GetItemCellDirect(globalPos);

    public void InitFakeModel()
    {
        if (ClientCI.GetClientCI() is not { } player) return;
        // The colours come from the character in the scene if there is one, otherwise from the
        // current role data, and are 0 if both are missing.
        var (hair, clothes) = ObjManager.Instance.PlayerCha.Lives(out var cha) ? (cha.GetFashionHairColorHSB(), cha.GetFashionEquipColorHSB())
            : GameManager.gameManager.PlayerDataPool.currentRoleData is { } role ? (role.nFashionHairColor, role.nFashionEquipColor) : (0, 0);
        m_FakeObjRT = FakeModelObj.CreateFakeModelRT(player.chaEquipVisual, player.GetAtb(CharAtb.ChgAtb_Profesion), 0,
            player.GetAtb(CharAtb.ChgAtb_RoleAttrID), "", hair, clothes, 0, 0f);
        if (m_FakeObjRT == null) return;
        if (m_FakeObjRT.objProfession == BroadProfession) m_FakeObjRT.SetLocalScale(Vector3.One * BroadScale);
        // This must follow the creation of the model, since PlayGlow starts nothing while
        // m_FakeObjRT is null. It comes before the texture check, so the effects do not depend on
        // PlayerTexture.
        SetRefineEffect(player.GetFlag(WlpFlag.LingYunBuffID), player.GetFlag(WlpFlag.FaXiangBuffID));
        if (PlayerTexture == null) return;
        PlayerTexture.Texture = m_FakeObjRT.FakeModelObjRT;
        ObjectListener.On(PlayerTexture.Object).Dragged = OnFakeModelDrag;
    }

    public void OnFakeModelDrag(SceneObject dragged, Vector2 delta)
    {
        if (m_FakeObjRT != null) m_FakeObjRT.OnDragPlayer(dragged, delta);
    }

    public void SetEquip(int[] visuals, uint hairColour, uint equipColour)
    {
        if (m_FakeObjRT == null) return;
        m_FakeObjRT.SetEquipVisual(visuals, null, null, null, null);
        m_FakeObjRT.SetFashionHairColor(hairColour);
        m_FakeObjRT.SetFashionEquipColor(equipColour);
    }

    /// <summary>Shows the effects that refined equipment adds at the character's feet. If a buff ID is below 1, its effect is hidden.</summary>
    public void SetRefineEffect(int lingYunBuff, int faXiangBuff)
    {
        PlayGlow(ref lingyunEffectGlobalID, lingYunBuff, 0f);
        PlayGlow(ref faxiangEffectGlobalID, faXiangBuff, FaXiangTilt);
    }

    /// <summary>
    /// Stops the effect whose ID is in playing before anything else, so a changed buff does not
    /// leave two effects running and a buff below 1 leaves none. The buff row leads to an effect
    /// row, whose FootEffect is played at the model's feet; if either row is missing, nothing new
    /// starts. The new ID goes back through the ref parameter, so that the next call can stop it.
    /// </summary>
    void PlayGlow(ref uint playing, int buff, float tilt)
    {
        if (!GameManager.gameManager.EffectManager.Lives(out var effects)) return;
        effects.StopEffect(playing);
        playing = 0;
        if (m_FakeObjRT == null || buff < 1 || TableManager.GetBuffTableByID(buff, 0) is not { } row || TableManager.GetBuffEffectByID(row.EffectID, 0) is not { } looks) return;
        var feet = GlobalFunction.FindChildByName(m_FakeObjRT.Transform, "SkillEffectPos2", true);
        effects.PlayEffect(looks.FootEffect, feet != null ? feet.Object : null, Vector3.Zero, Quaternion.FromEuler(tilt, 0f, 0f), -1f, out playing, EffectLayer, true);
    }

    public void SetPlayerName(string text) => playerName.SetText(text);
    public void SetPlayerLevel(string text) => playerLevel.SetText(text);
    public void SetPlayerVipLevel(string text) => playerVipLevel.SetText(text);
    public void SetPlayerCombatPower(string text) => playerCombatPower.SetText(text);

    public void SetPlayerTexShow(bool isShown)
    {
        PlayerTexture.SetShown(isShown);
    }

    /// <summary>Highlights the rename button for players of certain levels, who can change their name once for free.</summary>
    public void SetRenameFreeState()
    {
        // Levels 15 and 29 both count. Without a player the level is null and the test fails. This
        // method only turns the highlight on; HideRenameEffect turns it off.
        if (renameEffect != null && PlayerPreferenceData.Rename && ClientCI.GetClientCI()?.GetAtb(CharAtb.ChgAtb_Level) is >= RenameFrom and <= RenameUntil)
            renameEffect.Active = true;
    }

    public void CloseRenameRedPoint() => HideRenameEffect();

    public void HideRenameEffect()
    {
        renameEffect.SetShown(false);
    }

    public void SetLingYunButtonRedPoint(bool isShown)
    {
        redPoint.SetShown(isShown);
    }

    public void OnEquipActiveTraitClick(SceneObject go) => PermenantBuffHandler.ShowActiveTraits();

    public void OnReNameButtonClick(SceneObject go)
    {
        UIManager.ShowUI(UIInfo.ReName);
        ItemTipsManager.PushCurrentUI(false);
        UIManager.moduleStack.PushModule(UIInfo.ReName, "", true, true);
        // The flag is cleared when the rename window opens, whether or not the name is then
        // changed. Later clicks still open the window but stop here, and SetRenameFreeState no
        // longer lights the button.
        if (!PlayerPreferenceData.Rename) return;
        PlayerPreferenceData.Rename = false;
        Scripts.CallModule("PlayerFrameLogic", "CloseFreeRenameRedPoint");
        Scripts.CallModule("UIRoleManager", "CloseFreeRenameRedPoint");
        HideRenameEffect();
    }
}
