using Engine;

/// <summary>Shows the graphics level and what each quality switch holds for it. For developers.</summary>
public class ConfigHelper : Component
{
    const float LineHeight = 40f;

    /// <summary>The device's own level; -1 until it was examined.</summary>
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
