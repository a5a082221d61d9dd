using WidgetKit;

/// <summary>A drop-down list that reports every choice, even if the value stays the same.</summary>
public class UIPopupListEx : PopupList
{
    public override void Set(string? value, bool notify = true)
    {
        chosen = value;
        ShowValue();
        if (value is null) return;
        if (notify) TriggerCallbacks();
        if (!keepValue) chosen = null;
    }
}
