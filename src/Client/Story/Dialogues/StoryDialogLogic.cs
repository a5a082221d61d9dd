/*
 * Plays a story page by page in a single window. ShowStory opens the window, and OnShowStory
 * passes the story to PlayStory, which checks the mission and the player's position before
 * AutoBeginStory shows the first page. OnFixedStep then counts the time and moves on until the
 * table has no row for the next page. StoryDialogEnded clears the state, closes the window,
 * completes the mission and calls the waiting callback. A negative m_StoryID means that no story
 * is running.
 */
using Engine;
using Games.Mission;
using GCGame.Table;
using WidgetKit;

/// <summary>A dialogue with several pages that advance automatically. It can belong to a mission, which is then completed at the end.</summary>
public partial class StoryDialogLogic : Component
{
    /// <summary>
    /// SecondsLeft is a dictionary ID and StoryBegins is sent with the mission update. A target
    /// value in the table that is not above Nowhere switches the position check off.
    /// </summary>
    const int SecondsLeft = 5299, SilentStory = 60, StoryBegins = 4, Nowhere = -1;

    static StoryDialogLogic? m_Instance;

    /// <summary>Called once when the current story ends or its window is destroyed.</summary>
    public static Action? StoryDialogClosed;

    /// <summary>Whether stories leave the camera where it is.</summary>
    public static bool NoCameraMove;

    /// <summary>Portraits for the first four professions. The others use the portrait of their model.</summary>
    readonly string[] m_MainPlayerHalfPic = ["daoke", "daoke", "daoke", "daoke"];
    /// <summary>
    /// Page number within the story, counted from 0. Together with m_StoryID it selects the table
    /// row.
    /// </summary>
    short m_CurSotryIndex;
    int m_StoryID = -1, m_StoryMissionID = -1;
    /// <summary>
    /// Seconds since the current page appeared. It counts up, and the remaining time is derived
    /// from it.
    /// </summary>
    float m_NextPageTimer;

    public SceneObject? m_StoryDialogRoot, m_StoryDialogTop, m_StoryDialogBottom;
    public Sprite? m_StoryDialogTopBG, m_StoryDialogBottomBG, m_StoryDialogTopRole;
    public Label? m_StoryDialogTopLabel, m_StoryDialogBottomLabel, m_SpeakerName, m_SpeakTime;
    public TextureWidget? m_StoryDialogBottomRole;
    public Button? m_BtnSkip;

    static StoryDialogLogic() => GameStatics.EndWithGame(static () => (m_Instance, StoryDialogClosed, NoCameraMove) = (null, null, false));

    public static StoryDialogLogic? Instance() => m_Instance.Lives(out var window) ? window : null;
    public int StoryID => m_StoryID;
    public static bool IsNeedSilentMode(int storyid) => storyid == SilentStory;

    static PlayerData Data => GameManager.gameManager.PlayerDataPool;

    public override void OnWake() => m_Instance = this;

    public override void OnDestroyed()
    {
        // A newer window may already have taken this field, so only the window that is still
        // registered clears it.
        if (ReferenceEquals(m_Instance, this)) m_Instance = null;
        // StoryDialogEnded sets m_StoryID to -1, so this applies only when the window is destroyed
        // in the middle of a story.
        if (m_StoryID >= 0) Data.IsInModelStory = false;
        NotifyEnd();
    }

    /// <summary>Calls and clears the callback. It is cleared first, because it may be set again for the next story.</summary>
    internal static void NotifyEnd()
    {
        var waiting = StoryDialogClosed;
        StoryDialogClosed = null;
        Listeners.Notify(waiting, static told => told());
    }

    /// <summary>
    /// The result says only that the window was requested. OnShowStory may still refuse the story
    /// later.
    /// </summary>
    public static bool ShowStory(int storyID)
    {
        UIManager.ShowUI(UIInfo.StoryDialogRoot, OnShowStory, storyID);
        return true;
    }

