// All plates at once: they come and go with their camera.
public partial class HeadInfoManager
{
    const int NoWish = -1, WishHidden = 1, WishShown = 2;

    /// <summary>The player's camera is so near that names would cover the view.</summary>
    public static bool bForceHideNameBoardForMainCameraReason;

    /// <summary>What was asked for meanwhile; it counts when the camera moves away again.</summary>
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
