/*
 * Applies item messages from the server to the player's data and tells the player about them. The
 * change handler removes, creates or updates an item, copies the fields that the packet contains,
 * queues offers for quick use and then notifies the scripts. Sounds for refining and gems need the
 * forge menu to exist. The other handlers show notices for strengthening and inheritance, store
 * cooldowns and show the button for potions.
 */
using Engine;
using Rules;
using static GlobalDefine;

namespace SPacket.SocketInstance;

/// <summary>Applies the server's changes to an item. The player's items never change in any other way.</summary>
public sealed partial class GC_ITEM_CHANGEDHandler
{
    const int RefineLevelSound = 270, RefineExpSound = 271, GemSound = 273;

    partial void Handle(GC_Item_Changed packet, ref PACKET_EXE result)
    {
        if (ClientCI.GetClientCI() is not { } player) return;
        var change = (ItemChangedDesc)packet.NChangeDesc;
        var id = (ushort)packet.WID;
        // Delete is tested first, so it wins if Add is set as well. A change without Add to an ID
        // that the player does not hold is ignored.
        if (change.HasFlag(ItemChangedDesc.Delete)) Remove(player, id, packet.NChangeDesc);
        else if (change.HasFlag(ItemChangedDesc.Add)) Apply(player, new SItemUnitClient { ID = id }, packet, isNew: true);
        else if (player.GetItemByID(id) is { } item) Apply(player, item, packet, isNew: false);
    }

    static void Remove(ClientCI player, ushort id, uint change)
    {
        // The reference is taken before the removal because the scripts still receive the item
        // afterwards.
        if (player.GetItemByID(id) is not { } item) return;
        player.RemoveItem(id);
        NotifyScripts(item, item.Pos, change);
        if (FastUseItemManager.Instance.Lives(out var offers)) offers.RefreshUIOnItemChange();
    }

    static void Apply(ClientCI player, SItemUnitClient item, GC_Item_Changed packet, bool isNew)
    {
        // Nothing is queued for quick use if the change carries the reload flag.
        var offers = !((ItemChangedDesc)packet.NChangeDesc).HasFlag(ItemChangedDesc.BackFromBW_Reload);
        if (packet.HasUNewStatus) item.ItemStatus = (ushort)packet.UNewStatus;
        if (packet.HasBNewBindType) item.BindType = (byte)packet.BNewBindType;
        // A new item is not offered here, since its units are queued below, after it has been
        // added to the player's items.
        if (packet.HasBNewNum) Count(player, item, (ushort)packet.BNewNum, offers && !isNew);
        Grow(item, packet);
        Mark(item, packet);

        // Read before the move, since the scripts get the old position as well as the item with
        // its new one.
        var oldPos = item.Pos;
        if (isNew)
        {
            player.AddItem(item);
            // A new item that comes without a position goes to 0.
            player.ChangeItemPos(item, (ushort)(packet.HasWNewPos ? packet.WNewPos : 0));
            if (offers) Offer(player, item, packet.HasBNewNum ? (byte)packet.BNewNum : 0);
        }
        else if (packet.HasWNewPos)
        {
            player.ChangeItemPos(item, (ushort)packet.WNewPos);
            RefreshOffer(item);
        }
        if (SItemUnitClient.IsItemInGemItem(item.Pos) && SItemUnitClient.IsItemGem(item.Type)) PlayInForge(GemSound);
        NotifyScripts(item, oldPos, packet.NChangeDesc);
    }

    static void Count(ClientCI player, SItemUnitClient item, ushort count, bool offers)
    {
        // The difference needs the old number, so this comes before the assignment. From 3 to 5
        // queues 2 offers; from 5 to 3 gives -2 and queues none.
        if (offers) Offer(player, item, count - item.Num);
        item.Num = count;
        RefreshOffer(item);
    }

    /// <summary>Queues one offer for each unit, because potions are offered one by one.</summary>
    static void Offer(ClientCI player, SItemUnitClient item, int units)
    {
        for (var i = 0; i < units; i++) player.AddNeedFastUseItem(item.ID);
    }

    static void RefreshOffer(SItemUnitClient item)
    {
        if (FastUseItemManager.Instance.Lives(out var window) && FastUseItemManager.lastItemID == item.ID) window.RefreshUIOnItemChange();
    }

    static void Grow(SItemUnitClient item, GC_Item_Changed packet)
    {
        if (packet.HasBNewFlagNum) item.FlagNum = (byte)packet.BNewFlagNum;
        if (packet.HasBNewTraitNum) item.TraitNum = (byte)packet.BNewTraitNum;
        if (packet.HasWNewType) item.Type = (ushort)packet.WNewType;
        if (packet.HasWNewNeedLevel) item.NeedLevel = (ushort)packet.WNewNeedLevel;
        if (packet.HasUNewRefineExp)
        {
            item.RefineExp = packet.UNewRefineExp;
            // If the level comes in the same packet, its sound below replaces this one, so the two
            // do not play together.
            if (!packet.HasWNewRefineLevel) PlayInForge(RefineExpSound);
        }
        if (packet.HasWNewRefineLevel)
        {
            item.RefineLevel = (ushort)packet.WNewRefineLevel;
            PlayInForge(RefineLevelSound);
        }
        if (packet.HasWNewReinforceLevel) item.ReinforceLevel = (ushort)packet.WNewReinforceLevel;
        if (packet.HasWNewAdvancedLevel) item.AdvancedLevel = (byte)packet.WNewAdvancedLevel;
        if (packet.HasUNewModelID) item.ModelID = packet.UNewModelID;
    }

