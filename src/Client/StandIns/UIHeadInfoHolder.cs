// Stand-in: there are no name plates.
public class UIHeadInfoHolder
{
    /// <summary>
    /// Static, unlike the other calls here, so it needs only the character and no holder.
    /// </summary>
    public static void RefreshPKModel(ClientCha cha) { }
    /// <summary>
    /// Builds nothing and keeps neither argument, so headInfoObtainObj may be null and
    /// ReleaseHeadInfo has nothing to give back.
    /// </summary>
    public void CreateHeadInfo(Engine.SceneObject actorObject, object? headInfoObtainObj) { }
    public void ReleaseHeadInfo() { }
    public void SetNameBoardVisible(bool isVisible) { }
    public void ChangeHeadInfoShowState(bool showOrHide) { }
    public void UpdateHeadAttachDeltHeight(float height) { }
    public void RefreshClientChaNameBoard() { }
    public void RefreshTongFlag(ClientChaTongInfo tong, bool bRefreshLayout) { }
    public void RefreshTitle(string title, int fontstyleid, bool refreshLayout) { }
    public void RefreshVIP(int vipLevel, bool isRefresh) { }
    public void RefreshBlood(bool create) { }
    public void RefreshOverHeadMark() { }
    public void RefreshMissionNPCMissionSprite(int[] allMission) { }
    public void RefreshFSBangMonsterHeadInfo(int isShowState) { }
    /// <summary>
    /// Both overloads drop their values; they differ only in whether the caller names a changeType.
    /// </summary>
    public void ShowAtbChange(int num, GlobalDefine.CharAtb atbType) { }
    public void ShowAtbChange(int num, GlobalDefine.CharAtb atbType, int changeType) { }
    public void Die() { }
}
