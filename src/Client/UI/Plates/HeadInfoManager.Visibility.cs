// Shows and hides all name plates by enabling and disabling their camera.
public partial class HeadInfoManager
{
    const int NoRequest = -1, HideRequested = 1, ShowRequested = 2;

    /// <summary>Whether the names are hidden because the player's camera is so close that they would cover the view.</summary>
    public static bool bForceHideNameBoardForMainCameraReason;

    /// <summary>The visibility that was requested while the names were hidden. It is applied when the camera moves away.</summary>
    public static int bNeedHideWhenClearState = NoRequest;

    public static void ShowOrHideNameBoard(bool needShow)
    {
        if (m_instance == null || m_instance.CameraForNameBoard == null) return;
        if (bForceHideNameBoardForMainCameraReason)
        {
            bNeedHideWhenClearState = needShow ? ShowRequested : HideRequested;
            return;
        }
        m_instance.CameraForNameBoard.Enabled = needShow;
        bNeedHideWhenClearState = NoRequest;
    }

    public static void SetForceHideNameBoardForMainCamera()
    {
        if (bForceHideNameBoardForMainCameraReason || m_instance == null || m_instance.CameraForNameBoard == null) return;
        bForceHideNameBoardForMainCameraReason = true;
        m_instance.CameraForNameBoard.Enabled = false;
    }

    public static void ClearForceHideNameBoardState()
    {
        if (!bForceHideNameBoardForMainCameraReason) return;
        bForceHideNameBoardForMainCameraReason = false;
        if (m_instance != null && m_instance.CameraForNameBoard != null && bNeedHideWhenClearState != HideRequested) m_instance.CameraForNameBoard.Enabled = true;
        bNeedHideWhenClearState = NoRequest;
    }

    public static void HideNameBoardPanel()
    {
        if (m_instance != null) Hide(m_instance.AllPanels);
    }
}