    /// <summary>
    /// Relies on a living window and not on bSuccess. The story flag is set before PlayStory runs,
    /// and it is taken back and the window closed if the story is refused or the argument is not an
    /// int.
    /// </summary>
    public static void OnShowStory(bool bSuccess, object? storyID)
    {
        Data.IsInModelStory = Instance() != null;
        if (!Instance().Lives(out var window) || storyID is int story && window.PlayStory(story)) return;
        Data.IsInModelStory = false;
        UIManager.CloseUI(UIInfo.StoryDialogRoot);
    }

    public static void StopStory()
    {
        if (Instance().Lives(out var window)) window.StoryDialogEnded();
    }

    public void InitStoryDialog() => CleanUp();
    public void CleanUp() => (m_CurSotryIndex, m_StoryID, m_StoryMissionID, m_NextPageTimer) = (0, -1, -1, 0f);

    public bool PlayStory(int nStoryID)
    {
        if (nStoryID < 0) return false;
        UIManager.ReleaseTouch();
        CleanUp();
        if (TableManager.GetClientStoryTableByID(nStoryID, 0) is not { } first) return false;
        m_StoryMissionID = first.MissionID;
        // Without a mission only the position counts. With one, the mission must also be accepted
        // and not yet completed.
        if (m_StoryMissionID >= 0 && MissionRows.Book.GetMissionState(m_StoryMissionID) != (byte)MissionState.Mission_Accepted || !IsAtPlace(first)) return false;
        UIManager.ShowUI(UIInfo.StoryDialogRoot);
        if (!NoCameraMove && MainCameraControl.Instance().Lives(out var camera)) camera.CarryForwardCamera();
        if (m_StoryMissionID >= 0) MissionManager.SendUpdate(m_StoryMissionID, StoryBegins);
        // Set only after the checks have passed, so that OnFixedStep stays idle for a refused
        // story.
        m_StoryID = nStoryID;
        AutoBeginStory();
        return true;
    }

    /// <summary>
    /// Compares the flat distance, less the player's own radius, with the target radius. At
    /// distance 5.5 with a player radius of 0.5, a target radius of 5 is just enough. Before the
    /// player object exists, the position for entering the scene is used without a radius.
    /// </summary>
    static bool IsAtPlace(Tab_ClientStoryTable row)
    {
        // One value of -1 or less is enough to lift the condition.
        if (row is not { TargetPosX: > Nowhere, TargetPosZ: > Nowhere, TargetPosRadius: > Nowhere }) return true;
        var isHere = ObjManager.Instance.PlayerCha.Lives(out var player);
        var at = isHere ? player!.transCached.Position : Data.EnterSceneCache.EnterScenePos;
        return GlobalFunction.GetDistance2D(at, new Vector3(row.TargetPosX, at.y, row.TargetPosZ)) - (isHere ? player!.GetRadius() : 0f) <= row.TargetPosRadius;
    }

    /// <summary>
    /// Looked up again on each access, so it follows m_CurSotryIndex. It is null after the last
    /// page, which is how the end of a story is recognised.
    /// </summary>
    Tab_ClientStoryTable? Page => TableManager.GetClientStoryTableByID(m_StoryID, m_CurSotryIndex);

    void AutoBeginStory()
    {
        if (m_StoryID < 1 || m_CurSotryIndex < 0) return;
        if (Page is not { } page)
        {
            StoryDialogEnded();
            return;
        }
        m_NextPageTimer = 0f;
        ShowTime((int)page.NextPageTime);
        ShowStoryUI(false, page.SpriteName, StrDictionary.GetClientString_WithNameSex(page.Story), page.SpeakerID);
    }

    void ShowTime(int seconds)
    {
        m_SpeakTime.SetText(GCGame.Utils.GetDicByID(SecondsLeft, seconds));
    }

