using System.Globalization;
using Engine;
using LuaFramework;
using WidgetKit;

/// <summary>The window for designing a guild's flag. It is controlled by a script.</summary>
public class UITongFlagEditorLogic : UIModule
{
    /// <summary>Scripts can store the open editor here. The game itself does not use it.</summary>
    public static UITongFlagEditorLogic? Instance;

    static UITongFlagEditorLogic() => GameStatics.EndWithGame(static () => Instance = null);

    public void Init(int tongId, object? serverData) => Scripts.CallModule(ModuleName, "Init", tongId, serverData);
}

/// <summary>A guild's flag, in the editor and above characters.</summary>
public class UITongFlagEditorPreviewLogic : UILogicModule
{
    public void InitPreview(int tongId, int flagStyle, string flagText) =>
        Scripts.Call("UITongFlagEditorPreviewLogic.InitPreview", TableInLua, tongId, flagStyle, flagText);
}

/// <summary>The sliders for the colour of the word on the flag.</summary>
public class UITongFlagWordColorLogic : Component
{
    public Label? HLabel, SLabel, BLabel, TongFlagWord, TongFlagPreviewWord;
    public Slider? HSlider, SSlider, BSlider;
    public float HMinValue, HMaxValue, SMinValue, SMaxValue, BMinValue, BMaxValue;
    public float HValue, SValue, BValue;

    public void OnHValueChange() => Change(HSlider, HLabel, HMinValue, HMaxValue, ref HValue);
    public void OnSValueChange() => Change(SSlider, SLabel, SMinValue, SMaxValue, ref SValue);
    public void OnBValueChange() => Change(BSlider, BLabel, BMinValue, BMaxValue, ref BValue);

    void Change(Slider? slider, Label? label, float min, float max, ref float value)
    {
        if (slider == null) return;
        value = slider.Value;
        label.SetText(((int)Maths.Lerp(min, max, value)).ToString(CultureInfo.InvariantCulture));
        RefreshTongFlagWordColor();
    }

    public void RefreshTongFlagWordColor()
    {
        if (TongFlagWord == null) return;
        TongFlagWord.Colour = GlobalFunction.HSB2RGB(HValue, SValue, BValue);
        if (TongFlagPreviewWord != null) TongFlagPreviewWord.Colour = TongFlagWord.Colour;
    }
}
