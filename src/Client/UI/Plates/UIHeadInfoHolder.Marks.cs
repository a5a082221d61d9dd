/*
 * Chooses the image above the head from the role table, the mission script, the farming status or
 * the challenge state. They share one mask on the plate, so the latest call wins. Calls made
 * before the plate exists are stored and replayed.
 */
using Engine;
using GCGame.Table;
using static HeadInfoHolderData;

// The mark above the head, for missions, farming and challenges.
public partial class UIHeadInfoHolder
{
    public void RefreshOverHeadMark()
    {
        if (headInfoLogic == null)
        {
            Record(CommandType.RefreshOverHeadMark);
            return;
        }
        // If the table has no mark, the plate is left as it is, not cleared.
        if (Cha.Lives(out var cha) && TableManager.GetRoleAttrByID(cha.objAttrID, 0) is { OverHeadMark: { Length: > 0 } mark }) ShowMark(mark, false);
    }

    public void RefreshMissionNPCMissionSprite(int[] allMission)
    {
        const int done = 100, offered = 201;
        if (headInfoLogic == null)
        {
            // The array is copied, because clearing the record clears its array too.
            Record(CommandType.RefreshMissionNPCMissionSprite).allMission = [.. allMission];
            return;
        }
        if (!Cha.Lives(out var cha) || !LuaManager.GetInstance().Lives(out var lua)) return;
        // If the script returns nothing usable, the current mark stays.
        if (lua.CallFunction("UIHeadInfoHolder.GetNpcMissionNeedShowState", [allMission, cha.objAttrID]) is not [IConvertible state, ..]) return;
        var mark = state.ToInt32(null) switch { done => "mission_tag_d", offered => "mission_tag_n", _ => "" };
        ShowMark(mark, false);
        // A state such as 0 has just hidden the old mark, so the table's mark can take its place.
        if (mark.Length == 0) RefreshOverHeadMark();
    }

    public void RefreshFarmOverHeadMark(int status, bool isShow)
    {
        if (headInfoLogic == null)
        {
            Record(CommandType.RefreshFarmOverHeadMark).FarmOverHeadMarkState = status;
            return;
        }
        if (Cha == null) return;
        // An unknown status still shows the mask, with an empty image, because evenEmpty is true.
        if (isShow) ShowMark(status switch { 0 => "icon_zhongzhi", 1 => "icon_kejiaoshui", 2 => "icon_kehuode", 3 => "icon_kuwei", _ => "" }, true, true);
        else ShowMark("", false);
    }

    public void RefreshFSBangMonsterHeadInfo(int IsShowState)
    {
        // Only the mask changes here. The button keeps its earlier state.
        if (headInfoLogic == null) Record(CommandType.FSBangMonsterBeHit).FSBangMonsterHeadInfo = IsShowState;
        else if (Cha != null) headInfoLogic.RefreshNPCOverHeadMask(IsShowState > 0, "icon_fsb_tiaozhanzhong", true);
    }

    /// <summary>Shows a mark. If there is no image, the mark is hidden, unless <paramref name="evenEmpty"/> is true.</summary>
    void ShowMark(string picture, bool touchable, bool evenEmpty = false)
    {
        // Needs an existing plate. The mask and button are set together so that both have the same
        // image.
        headInfoLogic!.RefreshNPCOverHeadMask(evenEmpty || picture.Length > 0, picture, true);
        headInfoLogic.RefreshNPCOverHeadButton(touchable, picture);
    }
}
