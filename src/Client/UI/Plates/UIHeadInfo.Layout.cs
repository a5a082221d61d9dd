using Engine;
using GCGame.Table;
using WidgetKit;

// The styles and positions of the parts. Positions are whole pixels so that the text stays sharp.
public partial class UIHeadInfo
{
    /// <summary>A font style at the current scale.</summary>
    public class FontStyleArgs
    {
        public Colour effectColor, topEffectColor, downEffectColor;
        public int fontSize;
        public TextEffect fontStroke;
    }

    const int MaxFontSize = 40, SpeechStyle = 39;

    public static readonly Dictionary<int, FontStyleArgs> cachedFontStyleArgs = [];

    static UIHeadInfo() => GameStatics.EndWithGame(cachedFontStyleArgs.Clear);

    public void UpdateLayout()
    {
        UpdateVerticalLayout();
        UpdateHorizontalLayout();
    }

    /// <summary>Stacks the visible parts from bottom to top: health, name, guild, title and mark. A speech bubble appears above the lines.</summary>
    public void UpdateVerticalLayout()
    {
        var s = HeadInfoManager.FontScale;
        var y = 0f;
        if (BloodRoot.Active)
        {
            var half = s * bloodBarForground.Height * 0.5f;
            y = MathF.Ceiling(y + half);
            BloodRoot.Transform.LocalPosition = new Vector3(0f, y, 0f);
            y += half + 10f * s;
        }
        Stack(Name, 2f * s);
        Stack(TongAndPost, 2f * s);
        Stack(Title, 0f);
        if (SpeechBubbleRoot.Active)
        {
            var bubble = SpeechBubbleRoot.Transform.LocalPosition;
            SpeechBubbleRoot.Transform.LocalPosition = new Vector3(bubble.x, MathF.Ceiling(y + SpeechBubbleLabel.Height + 25f * s), bubble.z);
            // The bubble only adjusts to its text when it appears, but it may still be visible from the last message.
            if (SpeechBubbleSprite != null) SpeechBubbleSprite.UpdateAnchors();
        }
        if (OverHeadMarkSprite.Object.Active)
        {
            y = MathF.Ceiling(y + (s * OverHeadMarkSprite.Height + Name.Height) * 0.5f);
            OverHeadMarkSprite.Transform.LocalPosition = new Vector3(0f, y, 0f);
        }

        void Stack(Label line, float gap)
        {
            if (!line.Object.Active) return;
            var half = line.Height / 2;
            y = MathF.Ceiling(y + half);
            line.Transform.LocalPosition = new Vector3(0f, y, 0f);
            y += half + gap;
        }
    }

    /// <summary>
    /// Places the VIP icon to the right of the lines, the guild flag and the leader icon to the left, and the escort icon on the upper edge of the
    /// name.
    /// </summary>
    public void UpdateHorizontalLayout()
    {
        var s = HeadInfoManager.FontScale;
        bool titled = Title.Object.Active, inGuild = TongAndPost.Object.Active;
        var width = Math.Max(Name.Width, Math.Max(titled ? Title.Width : 0, inGuild ? TongAndPost.Width : 0));
        var half = width / 2;
        var highest = titled ? Title : inGuild ? TongAndPost : Name;
        var top = MathF.Ceiling(highest.Transform.LocalPosition.y + highest.Height / 2);
        Vector3 name = Name.Transform.LocalPosition, guild = TongAndPost.Transform.LocalPosition;
        var besideY = MathF.Ceiling(titled ? guild.y - 4f * s : top - 10f * s);

        if (Vip.Object.Active) Put(Vip, guild.x + half, besideY);
        if (EscortIcon.Object.Active) Put(EscortIcon, name.x, MathF.Ceiling(name.y + Name.Height / 2));
        var captainHalf = Capation.Height / 2;
        if (TongFlagPreview != null && TongFlagPreview.Object.Active)
        {
            var flag = MathF.Ceiling(22f * s + half);
            Put(TongFlagPreview, name.x - flag, besideY);
            if (Capation.Object.Active) Put(Capation, name.x - MathF.Ceiling(35f * s + flag), MathF.Ceiling(s * (15 - captainHalf) + besideY));
        }
        else if (Capation.Object.Active)
        {
            Put(Capation, name.x - MathF.Ceiling(10f * s + half), MathF.Ceiling(top - s * captainHalf));
        }

        static void Put(Component part, float x, float y) => part.Transform.LocalPosition = new Vector3(MathF.Ceiling(x), y, 0f);
    }

    public void RefreshFontStyle(Label label, int FontStyle)
    {
        var style = StyleOf(FontStyle);
        label.Colour = Colour.White;
        (label.GradientTop, label.GradientBottom, label.FontSize) = (style.topEffectColor, style.downEffectColor, style.fontSize);
        switch (EngineEffectsInterface.GetQualityLevel())
        {
            case QualityLevel.VeryLow:
                label.Effect = TextEffect.None;
                break;
            case QualityLevel.Low or QualityLevel.Medium or QualityLevel.High:
                (label.Effect, label.EffectColour) = (style.fontStroke, style.effectColor);
                break;
        }
    }

    public void ClearFontStyle(Label label)
    {
        label.GradientTop = label.GradientBottom = label.EffectColour = Colour.White;
        label.Effect = TextEffect.None;
    }

    static float SpeechWidth => HeadInfoManager.FontScale * 150f;

    int NameSize => nameStyle != 0 ? StyleOf(nameStyle).fontSize : Math.Min(MaxFontSize, (int)(nameSize * HeadInfoManager.FontScale));

    /// <summary>Adjusts the visible parts to a new size of the window.</summary>
    public void Resize()
    {
        if (Name.Object.Active) Name.FontSize = NameSize;
        if (SpeechBubbleRoot.Active)
        {
            RefreshFontStyle(SpeechBubbleLabel, SpeechStyle);
            SpeechBubbleLabel.Width = (int)SpeechWidth;
        }
        BloodRoot.Transform.LocalScale = BloodScale;
        foreach (var sign in (Component?[])[Capation, TongFlagPreview, Vip, OverHeadMarkSprite, EscortIcon])
            if (sign != null) sign.Transform.LocalScale = PartScale;
        UpdateLayout();
    }

    /// <summary>Returns a font style. One that is missing from the table is empty, and is looked up again next time.</summary>
    static FontStyleArgs StyleOf(int id)
    {
        if (cachedFontStyleArgs.TryGetValue(id, out var known)) return known;
        if (TableManager.GetFontStyleByID(id, 0) is not { } row) return new FontStyleArgs();
        var scale = HeadInfoManager.FontScale;
        return cachedFontStyleArgs[id] = new FontStyleArgs
        {
            effectColor = ColourOf(row.FontStrokeColor),
            topEffectColor = ColourOf(row.TopColor),
            downEffectColor = ColourOf(row.BottomColor),
            fontSize = scale == 1f ? row.FontSize : Math.Min(MaxFontSize, (int)(row.FontSize * scale)),
            fontStroke = row.FontStroke is >= 0 and <= 3 ? (TextEffect)row.FontStroke : TextEffect.None,
        };
    }

    /// <summary>Returns white if the table does not contain a complete colour, so that the text stays readable.</summary>
    static Colour ColourOf(IReadOnlyList<float> parts) => parts is [var r, var g, var b, var a, ..] ? new Colour(r, g, b, a) : Colour.White;
}
