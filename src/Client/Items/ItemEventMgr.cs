/*
 * Finds the item event that suits the player's situation and shows or hides the window for it. The
 * constructor turns the table rows into a list of conditions. Update tests them in order with
 * Check, stores the first match in itemEventID and opens the window; without a match it closes an
 * open window and resets the ID. The window reads itemEventID, calls Check again on a click and
 * then SendItemEvent.
 */
using Engine;
using GCGame.Table;
using static GlobalDefine;

/// <summary>A player flag and the value it must have.</summary>
public class ItemEventFlagData
{
    public int flag;
    public int flagValue = -1;
}

/// <summary>The conditions for offering an item event. Numbers below 1 mean that there is no such condition.</summary>
public class ItemEventCondition
{
    public string? itemName, useDesc;
    public List<int> needMissionList = [];
    public int needTongLoopRandomID;
    public int needScn = -1, needPosX = -1, needPosZ = -1, needDis = -1;
    public int needTarRolrAttrID = -1;
    public int needItemID = -1, needItemNum = -1;
    public List<ItemEventFlagData> flagValues = [];
    public int tarActivity = -1;
}

/// <summary>
/// Offers to use an item when the player is in the right situation. The ID of an event is its position in the table, starting at 1. The first event
/// whose conditions are met is offered.
/// </summary>
public class ItemEventMgr
{
    const int UnderWay = 1, NothingFits = -1;

    public List<ItemEventCondition> ConditionList { get; } = [];
    public int itemEventID;
    public int MissionID { get; private set; }

    public ItemEventMgr() => InitData();

    public void InitData()
    {
        foreach (var rows in TableManager.GetItemEvent().Values)
            if (rows.Count > 0) ConditionList.Add(ConditionOf(rows[0]));
    }

    static ItemEventCondition ConditionOf(Tab_ItemEvent row)
    {
        var condition = new ItemEventCondition
        {
            itemName = row.ItemName, useDesc = row.UseDesc, needMissionList = [.. row.NeedMission], needTongLoopRandomID = row.NeedTongLoopRandomID,
            needScn = row.NeedScn, needTarRolrAttrID = row.NeedTarAttr, tarActivity = row.TarActivity,
        };
        // Without exactly three numbers the fields stay at -1 and the position does not matter.
        // 120, 80, 5 means within 5 units of x 120 and z 80.
        if (row.NeedPos is [var x, var z, var distance]) (condition.needPosX, condition.needPosZ, condition.needDis) = (x, z, distance);
        if (row.NeedItem is [var item, var count]) (condition.needItemID, condition.needItemNum) = (item, count);
        // The flags come as pairs: 7, 1, 9, 0 asks for flag 7 to be 1 and flag 9 to be 0. A number
        // left over at the end is dropped.
        for (var i = 0; i + 1 < row.FlagValue.Length; i += 2)
            condition.flagValues.Add(new ItemEventFlagData { flag = row.FlagValue[i], flagValue = row.FlagValue[i + 1] });
        return condition;
    }

    public void Update()
    {
        for (var i = 1; i <= ConditionList.Count; i++)
        {
            if (!Check(i)) continue;
            // Set before the window is shown, because the window reads it when it is enabled.
            itemEventID = i;
            if (UIManager.Instance.Lives(out var manager) && !manager.IsUIShow(UIInfo.ItemEventUI)) UIManager.ShowUI(UIInfo.ItemEventUI);
            return;
        }
        if (!UIManager.Instance.Lives(out var windows) || !windows.IsUIShow(UIInfo.ItemEventUI)) return;
        UIManager.CloseUI(UIInfo.ItemEventUI);
        itemEventID = NothingFits;
    }

    /// <summary>
    /// Whether the conditions of an event are met. At least one of them must be a mission, a flag or an activity. A position alone is not enough.
    /// </summary>
    public bool Check(int eventID)
    {
        if (ClientCI.GetClientCI() is not { } player || !ObjManager.Instance.PlayerCha.Lives(out var cha)) return false;
        if (eventID < 1 || eventID > ConditionList.Count) return false;
        var condition = ConditionList[eventID - 1];
        if (!IsAtPlace(condition, cha) || !HasItems(condition, player)) return false;
        var met = false;
        if (condition.needMissionList.Count > 0)
        {
            // Find returns 0 if no listed mission is under way, and the test for a positive number
            // rejects that. One mission of the list is enough.
            if (condition.needMissionList.Find(static mission => AskMissions("GetMissionState", mission) == UnderWay) is not (> 0 and var found)) return false;
            (MissionID, met) = (found, true);
        }
        if (condition.needTongLoopRandomID > 0)
        {
            // MissionID is set by the mission test above when the event lists missions, so that
            // test has to come first.
            if (AskMissions("GetLoopRandomID", MissionID) != condition.needTongLoopRandomID) return false;
            met = true;
        }
        foreach (var flag in condition.flagValues)
        {
            if (player.GetFlag(flag.flag) != flag.flagValue) return false;
            met = true;
        }
        // The conditions before this have all passed. An activity then decides alone; without one,
        // a mission, loop or flag condition must have been present.
        return condition.tarActivity >= 1 ? GlobalFunction.IsActivityBegin(condition.tarActivity) : met;
    }

    static bool IsAtPlace(ItemEventCondition condition, ClientCha cha)
    {
        if (condition.needTarRolrAttrID > 0 && !(cha.GetTargetCha().Lives(out var target) && target.objAttrID == condition.needTarRolrAttrID)) return false;
        if (condition.needScn > 0 && GameManager.gameManager.RunningScene != condition.needScn) return false;
        if (condition is not { needPosX: > 0, needPosZ: > 0, needDis: > 0 }) return true;
        var here = cha.transCached.Position;
        // Height is ignored. For a point at 120, 80 and a distance of 5, a player at 123, 84 is
        // exactly 5 away and still qualifies.
        return Vector3.Distance(new Vector3(here.x, 0f, here.z), new Vector3(condition.needPosX, 0f, condition.needPosZ)) <= condition.needDis;
    }

    static bool HasItems(ItemEventCondition condition, ClientCI player) =>
        condition is not { needItemID: > 0, needItemNum: > 0 } || player.GetItemNum(condition.needItemID) >= condition.needItemNum;

    /// <summary>
    /// Converts the first result of the script function to an int. Null stands for an answer that
    /// cannot be used and equals no required value, so the condition fails. Strings are excluded
    /// because Convert.ToInt32 throws on text that is no integer.
    /// </summary>
    static int? AskMissions(string function, int mission) =>
        Scripts.CallModule("MissionManager", function, mission) is [IConvertible answer, ..] && answer is not string ? Convert.ToInt32(answer) : null;

    public void SendItemEvent()
    {
        var request = CG_ItemEvent.Take();
        request.ItemEventID = itemEventID;
        request.SendPacket();
    }
}
