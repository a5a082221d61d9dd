/*
 * Brings the login scene from night to its own dusk while lanterns light up outwards from one in
 * close-up. Begin loads the scene, records its present sky and light as the target, defines the
 * night colours and prepares the title. Show blends the two palettes by the time in the shot.
 * Before the end, the haze, the swing and the added reflection fade to nothing and the title is
 * fully visible.
 */
using Engine;
using WidgetKit;

namespace FilmMaker;

/// <summary>The last shot. A single lantern is lit again, and the night turns into the dusk of the login scene.</summary>
sealed class LightShot(Stage stage) : Shot(stage, 6.4f)
{
    const float Lit = 0.7f;

    readonly List<Lamp> lanterns = [];
    Sky night, dusk;
    Widget? title;
    HDREffect? glow;
    Material? mirrored;
    Quaternion rest;

    /// <summary>The colours of the sky and the light, which change with the time of day.</summary>
    readonly record struct Sky(Colour Top, Colour Middle, Colour Low, Colour Cloud, Colour Sun, Colour Ambient, Colour Ground, Colour Fog)
    {
        static Light Light => SceneObject.Find("DengLuRoot/mainlight")!.Get<Light>()!;
        static Material Air => RenderSettings.Sky!;

        public static Sky Present => new(Air.GetColour("_Top"), Air.GetColour("_Middle"), Air.GetColour("_Low"), Air.GetColour("_Cloud"), Light.Colour, RenderSettings.Ambient,
            RenderSettings.AmbientGround, RenderSettings.FogColour);

        /// <summary>
        /// Blends from this palette at 0 to the other at 1 and writes the result into the live
        /// scene. The two palettes themselves stay as they are.
        /// </summary>
        public void Show(Sky other, float share)
        {
            Air.Set("_Top", Colour.Lerp(Top, other.Top, share));
            Air.Set("_Middle", Colour.Lerp(Middle, other.Middle, share));
            Air.Set("_Low", Colour.Lerp(Low, other.Low, share));
            Air.Set("_Cloud", Colour.Lerp(Cloud, other.Cloud, share));
            Light.Colour = Colour.Lerp(Sun, other.Sun, share);
            (RenderSettings.Ambient, RenderSettings.AmbientGround, RenderSettings.FogColour) =
                (Colour.Lerp(Ambient, other.Ambient, share), Colour.Lerp(Ground, other.Ground, share), Colour.Lerp(Fog, other.Fog, share));
        }
    }

    public override void Begin()
    {
        // Number 0 also makes Stage.Frame leave the orthographic cameras on.
        Stage.Enter("Login", 0);
        foreach (var r in SceneObject.Find("DengLuRoot/floating_lantern")!.GetAllInTree<MeshRenderer>(true)) lanterns.Add(new Lamp(r.Object, new(0f, 0.2f, 0f), 0.8f));
        lanterns.Add(new Lamp(SceneObject.Find("DengLuRoot/pavilion")!.GetInTree<MeshRenderer>(true)!.Object, new(0f, 2.4f, 0f), 1.2f));
        var first = new Vector3(61.8f, 4f, 49.2f);
        // Index 0 becomes the lantern nearest the close-up, and the index sets the lighting order
        // in Show.
        lanterns.Sort((a, b) => Vector3.Distance(a.Place, first).CompareTo(Vector3.Distance(b.Place, first)));
        (var below, mirrored) = Lamp.Glow(0.6f);
        below.Transform.Position = lanterns[0].Place - new Vector3(0f, 0.7f, 0f);
        rest = lanterns[0].Thing.Transform.LocalRotation;
        glow = Stage.Camera.Object.Add<HDREffect>();
        // Has to be read before the first Show, which overwrites these same values.
        dusk = Sky.Present;
        night = new(Hex(0x0A1029), Hex(0x16214A), Hex(0x2A3968), Hex(0x34436E, 0.8f), Hex(0x141A30), Hex(0x2C3860), Hex(0x1C2238), Hex(0x202C50));
        ShowTitle();
    }

    static Colour Hex(uint rgb, float alpha = 1f) => new((rgb >> 16) / 255f, (rgb >> 8 & 255) / 255f, (rgb & 255) / 255f, alpha);

    /// <summary>Shows the game's title in the same way as the login.</summary>
    void ShowTitle()
    {
        EngineObject.DestroyNow(SceneObject.Find("Login")!);
        var screen = SceneObject.Find("UI Root/Start/Loading")!.Transform;
        // Windows of the previous scenes are still open, so hide them.
        foreach (var eye in SceneObject.FindAllTagged("UIMainCarema"))
            if (eye.Transform.Parent.Lives(out var root) && root != screen.Parent!.Parent) root.Object.Active = false;
        // Only direct children are switched off, so the parts inside Logo stay as they are.
        foreach (var part in screen.Object.GetAllInTree<Transform>(true))
            if (part.Parent == screen && part.Object.Name != "Logo") part.Object.Active = false;
        screen.Object.Active = true;
        if (SceneObject.Find("UI Root/Start/Notice").Lives(out var question)) question.Active = false;
        var logo = screen.Find("Logo")!;
        logo.LocalPosition = new(0f, 190f, 0f);
        title = logo.Object.Get<Widget>()!;
        (title.Width, title.Height) = (430, 170);
    }

    public override void Show(float at)
    {
        // The last frame of the shot has to match the first frame of the login.
        var (day, haze) = (Ease(1.9f, 5.2f, at), 1f - Ease(3.6f, 5.4f, at));
        night.Show(dusk, day);
        (glow!.bloomFactor, glow.darkFactor) = (0.9f * haze, 0.2f * haze);
        for (var i = 0; i < lanterns.Count; i++)
        {
            // Lantern 0 lights at 0.7 s. The others follow 0.14 s apart, number 1 at 2.44 s and
            // number 10 at 3.7 s.
            var since = at - (i == 0 ? Lit : 2.3f + 0.14f * i);
            // Set before Burn, because the Light setter reads Haze.
            lanterns[i].Haze = haze;
            // Reduce the brightness in the close-up, where the lantern would look white.
            var full = i == 0 ? 0.68f + 0.32f * Ease(1.2f, 3.2f, at) : 1f;
            // The second term is a brief flare. Its last Ease has reversed bounds, so it falls
            // from 1 to 0. At since = 0.2 the sum is 0.5 + 0.3 = 0.8, at 0.4 about 1.24, and from
            // 0.8 on it is 1.
            lanterns[i].Burn(at, full * (Ease(0f, 0.4f, since) + 0.3f * Ease(0f, 0.2f, since) * Ease(0.8f, 0.2f, since)));
        }
        // Uses the light that the loop has just set, so the reflection flickers with the lantern.
        mirrored!.Colour = Lamp.Warm * (0.6f * lanterns[0].Light * haze);
        lanterns[0].Thing.Transform.LocalRotation = Quaternion.FromEuler(2.5f * haze * MathF.Sin(at * 1.9f), 0f, 2f * haze * MathF.Sin(at * 1.3f)) * rest;
        title!.Alpha = Ease(4.2f, 5.4f, at);
        // The camera arrives at 5.9 s and holds still for the last half second.
        var t = Ease(0.8f, 5.9f, at);
        Stage.Look(Vector3.Lerp(new(64.6f, 4.75f, 48.9f), new(91f, 6.9f, 51.5f), t), Vector3.Lerp(new(59.8f, 4.5f, 50f), new(47f, 6.55f, 63.3f), t), 36f);
    }
}
