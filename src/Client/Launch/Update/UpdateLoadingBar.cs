using Engine;
using WidgetKit;

/// <summary>The login scene's progress bar, with a line that describes the current step.</summary>
public class UpdateLoadingBar : Component
{
    const float FinishSpeed = 0.02f;

    public Label? LabelState;
    public KRClipSlider? SliderLoading;
    public TextureWidget? BGPic;

    public void SetStateString(string? text)
    {
        LabelState.SetText(text ?? "");
    }

    /// <summary>Moves the bar gradually to a position.</summary>
    public void SetLoadingPrecent(float percent)
    {
        if (SliderLoading == null) return;
        SliderLoading.UseRealProgress = false;
        SliderLoading.SetNextProgress(percent);
        if (percent == 1f && SliderLoading.m_curProgressValue < 1f) SliderLoading.CurSpeed = FinishSpeed;
    }

    /// <summary>Sets the exact position of the bar, and stops it from moving by itself.</summary>
    public void SetLoadingRealProgress(float percent)
    {
        if (SliderLoading == null) return;
        SliderLoading.UseRealProgress = true;
        SliderLoading.SetProgress(percent, true);
    }

    /// <summary>Moves the bar to a position at once. From there, it continues to move by itself.</summary>
    public void FoceChangeLoadingPercent(float percent)
    {
        if (SliderLoading == null) return;
        SliderLoading.UseRealProgress = false;
        SliderLoading.SetProgress(percent, true);
    }

    public bool IsFull => SliderLoading == null || SliderLoading.m_curProgressValue >= 1f;
}
