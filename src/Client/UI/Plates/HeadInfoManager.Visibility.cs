// Shows and hides all name plates with their camera.
public partial class HeadInfoManager
{
    const int NoWish = -1, WishHidden = 1, WishShown = 2;

    /// <summary>Whether the names are hidden because the player's camera is so close that they would cover the view.</summary>
    public static bool bForceHideNameBoardForMainCameraReason;

    /// <summary>The visibility that was requested while the names were hidden. It is applied when the camera moves away.</summary>
    public static int bNeedHideWhenClearState = NoWish;

    public static void ShowOrHideNameBoard(bool needShow)
    {
        if (m_instance == null || m_instance.CameraForNameBoard == null) return;
        if (bForceHideNameBoardForMainCameraReason)
        {
            bNeedHideWhenClearState = needShow ? WishShown : WishHidden;
            return;
        }
        m_instance.CameraForNameBoard.Enabled = needShow;
        bNeedHideWhenClearState = NoWish;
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
        if (m_instance != null && m_instance.CameraForNameBoard != null && bNeedHideWhenClearState != WishHidden) m_instance.CameraForNameBoard.Enabled = true;
        bNeedHideWhenClearState = NoWish;
    }

    public static void HideNameBoardPanel()
    {
        if (m_instance != null) Hide(m_instance.AllPanels);
    }
}
