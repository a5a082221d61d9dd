using System.Collections;
using Engine;
using GCGame.Table;
using static GlobalDefine;
using static NewbieLogicScripts.Environment_Sensor;
using static UserBehaviorDefine;

namespace NewbieLogicScripts;

// Steps that talk, tell, and lead from one part of the night to the next.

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
        if (milestone is { } reached) NewbieLogic.Report(reached);
        if (TableManager.GetClientStoryTableByID(storyId, 0) != null)
        {
            Scripts.CallModule("StoryDialogLogic", "ShowStoryNoNetWorkCheck", storyId);
            return;
        }
        DebugLogger.LogWaring("The first night has no story {0}.", storyId);
        NewbieLogic.instance!.StartTask(EndUntold());
    }

    /// <summary>What can't be told has ended as well: the next step waits for it.</summary>
    static IEnumerator EndUntold()
    {
        yield return Wait.Seconds(Pause);
        StoryDialogLogic.TellEnd();
    }
}

public class WaitStoryDialogClose() : WaitForSensor(Environment_Sensor_Type.Sensor_StoryDialogEnded);

public class PlayCutScene : ILogicImpl
{
    public int cutSceneId;

    public override bool Excute(ILogicOwner logicOwner, DataContext? dataContext)
    {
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

/// <summary>The player gets his screen, and is free.</summary>
public class ShowInitUI : ShortStep
{
    protected override void Do()
    {
        NewbieLogic.instance!.EnableGlobalTOD();
        UIManager.ShowUI(UIInfo.PlayerFrameRoot, static (_, _) => Scripts.CallModule("PlayerFrameLogic", "NewbieSceneHideUI"));
        UIManager.ShowUI(UIInfo.JoyStickRoot);
        UIManager.ShowUI(UIInfo.NewBieSkillBarRoot);
        NewbieLogic.FreePlayer();
    }
}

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

/// <summary>The server takes the hero over, and its answer changes the scene. Without one the player is told, and goes back to his roles.</summary>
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

    static IEnumerator WatchAnswer()
    {
        // The server's silence lasts in real time, however the night's clock runs.
        for (var until = Clock.RealNow + Patience; Clock.RealNow < until;) yield return Wait.Frame;
        MessageBoxLogic.OpenOKBox(NoAnswer, "", GameManager.gameManager.ReChooseRole, MessageBoxLogic.PASSWORD.SERVER);
    }
}
