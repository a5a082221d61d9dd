using Engine;
using WidgetKit;

/// <summary>The login scene's progress bar with a line that says what is going on.</summary>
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

    /// <summary>The bar moves there by itself.</summary>
    public void SetLoadingPrecent(float percent)
    {
        if (SliderLoading == null) return;
        SliderLoading.UseRealProgress = false;
        SliderLoading.SetNextProgress(percent);
        if (percent == 1f && SliderLoading.m_curProgressValue < 1f) SliderLoading.CurSpeed = FinishSpeed;
    }

    /// <summary>The bar shows exactly this from now on.</summary>
    public void SetLoadingRealProgress(float percent)
    {
        if (SliderLoading == null) return;
        SliderLoading.UseRealProgress = true;
        SliderLoading.SetProgress(percent, true);
    }

    /// <summary>Jumps there and goes on moving by itself.</summary>
    public void FoceChangeLoadingPercent(float percent)
    {
        if (SliderLoading == null) return;
        SliderLoading.UseRealProgress = false;
        SliderLoading.SetProgress(percent, true);
    }

    public bool IsFull => SliderLoading == null || SliderLoading.m_curProgressValue >= 1f;
}
