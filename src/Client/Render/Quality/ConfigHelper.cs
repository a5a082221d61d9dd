using Engine;

/// <summary>A page for developers with the current quality level and the values of all quality settings.</summary>
public class ConfigHelper : Component
{
    const float LineHeight = 40f;

    /// <summary>The level that was detected for the device, or -1 before detection.</summary>
    public static int graphicLevel = -1;
    Vector2 scrollPos;

    public override void OnDevPage()
    {
        var colour = Gui.Colour;
        Gui.Colour = Colour.Red;
        Gui.Label("Quality Level : " + EngineEffectsInterface.GetQualityLevel(), height: LineHeight);
        Gui.Label("Graphic Level : " + graphicLevel, height: LineHeight);
        scrollPos = Gui.BeginScroll(scrollPos);
        for (SingleEffectQualityConf conf = 0; conf < SingleEffectQualityConf.Sum; conf++)
            Gui.Label($"{conf} : {string.Concat(EngineEffectsInterface.GetConfValues(conf).Select(value => value + " "))}", height: LineHeight);
        Gui.EndScroll();
        Gui.Colour = colour;
    }
}
