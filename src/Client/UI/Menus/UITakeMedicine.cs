/*
 * Connects two sliders, which hold fractions, to thresholds from 1 to 99 percent. InitUI loads the
 * player's saved flags into the sliders and binds the callbacks that refresh the labels. When a
 * drag ends, both thresholds are sent to the server in one packet, and the two buttons that signal
 * low health or mana are updated at once.
 */
using System.Globalization;
using Engine;
using Rules;
using WidgetKit;

/// <summary>The automatic potion settings, which are the percentages of health and mana below which the player drinks a potion.</summary>
public class UITakeMedicine : TabPanel
{
    const int Default = 80, MaxPercent = 99;

    public Label? LabelHP, LabelMP;
    public Slider? UISliderHP, UISliderMP;
    public int HP_Max, HP_Min, MP_Max, MP_Min;

    public override void OnStart() => InitUI();

    public void InitUI()
    {
        SetUp(UISliderHP, OnHPChange, GetHPSetting());
        SetUp(UISliderMP, OnMPChange, GetMPSetting());
    }

    void SetUp(Slider? slider, Action changed, int setting)
    {
        if (slider == null) return;
        // Clearing first keeps a repeated InitUI from binding the callback twice.
        slider.onChange.Clear();
        slider.onChange.Add(new EventBinding(changed));
        slider.DragFinished = OnHPAndMPDragFinish;
        // A setting of 80 becomes about 0.808, which ToSetting turns back into 80.
        slider.Value = setting / (float)MaxPercent;
        // The explicit call fills in the label even if assigning the value raises no change event.
        changed();
    }

    public static int GetHPSetting() => Setting(Potions.HealthFlag);
    public static int GetMPSetting() => Setting(Potions.ManaFlag);
    /// <summary>
    /// The default applies while there is no player character or no client data.
    /// </summary>
    static int Setting(int flag) => ObjManager.Instance.PlayerCha != null && ClientCI.GetClientCI() is { } player ? player.GetFlag(flag) : Default;

    /// <summary>Converts a slider's value to a percentage. It allows for rounding errors so that a whole percentage does not change.</summary>
    internal static int ToSetting(float value) => Math.Max(1, (int)MathF.Ceiling(value * MaxPercent - 0.001f));

    public void OnHPChange() => Show(LabelHP, UISliderHP);
    public void OnMPChange() => Show(LabelMP, UISliderMP);

    static void Show(Label? label, Slider? slider)
    {
        if (label != null && slider != null) label.Text = ToSetting(slider.Value).ToString(CultureInfo.InvariantCulture) + "%";
    }

    public void OnHPAndMPDragFinish()
    {
        // The packet carries both thresholds, so nothing is sent unless both sliders exist.
        if (UISliderHP == null || UISliderMP == null) return;
        int health = ToSetting(UISliderHP.Value), mana = ToSetting(UISliderMP.Value);
        var request = CG_SetAutoDrink.Take();
        (request.NSetAutoDrinkHP, request.NSetAutoDrinkMP) = (health, mana);
        request.SendPacket();
        if (!ObjManager.Instance.PlayerCha.Lives(out var player) || !FunctionRootLogic.Instance().Lives(out var functions)) return;
        // With 300 of 500 health the ratio is 0.6, so a threshold of 80 shows the button. The
        // lower limit of 1 prevents a division by zero.
        functions.ShowDynamicButton(FunctionRootLogic.DynamicButton.LACKHPITEM, player.hitPoint / MathF.Max(1f, player.maxHitPoint) < health / 100f);
        functions.ShowDynamicButton(FunctionRootLogic.DynamicButton.LACKMPITEM, player.manaPoint / MathF.Max(1f, player.maxManaPoint) < mana / 100f);
    }
}
