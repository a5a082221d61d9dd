/// <summary>
/// Answers the questions that a guide asks before and between its steps. NewBieGuideHandler agrees
/// to everything except going on from index 1 while the player's portrait is missing or hidden. In
/// that case it asks NewBieGuideManager to check again from the following step. The derived classes
/// inherit this and add only names for their step numbers.
/// </summary>
public class GuideGroupInfo;

/// <summary>The checks and callbacks of a guide.</summary>
public interface INewBieGuideHandler
{
    bool WillBeginGuid(GuideGroupInfo info);
    bool CheckGuidStepHasComplete(int index);
    bool HandleGoToNextGuidStep(int currentGuideStep, int index, out bool triggerGoOn);
    bool HandleEventTrigger(int index);
    bool EndGuide();
}

/// <summary>A guide that waits until the player's portrait is visible, because most guides start there.</summary>
public abstract class NewBieGuideHandler : INewBieGuideHandler
{
    /// <summary>
    /// Must stay equal to PlayerFrameCheck in the derived classes.
    /// </summary>
    const int PortraitIsNeeded = 1;

    public bool WillBeginGuid(GuideGroupInfo info) => true;
    public bool CheckGuidStepHasComplete(int index) => true;
    public bool HandleEventTrigger(int index) => true;
    public bool EndGuide() => true;

    public bool HandleGoToNextGuidStep(int currentGuideStep, int index, out bool triggerGoOn)
    {
        var frame = PlayerFrameLogic.Instance();
        // Any index other than 1 goes on without a look at the portrait.
        triggerGoOn = index != PortraitIsNeeded || frame != null && !frame.IsHidePlayerHead;
        // The scripts take over the waiting from here. With currentGuideStep 2, they are asked to
        // start at 3 when they can.
        if (!triggerGoOn) NewBieGuideManager.Instance.CheckIsOkAndStartGuide(currentGuideStep + 1);
        return true;
    }
}

public class ForgeNewBieGuideHandler : NewBieGuideHandler
{
    public enum InternalStep { PlayerFrameCheck = 1 }
}

public class AchievementNewBieHandler : NewBieGuideHandler
{
    public enum InternalStep { PlayerFrameCheck = 1 }
}

public class MountNewBieHandler : NewBieGuideHandler
{
    public enum InternalStep { PlayerFrameCheck = 1 }
}

public class TongNewBieGuideHandler : NewBieGuideHandler
{
    public enum InternalStep { PlayerFrameCheck = 1 }
}

public class CardNewBieGuideHandler : NewBieGuideHandler
{
    public enum InternalStep { PlayerFrameCheck = 1 }
}

public class SkillNewBieGuideHandler : NewBieGuideHandler
{
    /// <summary>
    /// The inherited check reacts only to 1, so 2 and 3 go straight on.
    /// </summary>
    public enum InternalStep { PlayerFrameCheck = 1, WaitButtonToShow = 2, WaitWindowToShow = 3 }
}

public class NineTripodNewBieHandler : NewBieGuideHandler
{
    public enum InternalStep { PlayerFrameCheck = 1 }
}

public class KRNewPlayerGuidLogic : Engine.Component;
