/*
 * Renders item icons from 3D models as square PNG images with a transparent background. Looking up
 * a name in All gives a function, and calling it gets the model and passes it to Weapon, Thing or
 * Worn, which choose the surfaces and the rotation. All three end in Take, which measures the
 * rotated model, sets the camera distance so that it fits, and draws it with a Painter. Edged then
 * puts the dark outline behind the result. Nothing is kept between calls, so asking for the same
 * icon twice renders it twice.
 */
using System.Numerics;
using SkiaSharp;

namespace ModelMaker;

/// <summary>Draws the icons of all items from their models.</summary>
public static class ItemIcons
{
    /// <summary>The size in pixels. Icons have two pixels per UI unit, and item slots show them at 48 units.</summary>
    const int Size = 96;

    /// <summary>
    /// The values are functions, so creating the dictionary renders nothing, and the cost of an
    /// icon is paid only when its function is called.
    /// </summary>
    public static readonly IReadOnlyDictionary<string, Func<byte[]>> All = new Dictionary<string, Func<byte[]>>
    {
        ["sword_ferry"] = () => Weapon(Weapons.FerryBlade()), ["sword_lamp"] = () => Weapon(Weapons.LampBlade()), ["sword_moon"] = () => Weapon(Weapons.MoonBlade()),
        ["bow_ash"] = () => Weapon(Weapons.AshBow(), 90), ["bow_maple"] = () => Weapon(Weapons.MapleBow(), 90), ["bow_heron"] = () => Weapon(Weapons.HeronBow(), 90),
        ["coat_traveller"] = () => Worn("male_traveller"), ["coat_silk"] = () => Worn("male_silk"),
        ["cloak_fern"] = () => Worn("ranger_female_fern"), ["cloak_maple"] = () => Worn("ranger_female_maple"), ["dress"] = () => Worn("female_festival"),
        ["flask_red"] = () => Thing(ItemModels.Flask(0xD8402E)), ["flask_blue"] = () => Thing(ItemModels.Flask(0x3C7FD0)),
        ["gem_ember"] = () => Thing(ItemModels.Gem(0xF0562E, 6)), ["gem_jade"] = () => Thing(ItemModels.Gem(0x3FC088, 8, 0.7f)), ["gem_tear"] = () => Thing(ItemModels.Gem(0x4A9CF0, 5, 1.25f)),
        ["gem_ember_great"] = () => Thing(ItemModels.Gem(0xFF8A2A, 10, 1.1f)), ["gem_jade_great"] = () => Thing(ItemModels.Gem(0x58E0B0, 12, 0.85f)),
        ["gem_tear_great"] = () => Thing(ItemModels.Gem(0x8AD0FF, 7, 1.35f)),
        ["dust"] = () => Thing(ItemModels.Dust()), ["crystal"] = () => Thing(ItemModels.Crystal()), ["iron"] = () => Thing(ItemModels.Iron(), 35),
        ["stone_moss"] = () => Thing(ItemModels.MossStone()), ["spore_cap"] = () => Thing(ItemModels.SporeCap(), 8), ["heart"] = () => Thing(ItemModels.Heart(), 8),
        ["hat_straw"] = () => Thing(ItemModels.StrawHat()), ["crown_jade"] = () => Thing(ItemModels.Crown()), ["belt_woven"] = () => Thing(ItemModels.Belt(), 35),
        ["boots_road"] = () => Thing(ItemModels.Boots(0x8A5A38, 0xC9A35B)), ["boots_reed"] = () => Thing(ItemModels.Boots(0x2F8F8B, 0xF6EEDC)),
        ["bracers"] = () => Thing(ItemModels.Bracers(), 12), ["pendant"] = () => Thing(ItemModels.Pendant(), 5),
        ["ring_copper"] = () => Thing(ItemModels.FingerRing(0xC87A4A, 0xE8B080, 0.05f), 8), ["ring_water"] = () => Thing(ItemModels.FingerRing(0xDCE6F4, 0x3C9CE8, 0.10f), 8),
        ["moonleaf"] = () => Thing(Finds.All["moonleaf"]()), ["ember_cap"] = () => Thing(Finds.All["ember_cap"](), 12), ["star_ore"] = () => Thing(Finds.All["star_ore"](), 12),
        ["pearl"] = () => Thing(Finds.All["pearl"](), 12),
        ["whistle"] = () => Thing(ItemModels.Whistle(), 10),
    };

    /// <summary>
    /// Draws a weapon diagonally, with the point at the top. It is widened, because at its real proportions it would be too thin for an icon.
    /// </summary>
    static byte[] Weapon(Model model, float turn = 0) =>
        Take(model.Surfaces, model, Matrix4x4.CreateScale(2.4f, 1, 2.4f) * Matrix4x4.CreateRotationY(turn * MathF.PI / 180) * Matrix4x4.CreateRotationZ(MathF.PI / 4.4f), 0);

    /// <summary>
    /// Turns the model about 20 degrees around the vertical axis. Take then tips its top towards
    /// the camera by the given angle, so a larger angle shows more of the upper side.
    /// </summary>
    static byte[] Thing(Model model, float above = 22) => Take(model.Surfaces, model, Matrix4x4.CreateRotationY(-0.35f), above);

