/*
 * Stores commands in the order in which they were queued, together with the arguments they need.
 * The queue holds only the kinds of command, while the arguments lie in shared fields, so whoever
 * queues a command also sets its fields, and whoever runs it reads them from here. Clear empties
 * the queue so that old commands are not run.
 */
using Engine;
using Scripting;

/// <summary>Calls queued for a name plate that does not exist yet.</summary>
public class HeadInfoHolderData
{
    public enum CommandType
    {
        SetNameBoardAndBloodState, SetNameSuffix, ReleaseHeadInfo, ChangeHeadInfoShowState, ChangeAttachPointToModel, ChangeAttachPointToChaRoot,
        RefreshPKModel, SetDie, RefreshTongFlag, RefreshTongAndPost, RefreshTitle, RefreshOverHeadMark, RefreshMissionNPCMissionSprite,
        RefreshCaption, CreateBlood, RefreshBlood, CreateHeadInfo_WithNameAndTitle, RefreshNameBoardNotClientCha, RefreshClientChaNameBoard,
        RefreshFarmOverHeadMark, RefreshSpeechBubble, RefreshEscortIcon, FSBangMonsterBeHit,
    }

    /// <summary>
    /// Each argument has a single slot. If a command is queued twice with different values, both
    /// runs see the later one.
    /// </summary>
    public bool bShowNameInfo, bShowBlood;
    public string NameSuffix = "";
    public int[] allMission = [];
    public bool bIsCaption;
    public string name = "";
    public Colour nameColor;

    /// <summary>The font size for dropped items, or the font style for everything else.</summary>
    public int nameFont;

    public string title = "";
    public int titleFontStyle;
    public int escortStatus;
    public bool escortSafe;
    public bool bChangeHeadInfoShowState_State;
    public ClientChaTongInfo? tongInfo;
    public int nameBoardType;
    public float attachToModelHeight;
    public string? speechBubbleText;
    public ScriptTable? chatBubbleInfo;
    public int FSBangMonsterHeadInfo;
    public int FarmOverHeadMarkState;
    public readonly Queue<CommandType> Commands = new();

    public void Clear()
    {
        Commands.Clear();
        bShowNameInfo = bShowBlood = bIsCaption = escortSafe = bChangeHeadInfoShowState_State = false;
        NameSuffix = name = title = "";
        // This zeroes the elements but keeps the array and its length, so [12, 15] becomes [0, 0],
        // also for others who hold the same array. It throws if the array is null.
        Array.Clear(allMission);
        nameFont = titleFontStyle = escortStatus = nameBoardType = FSBangMonsterHeadInfo = FarmOverHeadMarkState = 0;
        attachToModelHeight = 0f;
        tongInfo = null;
        speechBubbleText = null;
        chatBubbleInfo = null;
    }
}