    static void Mark(SItemUnitClient item, GC_Item_Changed packet)
    {
        // The smaller of the two counts keeps the index within both the packet and the item's
        // limit. Entries beyond the number sent keep their values: two sent flags change indexes 0
        // and 1.
        for (var i = 0; i < Math.Min(packet.bNewFlagsCount, ItemMaxFlagNum); i++) item.SetFlag(i, (byte)packet.GetBNewFlags(i));
        for (var i = 0; i < Math.Min(packet.aNewTraitCount, ItemMaxTraitNum); i++)
        {
            var (trait, sent) = (item.GetTrait(i)!, packet.GetANewTrait(i));
            (trait.AtbType, trait.Type, trait.TraitDesc) = ((ushort)sent.WAtbType, (byte)sent.BType, (byte)sent.BTraitDesc);
            (trait.Data, trait.ExtData, trait.ExtData1) = (sent.WData, sent.WExtData, sent.WExtData1);
        }
        if (packet.HasUCombatStrength) item.CombatPower = packet.UCombatStrength;
        if (packet.HasULongHun) item.LongHun = (ushort)packet.ULongHun;
        if (packet.HasUSuitID) item.SuitID = (ushort)packet.USuitID;
    }

    /// <summary>
    /// Stays silent unless the forge menu's object exists, so the same changes make no sound
    /// elsewhere.
    /// </summary>
    static void PlayInForge(int sound)
    {
        var game = GameManager.gameManager;
        if (game == null || !UIManager.Instance.Lives(out var windows) || windows.GetUIGameObject(UIInfo.ForgeMenu) == null) return;
        if (game.SoundManager.Lives(out var sounds)) sounds.PlaySoundEffect(sound, 1f);
    }

    /// <summary>
    /// Called after the item has been changed; the change is passed on as the raw bits of the
    /// packet.
    /// </summary>
    static void NotifyScripts(SItemUnitClient item, ushort oldPos, uint change) => Scripts.CallModule("ItemEventLogicManager", "OnItemChanged", item, oldPos, change);
}

/// <summary>Shows the result of an item request. The server sends changes to items separately, as <see cref="GC_Item_Changed"/>.</summary>
public sealed partial class GC_ITEM_OPERATE_RSTHandler
{
    const int Strengthened = 5542, StrengthenFailed = 5541, Inherited = 5555;

    partial void Handle(GC_Item_Operate_Rst packet, ref PACKET_EXE result)
    {
        if (ClientCI.GetClientCI() == null) return;
        if (packet.NOptType == (uint)ItemOperateType.Reinforce) DealReinforceRst(packet);
        else if (packet.NOptType == (uint)ItemOperateType.Inheritance) DealInheritanceRst(packet);
    }

    static void DealReinforceRst(GC_Item_Operate_Rst packet)
    {
        // A failure with a nonzero NData2 shows nothing; a missing or zero value gives the failure
        // notice.
        if (packet.NData1 == (uint)ItemOperateRstType.ItemOperateRst_Succ) CentreNoticeLogic.AddNotice(Strengthened);
        else if (!packet.HasNData2 || packet.NData2 == 0) CentreNoticeLogic.AddNotice(StrengthenFailed);
    }

    static void DealInheritanceRst(GC_Item_Operate_Rst packet)
    {
        // A failed inheritance shows no notice.
        if (packet.NData1 == (uint)ItemOperateRstType.ItemOperateRst_Succ) CentreNoticeLogic.AddNotice(Inherited);
    }
}

/// <summary>Sets the cooldowns of item types.</summary>
public sealed partial class GC_UPDATEITEMCDHandler
{
    partial void Handle(GC_UpdateItemCD packet, ref PACKET_EXE result)
    {
        if (ClientCI.GetClientCI() is not { } player) return;
        // Each entry sets one type; types missing from the list are not touched.
        foreach (var cooldown in packet.listList) player.SetItemCD((int)cooldown.Cd_type, cooldown.Cd_time);
    }
}

/// <summary>Shows a button when the player has run out of potions.</summary>
public sealed partial class GC_NOTIFYLACKITEMHandler
{
    const int DrinkButton = 3;

    partial void Handle(GC_NotifyLackItem packet, ref PACKET_EXE result)
    {
        // Health and mana potions lead to the same button; other models are ignored.
        if (packet.NItemModelID is Potions.Health or Potions.Mana) Scripts.CallModule("FunctionRootLogic", "ShowDynamicButtonForLua", DrinkButton, true);
    }
}