    /// <summary>Draws clothes without a wearer.</summary>
    static byte[] Worn(string name)
    {
        // The model must have a skeleton, because the parts to leave out are recognised by their
        // bones.
        var model = Studio.Models[name]();
        // One flag per bone, in the order of the skeleton, so the bone indices in the vertex
        // weights can be used on it directly. Names are compared by their beginning, so one entry
        // covers all bones that share it.
        var bare = model.Skeleton!.Bones.Select(static bone => bone.Name.StartsWith("Head", StringComparison.Ordinal) || bone.Name.StartsWith("Hair", StringComparison.Ordinal)
            || bone.Name.StartsWith("Neck", StringComparison.Ordinal) || bone.Name.StartsWith("Hand", StringComparison.Ordinal) || bone.Name.StartsWith("Finger", StringComparison.Ordinal)
            || bone.Name.StartsWith("Thumb", StringComparison.Ordinal) || bone.Name.StartsWith("Foot", StringComparison.Ordinal) || bone.Name.StartsWith("Toe", StringComparison.Ordinal)
            || bone.Name.StartsWith("Calf", StringComparison.Ordinal) || bone.Name.StartsWith("Shin", StringComparison.Ordinal)).ToArray();
        var clothes = new List<Surface>();
        foreach (var worn in model.Surfaces)
        {
            var part = new Surface(worn.Material);
            // All vertices are copied, even those that end up unused, so that the triangle indices
            // remain valid.
            part.Vertices.AddRange(worn.Vertices);
            // The first corner decides for the whole triangle. Triangles at the border of a bare
            // part are therefore kept or dropped whole, not cut.
            for (var i = 0; i < worn.Triangles.Count; i += 3)
                if (!bare[Strongest(worn.Vertices[worn.Triangles[i]].Weights)]) part.Triangle(worn.Triangles[i], worn.Triangles[i + 1], worn.Triangles[i + 2]);
            clothes.Add(part);
        }
        return Take(clothes, model, Matrix4x4.CreateRotationY(-0.3f), 4);
    }

    /// <summary>
    /// Returns the bone with the largest of the first three weights. In a tie the earlier one wins:
    /// shares of 0.4, 0.4 and 0.2 give A.
    /// </summary>
    static int Strongest(SkinWeights pull)
    {
        var share = pull.Share;
        return share.X >= share.Y && share.X >= share.Z ? pull.A : share.Y >= share.Z ? pull.B : pull.C;
    }

    /// <summary>Draws a model so that it fills the image, with a dark outline that is visible on any background.</summary>
    static byte[] Take(List<Surface> surfaces, Model model, Matrix4x4 placed, float above)
    {
        const float degrees = 12, filled = 0.90f;
        Vector3 low = new(float.MaxValue), high = new(float.MinValue);
        // The model is measured after all rotations, because they change its width and height in
        // the image.
        var lean = placed * Matrix4x4.CreateRotationX(above * MathF.PI / 180);
        // Goes through the triangles instead of the vertices, so the unused vertices that Worn
        // leaves behind do not enlarge the bounds.
        foreach (var s in surfaces)
            foreach (var i in s.Triangles)
            {
                var at = Vector3.Transform(s.Vertices[i].Position, lean);
                (low, high) = (Vector3.Min(low, at), Vector3.Max(high, at));
            }
        Vector3 middle = (low + high) / 2, size = high - low;
        // The distance at which the larger side takes up 90 % of the image, which leaves a margin
        // for the outline. A side of 1.8 gives 1.8 / 0.9 / 2 = 1, divided by the tangent of 6
        // degrees, so about 9.5. One angle is enough for both sides because the image is square.
        var away = MathF.Max(size.X, size.Y) / filled / 2 / MathF.Tan(degrees * MathF.PI / 360);
        // Half the depth is added so that the front of the bounds, not the middle, is at the
        // computed distance. Otherwise perspective could push near parts over the margin. The fog
        // starts so far away that it has no effect.
        var painter = new Painter(Size, Size, new View(new Vector3(0, 0, away + size.Z / 2), Vector3.Zero, degrees)
        {
            Sun = Vector3.Normalize(new Vector3(-0.5f, 0.8f, 0.9f)), SunColour = new(0.78f, 0.72f, 0.62f), SkyLight = new(0.72f, 0.76f, 0.84f), GroundLight = new(0.50f, 0.46f, 0.44f),
            FogStart = 1e6f, FogEnd = 2e6f,
        })
        { ShadowSize = 512 };
        // The shift to the origin comes last, because the middle was measured in the rotated
        // coordinates.
        painter.Add(model, surfaces, lean * Matrix4x4.CreateTranslation(-middle));
        return Edged(painter.Draw(cutOut: true));
    }

    static byte[] Edged(byte[] png)
    {
        using var thing = SKBitmap.Decode(png);
        using var picture = new SKBitmap(new SKImageInfo(Size, Size, SKColorType.Rgba8888, SKAlphaType.Premul));
        using var canvas = new SKCanvas(picture);
        // This filter draws only the shadow: the silhouette in a nearly black colour, blurred and
        // moved down by one pixel.
        using var edge = new SKPaint { ImageFilter = SKImageFilter.CreateDropShadowOnly(0, 1, 1.6f, 1.6f, new SKColor(12, 8, 8, 230)) };
        canvas.Clear(SKColors.Transparent);
        // The shadow must be drawn first. The picture then covers its inside, and only the blurred
        // rim remains visible as an outline.
        canvas.DrawBitmap(thing, 0, 0, SKSamplingOptions.Default, edge);
        canvas.DrawBitmap(thing, 0, 0, SKSamplingOptions.Default);
        canvas.Flush();
        return PngFile.Of(picture);
    }
}
