using System.Numerics;
using SkiaSharp;

namespace ModelMaker;

/// <summary>Recoloured clothes for the player characters, and villagers made from the same models. They use the animations of the original models.</summary>
public static class Clothes
{
    /// <summary>Returns a new colour. Hues are from 0 to 360, saturation and brightness from 0 to 1.</summary>
    delegate (float Hue, float Saturation, float Brightness) Dye(float hue, float saturation, float brightness);

    /// <summary>
    /// The player models, with the range of hues of their main fabric. Only these hues are recoloured, so gold, leather and skin keep their colours.
    /// </summary>
    static readonly (string Figure, Func<Model> Make, float From, float To)[] figures =
    [
        ("male", () => Studio.Male.Value, 205, 262), ("female", () => Studio.Female.Value, 158, 202),
        ("ranger_male", () => Studio.RangerMale.Value, 95, 175), ("ranger_female", () => Studio.RangerFemale.Value, 95, 175),
    ];

    static readonly (string Cloth, bool ForRangers, bool ForOthers, Dye Dye)[] cloths =
    [
        ("traveller", false, true, static (_, s, v) => (27, s * 0.62f, v * 0.92f)),
        ("silk", false, true, static (_, s, v) => (285, s * 0.14f, 0.62f + v * 0.38f)),
        ("fern", true, false, static (_, s, v) => (72, s * 0.85f, MathF.Min(1, v * 1.35f))),
        ("maple", true, false, static (_, s, v) => (12, MathF.Min(1, s * 1.15f), MathF.Min(1, v * 1.75f))),
        // Players can choose the colour of the festival clothes, so their texture is pale and the game tints it.
        ("festival", true, true, static (_, s, v) => (330, s * 0.35f, 0.45f + v * 0.55f)),
    ];

    const string Dyed = "festival";

    public static IEnumerable<KeyValuePair<string, Func<Model>>> All =>
        from figure in figures
        from cloth in cloths
        where figure.Figure.StartsWith("ranger", StringComparison.Ordinal) ? cloth.ForRangers : cloth.ForOthers
        let name = $"{figure.Figure}_{cloth.Cloth}"
        select KeyValuePair.Create(name, () => Make(name, figure.Make(), figure.From, figure.To, cloth.Dye, cloth.Cloth == Dyed));

    /// <summary>Makes the ferryman, a traveller with a straw hat.</summary>
    public static Model Ferryman()
    {
        var man = Villager(0, "ferryman", cloths[0].Dye, static (_, s, v) => (220, s * 0.12f, 0.5f + v * 0.8f));
        var hat = new Tailor(man.Skeleton!, Build.Man);
        hat.Body.Append(man.Surfaces.Single(), Matrix4x4.Identity, Vector4.One);
        hat.Body.Paint = Palette.Hex(0xD9B56C);
        hat.StrawHat(Hero.Plain, 0.14f);
        man.Surfaces[0] = hat.Body;
        return man;
    }

    public static Model Herbalist() => Villager(1, "herbalist", cloths[1].Dye, static (_, s, v) => (33, 0.35f + s * 0.6f, v * 2.1f));
    public static Model Watcher() => Villager(2, "watcher", static (_, s, v) => (218, s * 0.75f, v * 1.25f), static (_, s, v) => (44, s * 0.7f, v * 2.1f));
    public static Model Apprentice() => Villager(3, "apprentice", static (_, s, v) => (282, s * 0.7f, v * 1.5f), static (_, s, v) => (255, s * 0.3f, v * 0.5f));

    /// <summary>Makes a villager from a player model. The hair has a different colour so that players do not meet their double.</summary>
    static Model Villager(int figure, string name, Dye cloth, Dye hair)
    {
        var (_, make, from, to) = figures[figure];
        return Make(name, make(), from, to, cloth, takesDye: false, hair);
    }

    static Model Make(string name, Model figure, float from, float to, Dye dye, bool takesDye, Dye? hair = null)
    {
        var worn = new Model(name) { Skeleton = figure.Skeleton, Held = figure.Held };
        worn.Surfaces.AddRange(figure.Surfaces);
        var paint = figure.Paints.Single();
        var (cloth, mask) = Paint(figure.Pictures[paint.Picture!], from, to, dye, hair);
        worn.Pictures[name + ".png"] = cloth;
        if (takesDye) worn.Pictures[name + "_mask.png"] = mask;
        worn.Paints.Add(!takesDye ? new Paint(paint.Name, name + ".png") { Extras = paint.Extras }
            : new Paint(paint.Name, name + ".png") { Extras = new(paint.Extras) { ["dye_on"] = "" }, DyeMask = name + "_mask.png" });
        return worn;
    }

    /// <summary>Returns the recoloured texture, and a mask of the areas that can be dyed: red for hair, green for cloth.</summary>
    static (byte[] Sheet, byte[] Mask) Paint(byte[] png, float from, float to, Dye dye, Dye? hairDye)
    {
        using var sheet = SKBitmap.Decode(png, new SKImageInfo(Wardrobe.Size, Wardrobe.Size, SKColorType.Rgba8888, SKAlphaType.Opaque));
        var pixels = sheet.Pixels;
        var mask = new SKColor[pixels.Length];
        for (var y = 0; y < sheet.Height; y++)
            for (var x = 0; x < sheet.Width; x++)
            {
                var i = y * sheet.Width + x;
                pixels[i].ToHsv(out var h, out var s, out var v);
                (s, v) = (s / 100, v / 100);
                // The face and hair are in the upper left of every texture.
                bool isHead = y < 480 && x < 704, isHair = isHead && x >= 480;
                var share = isHead ? 0 : Within(h, from, to) * Math.Clamp((s - 0.10f) * 8, 0, 1);
                mask[i] = new SKColor((byte)(isHair ? 255 : 0), (byte)(share * 255), 0);
                if (isHair && hairDye != null) pixels[i] = In(hairDye);
                else if (share > 0) pixels[i] = Mix(pixels[i], In(dye), share);

                SKColor In(Dye dye)
                {
                    var (hue, saturation, brightness) = dye(h, s, v);
                    return SKColor.FromHsv(hue, saturation * 100, MathF.Min(1, brightness) * 100);
                }
            }
        return (PngFile.Of(pixels, sheet.Width), PngFile.Of(mask, sheet.Width));
    }

    /// <summary>Returns 1 for hues within the range, decreasing to 0 over a few degrees outside of it.</summary>
    static float Within(float hue, float from, float to) => Math.Clamp(1 - MathF.Max(from - hue, hue - to) / 8, 0, 1);

    static SKColor Mix(SKColor a, SKColor b, float share) =>
        new((byte)float.Lerp(a.Red, b.Red, share), (byte)float.Lerp(a.Green, b.Green, share), (byte)float.Lerp(a.Blue, b.Blue, share));
}
