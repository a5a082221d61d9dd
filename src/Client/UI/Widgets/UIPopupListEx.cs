using WidgetKit;

/// <summary>Tells of every choice, also of the same one twice.</summary>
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
