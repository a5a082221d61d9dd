/*
 * Plays the tutorial's dialogues and cutscenes, shows the main screen and finally leaves the
 * tutorial. ShowStoryDialog only opens a dialogue; WaitStoryDialogClose is the step that waits for
 * its end. PlayCutScene does both, by registering a sensor and popping itself in OnEvent. Known
 * dialogues and cutscenes are also reported as milestones of the player's progress.
 * Guide_ExitNewbieCopyScene does not pop itself, because it relies on the server's reply to change
 * the scene.
 */
using System.Collections;
using Engine;
using GCGame.Table;
using static GlobalDefine;
using static NewbieLogicScripts.Environment_Sensor;
using static UserBehaviorDefine;

namespace NewbieLogicScripts;

// Steps for dialogues, cutscenes and the end of the tutorial.

public class ShowStoryDialog : ShortStep
{
    const float Pause = 0.5f;

    public int storyId;

    protected override void Do()
    {
        EnumIndex? milestone = storyId switch
        {
            111 => EnumIndex.MainPlayerTalkToCaiHua,
            112 => EnumIndex.MainPlayerTalkToSelf,
            113 => EnumIndex.MainPlayerTalkToSelfFindZhouMo,
            _ => null
        };
        // Reported before the table is checked, so a missing dialogue still counts as reached. IDs
        // other than 111 to 113 report nothing.
        if (milestone is { } reached) NewbieLogic.Report(reached);
        if (TableManager.GetClientStoryTableByID(storyId, 0) != null)
        {
            Scripts.CallModule("StoryDialogLogic", "ShowStoryNoNetWorkCheck", storyId);
            return;
        }
        DebugLogger.LogWaring("The tutorial's dialogue {0} is missing.", storyId);
        NewbieLogic.instance!.StartTask(EndMissingDialogue());
    }

    /// <summary>Reports the end of a missing dialogue, because the next step waits for it.</summary>
    static IEnumerator EndMissingDialogue()
    {
        // The pause lets Do return first, so that the step waiting for the dialogue has time to
        // start before the end is announced.
        yield return Wait.Seconds(Pause);
        StoryDialogLogic.NotifyEnd();
    }
}

public class WaitStoryDialogClose() : WaitForSensor(Environment_Sensor_Type.Sensor_StoryDialogEnded);

public class PlayCutScene : ILogicImpl
{
    public int cutSceneId;

    public override bool Excute(ILogicOwner logicOwner, DataContext? dataContext)
    {
        // Registered before the cutscene starts, so that its end cannot come before the step is
        // listening.
        logicOwner.Register_Environment_Sensor(Environment_Sensor_Type.Sensor_CutSceneEnded);
        if (DramaAnimManager.Instance.Lives(out var stories)) stories.StartPlayCutScene(cutSceneId, -1);
        EnumIndex? milestone = cutSceneId switch
        {
            30 => EnumIndex.PlayCutScene_FightWithZhouMo,
            36 => EnumIndex.PlayLookSkyCutScene,
            37 => EnumIndex.PlayQiongGongCutScene,
            38 => EnumIndex.PlayZhouMoChuChangeCutScene,
            _ => null
        };
        if (milestone is { } reached) NewbieLogic.Report(reached);
        return true;
    }

    public override void OnEvent(ILogicOwner logicOwner, Environment_Sensor_Type sensor_type)
    {
        if (sensor_type != Environment_Sensor_Type.Sensor_CutSceneEnded) return;
        logicOwner.PopCurrentLogicImplAndExcuteNextImpl();
        logicOwner.UnRegister_Environment_Sensor(Environment_Sensor_Type.Sensor_CutSceneEnded);
    }
}

/// <summary>Shows the main screen and lets the player move.</summary>
public class ShowInitUI : ShortStep
{
    protected override void Do()
    {
        NewbieLogic.instance!.EnableGlobalTOD();
        // The script call is passed as a callback, so this code does not assume that the player
        // frame is ready when ShowUI returns.
        UIManager.ShowUI(UIInfo.PlayerFrameRoot, static (_, _) => Scripts.CallModule("PlayerFrameLogic", "NewbieSceneHideUI"));
        UIManager.ShowUI(UIInfo.JoyStickRoot);
        UIManager.ShowUI(UIInfo.NewBieSkillBarRoot);
        NewbieLogic.FreePlayer();
    }
}

/// <summary>
/// Holds the tutorial for waitTime seconds. Excute returns at once, and the task pops the step when
/// the time is over.
/// </summary>
public class Guide_WaitTime : ILogicImpl
{
    public float waitTime;

    public override bool Excute(ILogicOwner logicOwner, DataContext? dataContext)
    {
        NewbieLogic.instance!.StartTask(WaitAndEnd());
        return true;

        IEnumerator WaitAndEnd()
        {
            yield return Wait.Seconds(waitTime);
            logicOwner.PopCurrentLogicImplAndExcuteNextImpl();
        }
    }
}

/// <summary>
/// Asks the server to take over the character, which changes the scene. If there is no reply, players see an error and return to character selection.
/// </summary>
public class Guide_ExitNewbieCopyScene : ILogicImpl
{
    const float Patience = 20f;
    const string NoAnswer = "The server is not responding. Please select your character again.";

    public override bool Excute(ILogicOwner logicOwner, DataContext? dataContext)
    {
        NewbieLogic.Report(EnumIndex.EndNewBieCopyScene);
        ClientNetMng.SendSelectChar(GameManager.gameManager.PlayerDataPool.CreateRoleSlot);
        NewbieLogic.instance!.StartTask(WatchAnswer());
        return true;
    }

    /// <summary>
    /// Shows the error 20 seconds after the request: started at real time 100, the loop runs until
    /// 120. It looks only at the clock and not at a reply, so the message is avoided only if this
    /// task is ended earlier.
    /// </summary>
    static IEnumerator WatchAnswer()
    {
        // Use real time, because the tutorial can change the speed of game time.
        for (var until = Clock.RealNow + Patience; Clock.RealNow < until;) yield return Wait.Frame;
        MessageBoxLogic.OpenOKBox(NoAnswer, "", GameManager.gameManager.ReChooseRole, MessageBoxLogic.PASSWORD.SERVER);
    }
}