    /// <param name="bTopUI">Whether to use the upper text box, which does not show the speaker's name.</param>
    /// <param name="strRolePicName">The speaker's portrait.</param>
    /// <param name="nDataID">The speaker's ID, or -1 for the player.</param>
    public void ShowStoryUI(bool bTopUI, string strRolePicName, string strDialog, int nDataID)
    {
        var (part, label) = bTopUI ? (m_StoryDialogTop, m_StoryDialogTopLabel) : (m_StoryDialogBottom, m_StoryDialogBottomLabel);
        part.SetShown(true);
        label.SetText(strDialog);
        if (bTopUI)
        {
            if (m_StoryDialogTopRole != null) m_StoryDialogTopRole.SpriteName = strRolePicName;
            return;
        }
        var player = ObjManager.Instance.PlayerCha;
        // Without a player object, or for an ID that is not in the table, the name is left empty.
        var name = nDataID == -1 ? player != null ? player.Name : "" : TableManager.GetRoleAttrByID(nDataID, 0)?.Name ?? "";
        m_SpeakerName.SetText(name);
        if (nDataID == -1)
        {
            var calling = player != null ? player.chaProfession : 0;
            // The cast turns a negative profession into a very large number, so one comparison
            // covers both ends of the array. A missing player counts as profession 0 and gets the
            // first portrait, so the player is only read below when there is one.
            strRolePicName = (uint)calling < (uint)m_MainPlayerHalfPic.Length ? m_MainPlayerHalfPic[calling]
                : TableManager.GetRoleModelByID(player!.objModelID, 0)?.NPCSpriteName ?? "";
        }
        if (m_StoryDialogBottomRole != null) m_StoryDialogBottomRole.Texture = NPCDialogManager.Portrait("Texture/NpcDialog/", strRolePicName);
    }

    public void ClickSkipHandler() => StoryDialogEnded();

    /// <summary>
    /// Shared by skipping, stopping and reaching the last page, so a skipped story completes its
    /// mission too.
    /// </summary>
    public void StoryDialogEnded()
    {
        var mission = m_StoryMissionID;
        // The mission is copied first, because closing the window clears its data.
        CleanUp();
        Data.IsInModelStory = false;
        UIManager.CloseUI(UIInfo.StoryDialogRoot);
        if (mission >= 0)
        {
            if (MainCameraControl.Instance().Lives(out var camera)) camera.SetCameraZoomin(false);
            // The mission dialogue opens only if the state change succeeded and the mission is a
            // main or branch one.
            if (MissionRows.Book.SetStoryMissionState(mission, (byte)MissionState.Mission_Completed)
                && (MISSIONTYPE)MissionRows.Book.GetMissionType(mission) is MISSIONTYPE.MISSION_MAIN or MISSIONTYPE.MISSION_BRANCH) MissionInfoController.ShowMissionDialogUI(mission);
        }
        // Comes last so that the callback finds the old story cleared and can start the next one.
        NotifyEnd();
    }

    public override void OnFixedStep()
    {
        if (m_bAniDialog || m_StoryID < 1 || Page is not { } page) return;
        // Checked before the time is added, so a page changes in the step after its time has been
        // exceeded.
        if (m_NextPageTimer > page.NextPageTime)
        {
            m_NextPageTimer = 0f;
            ShowNextStory();
            return;
        }
        m_NextPageTimer += Clock.Delta;
        // Adding 1 before the cast rounds the rest up. For a page of 5 seconds, 4.5 elapsed
        // seconds give 1.5, shown as 1, and 0 appears only once the time is over.
        ShowTime((int)(page.NextPageTime - m_NextPageTimer + 1f));
    }

    void ShowNextStory()
    {
        if (m_bAniDialog)
        {
            ShowAniDialogEnd();
            return;
        }
        // With rows 0 to 2, the index 3 finds no page and AutoBeginStory ends the story.
        m_CurSotryIndex++;
        AutoBeginStory();
    }
}
