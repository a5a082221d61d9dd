using System.Numerics;
using SkiaSharp;

namespace ModelMaker;

/// <summary>
/// Renders the card images from the models and scenes. Each takes several seconds, so the results are stored as files. Render them again after
/// changing a character or a scene.
/// </summary>
public static class CardPictures
{
    const int Width = 480, Height = 624, HeadSize = 128;

    /// <summary>A card image.</summary>
    /// <param name="Name">The name of the file.</param>
    /// <param name="Place">The scene that is used as the background.</param>
    /// <param name="At">The point that the camera looks at. Its height is relative to the ground.</param>
    /// <param name="From">The position of the camera relative to <paramref name="At"/>: direction in degrees, distance and height.</param>
    /// <param name="Degrees">The field of view.</param>
    /// <param name="Who">
    /// The character in the image: its model, its rotation relative to the camera, and the animation clip and time that determine its pose. Null for
    /// images of places.
    /// </param>
    /// <param name="Head">The centre and size of the small square image, relative to the height of the full one.</param>
    sealed record Shot(string Name, string Place, Vector3 At, (float Yaw, float Away, float Above) From, float Degrees, (string Model, float Turn, string Clip, float Time)? Who, (float X, float Y, float Side) Head);

    static readonly Shot[] shots =
    [
        new("lamplighter", "lantern_lake", new(109, 1.25f, 68), (200, 3.4f, 0.1f), 34, ("lantern_keeper", 18, "idle", 0.4f), (0.36f, 0.37f, 0.36f)),
        new("bridge_guard", "lantern_lake", new(90, 1.2f, 62), (75, 3.5f, 0.25f), 34, ("male_traveller", -22, "idle", 0.2f), (0.37f, 0.30f, 0.34f)),
        new("wanderer", "lantern_lake", new(104, 1.2f, 58), (140, 3.4f, -0.1f), 34, ("player_male", 20, "attack_1", 0.1f), (0.35f, 0.30f, 0.36f)),
        new("blade_dancer", "lantern_lake", new(101, 1.15f, 66), (165, 3.4f, -0.1f), 34, ("player_female", 30, "attack_1", 0.25f), (0.37f, 0.37f, 0.34f)),
        new("fern_archer", "maple_pass", new(82, 1.2f, 26), (200, 3.4f, 0f), 34, ("ranger_female_fern", 25, "long_draw", 0.5f), (0.38f, 0.38f, 0.36f)),
        new("lantern_dancer", "lantern_lake", new(113, 1.15f, 70), (215, 3.4f, 0f), 34, ("female_festival", 12, "idle", 0.5f), (0.37f, 0.35f, 0.34f)),
        new("mossback", "lantern_lake", new(105, 1.1f, 103), (190, 5.2f, 0.6f), 34, ("mossback", 28, "idle", 0.3f), (0.38f, 0.33f, 0.46f)),
        new("sporeback", "maple_pass", new(86, 1.05f, 48), (170, 5.0f, 0.2f), 34, ("mossback_spitter", -25, "idle", 0.3f), (0.38f, 0.30f, 0.42f)),
        new("old_mossback", "maple_pass", new(70, 1.25f, 98), (205, 5.0f, -0.4f), 34, ("mossback_elder", 20, "idle", 0.4f), (0.38f, 0.30f, 0.42f)),
        new("warden", "moonlit_hollow", new(80, 1.2f, 62), (180, 5.0f, -0.5f), 34, ("mossback_warden", -18, "idle", 0.4f), (0.40f, 0.33f, 0.42f)),
        new("mistmane", "lantern_lake", new(97, 1.3f, 70), (60, 6.0f, 0.3f), 34, ("mount_mist", 55, "idle", 0.3f), (0.24f, 0.36f, 0.36f)),
        new("lantern_stag", "maple_pass", new(80, 1.35f, 60), (170, 5.2f, 0.1f), 34, ("mount_stag", -50, "idle", 0.3f), (0.60f, 0.32f, 0.34f)),
        new("lantern_lake", "lantern_lake", new(46, 1.5f, 62), (70, 36, 8), 36, null, (0.38f, 0.45f, 0.5f)),
        new("long_bridge", "lantern_lake", new(74, 2.5f, 64), (128, 24, 5), 44, null, (0.38f, 0.45f, 0.5f)),
        new("maple_pass", "maple_pass", new(80, 3, 86), (184, 38, 6), 34, null, (0.38f, 0.45f, 0.5f)),
        new("moonlit_hollow", "moonlit_hollow", new(80, 4, 60), (180, 30, 6), 50, null, (0.38f, 0.45f, 0.5f)),
    ];

    public static void Write(string cards, string heads, string? only = null)
    {
        var places = Studio.Places.ToDictionary(static place => place.Key, static place => new Lazy<(Place Place, Model Kit)>(() => place.Value() is var made ? (made, made.Kit()) : default));
        shots.Where(shot => only == null || only.Split(',').Contains(shot.Name)).AsParallel().WithDegreeOfParallelism(4).ForAll(shot =>
        {
            using var picture = SKBitmap.Decode(Take(shot, places[shot.Place].Value));
            using (var face = picture.Encode(SKEncodedImageFormat.Jpeg, 88)) File.WriteAllBytes(Path.Combine(cards, shot.Name + ".jpg"), face.ToArray());
            File.WriteAllBytes(Path.Combine(heads, "card_" + shot.Name + ".png"), HeadOf(picture, shot.Head));
        });
    }

    static byte[] Take(Shot shot, (Place Place, Model Kit) scene)
    {
        (var sin, var cos) = MathF.SinCos(shot.From.Yaw * MathF.PI / 180);
        var ground = scene.Place.Land.At(new Vector2(shot.At.X, shot.At.Z));
        var at = shot.At with { Y = ground + shot.At.Y };
        var painter = new Painter(Width, Height, View.Of(scene.Place.Air, at + new Vector3(sin * shot.From.Away, shot.From.Above, cos * shot.From.Away), at, shot.Degrees));
        painter.Add(scene.Place, scene.Kit);
        if (shot.Who is { } who)
        {
            var model = Studio.Models[who.Model]();
            var clips = Studio.Models[Mover(who.Model)]().Clips;
            painter.Add(model, Matrix4x4.CreateRotationY((shot.From.Yaw + who.Turn) * MathF.PI / 180) * Matrix4x4.CreateTranslation(at with { Y = ground }), clips.Find(clip => clip.Name == who.Clip) ?? clips[0], who.Time);
        }
        return painter.Draw();
    }

    /// <summary>Returns the model whose clips the given model uses.</summary>
    static string Mover(string model) => model.Split('_') switch
    {
        ["mount", ..] => "mount_mist",
        ["mossback", ..] => "mossback",
        ["ranger", var sex, ..] => $"ranger_{sex}",
        ["male" or "female", ..] and [var sex, ..] => $"player_{sex}",
        _ => model,
    };

    static byte[] HeadOf(SKBitmap picture, (float X, float Y, float Side) head)
    {
        var side = head.Side * Height;
        var part = SKRect.Create(head.X * Height - side / 2, head.Y * Height - side / 2, side, side);
        using var small = new SKBitmap(new SKImageInfo(HeadSize, HeadSize, SKColorType.Rgba8888, SKAlphaType.Opaque));
        using var canvas = new SKCanvas(small);
        using var image = SKImage.FromBitmap(picture);
        canvas.DrawImage(image, part, new SKRect(0, 0, HeadSize, HeadSize), new SKSamplingOptions(SKFilterMode.Linear, SKMipmapMode.Linear));
        canvas.Flush();
        return PngFile.Of(small);
    }
}
