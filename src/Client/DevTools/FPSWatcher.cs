using System.Collections;
using Engine;

/// <summary>Notifies the player once if the game runs slowly and the graphics quality can be reduced.</summary>
public class FPSWatcher : Component
{
    const int SamplesCount = 10, SlowText = 9548, SlowTitle = 1000, FirstGameScene = 1;
    const float InitFPSValue = 24f, FPSLowValue = 20f, DropFPSValue = 10f;

    readonly float[] FPSSamples = new float[SamplesCount];
    float accum;
    int frames;
    readonly float frequency = 1f;
    int currentSamplesTotalCounts;
    bool hasShowFPSLowMessage, isRead;

    readonly AutomaticWindow notice = AutomaticWindow.Box(static read => MessageBoxLogic.OpenOKBox(SlowText, SlowTitle, read), static () => { });

    internal bool HasNotified => hasShowFPSLowMessage;

    public override void OnWake()
    {
        Array.Fill(FPSSamples, InitFPSValue);
        StartTask(FPS());
    }

    /// <summary>Frames in which game time is paused are not counted.</summary>
    public override void OnFrame()
    {
        if (hasShowFPSLowMessage && !isRead) isRead = notice.IsDone();
        if (Clock.Delta <= 0f) return;
        accum += Clock.Scale / Clock.Delta;
        frames++;
    }

    IEnumerator FPS()
    {
        while (!hasShowFPSLowMessage)
        {
            currentSamplesTotalCounts++;
            // The first sample is taken before the first frame and is therefore NaN. As long as it is in the list, the average is also NaN, so no
            // notice appears at start-up.
            FPSSamples[currentSamplesTotalCounts % SamplesCount] = accum / frames;
            if (IsSlow()) OnFPSLow();
            yield return Wait.Seconds(frequency);
        }
    }

    bool IsSlow()
    {
        var (sum, count) = (0f, 0);
        foreach (var sample in FPSSamples)
        {
            if (sample < DropFPSValue) continue;
            sum += sample;
            count++;
        }
        return count == 0 || sum / count < FPSLowValue;
    }

    public void OnFPSLow()
    {
        if (hasShowFPSLowMessage || GameManager.gameManager.RunningScene is <= FirstGameScene or (int)GlobalDefine.SCENE_DEFINE.SCENE_NEWGUIDE) return;
        if (EngineEffectsInterface.GetQualityLevel() <= QualityLevel.VeryLow) return;
        // The notice can wait until there is no hint, window or fight that it would cover.
        if (NewBieGuideManager.Instance.HasGuideLogic() || !MainUILogic.MayInterrupt) return;
        hasShowFPSLowMessage = true;
    }
}
