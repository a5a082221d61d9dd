using GCGame.Table;
using static GlobalDefine;

// Offers of new items that can be used immediately, and the cooldowns of used ones.
public partial class ClientCI
{
    readonly List<ushort> m_NeedFastUseItemList = [];
    readonly List<int> coolingTypes = [];

    /// <summary>The remaining cooldown of each item type, in seconds.</summary>
    public readonly Dictionary<int, float> m_ItemCDList = [];

    /// <summary>The items waiting to be offered, oldest first.</summary>
    public List<ushort> NeedFastUseItemList => m_NeedFastUseItemList;
    public void ClearNeedFastUseItem() => m_NeedFastUseItemList.Clear();

    /// <summary>Queues an item if the player can use it. A piece of equipment replaces weaker ones of the same type in the queue.</summary>
    public void AddNeedFastUseItem(ushort id)
    {
        if (iPlayerScnID == -1 || GetItemByID(id) is not { } item || TableManager.GetItemBaseByID((int)item.ModelID, 0) is not { IsFastUse: > 0 } row) return;
        if (GetAtb(CharAtb.ChgAtb_Level) < item.NeedLevel) return;
        if (SItemUnitClient.IsItemCanUse(item.Type)) m_NeedFastUseItemList.Add(id);
        else if (SItemUnitClient.IsItemEquip(item.Type) && GCGame.Utils.CanBeUsedForProfession(row.RoleLimit, GetAtb(CharAtb.ChgAtb_Profesion))) QueueEquipment(item);
    }

    void QueueEquipment(SItemUnitClient item)
    {
        var power = SItemUnitClient.CalcCombatPowerIgnoreExtData(item);
        var known = false;
        for (var i = 0; i < m_NeedFastUseItemList.Count; i++)
        {
            if (GetItemByID(m_NeedFastUseItemList[i]) is not { } queued || queued.Type != item.Type) continue;
            known = true;
            if (SItemUnitClient.CalcCombatPowerIgnoreExtData(queued) < power) m_NeedFastUseItemList[i] = item.ID;
        }
        if (!known) m_NeedFastUseItemList.Add(item.ID);
    }

    void UpdateFastUse(float delta)
    {
        if (m_NeedFastUseItemList.Count == 0 || FastUseItemManager.Instance != null) return;
        if (IsWorthOffering(m_NeedFastUseItemList[0])) FastUseItemManager.ShowUI(true);
        else m_NeedFastUseItemList.RemoveAt(0);
    }

    /// <summary>Whether the player still has the item. Equipment must also be stronger than what the player has equipped.</summary>
    internal bool IsWorthOffering(ushort id)
    {
        if (GetItemByID(id) is not { } item) return false;
        if (!SItemUnitClient.IsItemEquip(item.Type) || GetItemByPos(SItemUnitClient.GetFitEquipPos(item.ModelID)) is not { } worn) return true;
        return worn != item && SItemUnitClient.CalcCombatPowerIgnoreExtData(worn) < SItemUnitClient.CalcCombatPowerIgnoreExtData(item);
    }

    public void SetItemCD(int type, float seconds) => m_ItemCDList[type] = seconds;
    public float GetItemCD(int type) => m_ItemCDList.GetValueOrDefault(type);

    public void UpdateItemCDLogic(float delta)
    {
        if (m_ItemCDList.Count == 0) return;
        coolingTypes.Clear();
        coolingTypes.AddRange(m_ItemCDList.Keys);
        foreach (var type in coolingTypes)
        {
            if (m_ItemCDList[type] is not (> 0f and var left)) continue;
            if (left - delta < 0f) m_ItemCDList.Remove(type);
            else m_ItemCDList[type] = left - delta;
        }
    }
}
