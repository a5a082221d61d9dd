using System.Numerics;

namespace ModelMaker;

/// <summary>Contact sheets for checking a model: from all sides, a close-up of the face, or eight frames of a clip.</summary>
public static class Sheets
{
    public static byte[] Draw(Model model, string what)
    {
        if (model.Skeleton == null) return Turned(model, null, 4);
        return what switch
        {
            "turn" => Turned(model, model.Clips.FirstOrDefault(), 4),
            "face" => FaceOf(model),
            _ => Moments(model, model.Clips.Find(c => c.Name == what) ?? throw new ArgumentException($"{model.Name} has no clip {what}.")),
        };
    }

    /// <summary>Draws a rider in the saddle from several sides, while the mount stands still and at two moments of the gallop.</summary>
    public static byte[] Ride(Model rider, Model mount, List<Clip> paces)
    {
        var painter = new Painter(1800, 800, new View(new Vector3(0, 2.2f, 16), new Vector3(0, 1.25f, 0), 17));
        (float Yaw, string Rider, string Mount, float At)[] views = [(90, "ride_rest", "idle", 0), (180, "ride_rest", "idle", 0), (20, "ride_rest", "idle", 0), (90, "ride", "run", 0.1f), (60, "ride", "run", 0.3f)];
        for (var i = 0; i < views.Length; i++)
        {
            (var yaw, var sits, var goes, var at) = views[i];
            var placed = Matrix4x4.CreateRotationY(yaw * MathF.PI / 180) * Matrix4x4.CreateTranslation((2 - i) * 1.9f, 0, 0);
            var pace = paces.Single(c => c.Name == goes);
            painter.Add(mount, placed, pace, at);
            painter.Add(rider, Painter.Posed(mount.Skeleton!, pace, at)[mount.Skeleton!["bone_guadian"]] * placed, rider.Clips.Single(c => c.Name == sits), at);
        }
        return painter.Draw();
    }

    /// <summary>Draws a scene from the given camera position. By default, the camera is above and behind the place where players enter.</summary>
    public static byte[] Draw(Place place, float[] points)
    {
        if (points.Length < 6)
        {
            Vector3 at = new(place.Entry.X, place.Land.At(place.Entry), place.Entry.Y);
            points = [at.X, at.Y + 8, at.Z - 13, at.X, at.Y + 1, at.Z, 40];
        }
        var painter = new Painter(1280, 720, View.Of(place.Air, new(points[0], points[1], points[2]), new(points[3], points[4], points[5]),
            points.Length > 6 ? points[6] : 45));
        painter.Add(place, place.Kit());
        return painter.Draw();
    }

    static readonly Lock onlyOne = new();

    /// <summary>Draws the whole scene as a map, with north at the top. The camera is so far away that there is almost no perspective.</summary>
    public static byte[] FromAbove(Place place)
    {
        // This uses all cores and a lot of memory, so draw only one map at a time.
        using var _ = onlyOne.EnterScope();
        const float height = 2000;
        const int pixels = 512;
        var half = Land.Size / 2f;
        var eye = new Vector3(half, height, half);
        var view = View.Of(place.Air, eye, eye with { Y = 0, Z = half + 0.01f }, 2 * MathF.Atan(half / height) * 180 / MathF.PI);
        var painter = new Painter(pixels, pixels, view with { FogStart = height * 2, FogEnd = height * 3 });
        painter.Add(place, place.Kit());
        return painter.Draw();
    }

    static (Vector3 Centre, Vector3 Size) Box(Model model)
    {
        Vector3 low = new(float.MaxValue), high = new(float.MinValue);
        foreach (var v in model.Surfaces.SelectMany(s => s.Vertices)) (low, high) = (Vector3.Min(low, v.Position),
            Vector3.Max(high, v.Position));
        return ((low + high) / 2, high - low);
    }

    static byte[] Turned(Model model, Clip? clip, int views)
    {
        (var centre, var size) = Box(model);
        float wide = Math.Max(size.X, size.Z) * (clip == null ? 1.1f : 0.78f), high = Math.Max(size.Y * 1.12f, wide * views * 0.5f);
        var painter = new Painter(1500, 900, new View(new Vector3(0, centre.Y + high * 0.35f, high * 3.1f), new Vector3(0, centre.Y, 0),
            20));
        for (var i = 0; i < views; i++)
        {
            var yaw = new[] { 0, 45, 90, 180 }[i] * MathF.PI / 180;
            painter.Add(model, Matrix4x4.CreateRotationY(yaw) * Matrix4x4.CreateTranslation(((views - 1) / 2f - i) * wide, 0, 0), clip);
        }
        return painter.Draw();
    }

    static byte[] FaceOf(Model model)
    {
        var head = model.Skeleton!.Bones[model.Skeleton["Head"]].At + new Vector3(0, 0.05f, 0);
        var painter = new Painter(1200, 700, new View(new Vector3(0, head.Y + 0.05f, 2.0f), head with { Z = 0 }, 18));
        for (var i = 0; i < 3; i++)
            painter.Add(model, Matrix4x4.CreateRotationY(new[] { 0, 40,
                100 }[i] * MathF.PI / 180) * Matrix4x4.CreateTranslation((1 - i) * 0.34f, 0, 0), model.Clips[0]);
        return painter.Draw();
    }

    static byte[] Moments(Model model, Clip clip)
    {
        var scale = Box(model).Size.Y / 1.7f;
        var painter = new Painter(1800, 560, new View(new Vector3(0, 1.2f, 9) * scale, new Vector3(0, 0.85f, 0) * scale, 14.5f));
        for (var i = 0; i < 8; i++)
            painter.Add(model, Matrix4x4.CreateRotationY(60 * MathF.PI / 180) * Matrix4x4.CreateTranslation((3.5f - i) * 0.9f * scale, 0,
                0), clip, clip.Length * i / (clip.Loops ? 8 : 7));
        return painter.Draw();
    }
}
