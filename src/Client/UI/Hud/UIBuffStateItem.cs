using System.Globalization;
using Engine;
using GCGame;
using WidgetKit;

/// <summary>One of the player's buffs on the main screen, with its icon and remaining time.</summary>
public class UIBuffStateItem : Component
{
    public Sprite? BuffSprite;
    public Label? BuffTimeLabel, BuffNameLabel;
    public float buffTime;
    public int buffType;
    public int secondsToDay = 86400;

    /// <summary>The time shown in the label. Stored to avoid updates that would not change the text.</summary>
    int written;

    /// <summary>Shows the player's buff at this place in the buff bar, or hides the item if there is none. Called by the bar's script.</summary>
    public void ShowBuff(int place)
    {
        var buff = Find(place);
        Object.Active = buff is not null;
        if (buff is not null) InitBuffItem(buff);
    }

    static Buff? Find(int place)
    {
        if (!ObjManager.Instance.PlayerCha.Lives(out var player) || player.buffManager is not { } buffs) return null;
        foreach (var buff in buffs.allCurrentBuffSortByTime)
            if (buff.buffTable is { ScreenShow: true } && place-- == 0) return buff;
        return null;
    }

    public void InitBuffItem(Buff buff)
    {
        (buffType, buffTime) = (buff.buffType, buff.time);
        if (BuffSprite != null) BuffSprite.SpriteName = buff.buffTable?.BuffIcon ?? "";
        BuffNameLabel.SetText(buff.buffTable is { } row ? Utils.GetDicByID(row.BuffName) : "");
        written = -1;
        // Buffs without a time limit show no time.
        BuffTimeLabel.SetText(buffTime > 0f ? Format((int)buffTime) : "");
    }

    public override void OnFixedStep()
    {
        if (buffTime <= 0f) return;
        buffTime -= Clock.Delta;
        if (buffTime > 0f && BuffTimeLabel != null) Write(BuffTimeLabel);
    }

    void Write(Label label)
    {
        // The text can only change every tenth of a second below a minute, every second below an hour, and every minute above that.
        var shown = buffTime < 60f ? Maths.Nearest(buffTime * 10f) : buffTime < 3600f ? 1000 + (int)buffTime : 10_000 + (int)buffTime / 60;
        if (shown == written) return;
        written = shown;
        label.Text = Format(buffTime);
    }

    /// <summary>Formats a time with its two largest units. Below a minute, it is in seconds with one decimal place.</summary>
    public string Format(float seconds)
    {
        const int minute = 60, hour = 3600;
        var n = (int)seconds;
        if (seconds < minute) return seconds.ToString("#0.0", CultureInfo.InvariantCulture) + "S";
        if (seconds < hour) return string.Create(CultureInfo.InvariantCulture, $"{n / minute}M{n % minute}S");
        return seconds < secondsToDay
            ? string.Create(CultureInfo.InvariantCulture, $"{n / hour}H{n % hour / minute}M")
            : string.Create(CultureInfo.InvariantCulture, $"{n / secondsToDay}D{n % secondsToDay / hour}H");
    }

    /// <summary>Shows the name of the buff while it is pressed.</summary>
    public void OnPress(bool down)
    {
        if (BuffNameLabel != null) BuffNameLabel.Alpha = down ? 1f : 0f;
    }
}
