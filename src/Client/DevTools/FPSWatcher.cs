using System.Collections;
using Engine;

/// <summary>Tells the player once when the game runs slowly although its pictures could be plainer.</summary>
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

    readonly UncalledWindow notice = UncalledWindow.Box(static read => MessageBoxLogic.OpenOKBox(SlowText, SlowTitle, read), static () => { });

    internal bool HasTold => hasShowFPSLowMessage;

    public override void OnWake()
    {
        Array.Fill(FPSSamples, InitFPSValue);
        StartTask(FPS());
    }

    /// <summary>A frame in which the game's time stands still has no rate.</summary>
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
            // The first pass comes before any frame. Its sample is no number, and keeps the mean one too until the start is over.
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
        // It would cover a hint, a window or a fight, and can wait.
        if (NewBieGuideManager.Instance.HasGuideLogic() || !MainUILogic.MayInterrupt) return;
        hasShowFPSLowMessage = true;
    }
}
