using Engine;

/// <summary>Name colours for existing scripts. Name plates use the colours of the font styles.</summary>
public class UINameBordDataConfig : Singleton<UINameBordDataConfig>
{
    public enum ColorType { MainPlayerName_Normal = 0, OtherPlayerName_Normal = 1, PlayerName_Red = 2, Friendly = 3, Hostile = 4, Death = 5 }

    public readonly Dictionary<ColorType, Colour> allColors = new()
    {
        [ColorType.MainPlayerName_Normal] = new Colour(0.99f, 0.92f, 0.55f),
        [ColorType.OtherPlayerName_Normal] = Colour.White,
        [ColorType.Friendly] = new Colour(0.486f, 0.894f, 0f),
        [ColorType.Death] = new Colour(0.478f, 0.478f, 0.478f),
        [ColorType.Hostile] = new Colour(1f, 0f, 0f),
    };
}
