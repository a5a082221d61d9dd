/*
 * Builds one screen of six panels with fifty widgets each in a headless run and times
 * Panel.UpdateAll on it, first with ten labels changing before each update and then with none. All
 * results use the same screen, so the updates before the first timing keep the cost of building it
 * out of the numbers. MakeScreen returns the labels in the order it creates them, and Change picks
 * from that list by index.
 */
using Engine;
using WidgetKit;

namespace Benchmarks;

/// <summary>The CPU time per frame of a screen full of widgets, excluding drawing.</summary>
public sealed class KitBenchmarks : IBenchmark
{
    /// <summary>
    /// The names of the results contain the totals as plain text (6 * 50 = 300 widgets, 10
    /// changing), so they must be edited together with these values.
    /// </summary>
    const int Windows = 6, WidgetsEach = 50, Changing = 10, Frames = 200;

    public string Group => "kit";

    public void Run(Results results)
    {
        using var run = Headless.Create();
        KitFont.Default = new KitFont(new FontFace(File.ReadAllBytes("/usr/share/fonts/truetype/wqy/wqy-microhei.ttc")));
        var root = MakeRoot();
        var labels = MakeScreen(root);
        Panel.UpdateAll();
        run.Step();
        Panel.UpdateAll();

        // Declared outside the timed action, so the count goes on if the action runs more than
        // once. Each call of Change then gets a new frame number and writes new numbers.
        var frame = 0;
        var time = Results.Milliseconds(() =>
        {
            for (var i = 0; i < Frames; i++)
            {
                Change(labels, frame++);
                Panel.UpdateAll();
            }
        }) / Frames;
        results.Report("300 widgets, 10 of them changing", time, "ms");
        results.Report("300 widgets, none of them changing", Results.Milliseconds(() =>
        {
            for (var i = 0; i < Frames; i++) Panel.UpdateAll();
        }) / Frames, "ms");
        results.Report("draw calls for 300 widgets", Panel.All.Sum(static p => p.DrawCalls.Count), "");
        results.Report("bytes allocated while nothing changes", Results.AllocatedBytes(Panel.UpdateAll), "bytes");
    }

    static void Change(List<Label> labels, int frame)
    {
        // Each window has 16 labels, so steps of 7 reach indices 0 to 63, which lie in the first
        // four windows. The last two windows stay unchanged. A label's number grows by 31 from one
        // frame to the next, so its text is different each time.
        for (var i = 0; i < Changing; i++) labels[i * 7].Text = (frame * 31 + i * 977).ToString();
    }

    static SceneObject MakeRoot()
    {
        var root = new SceneObject("UI Root");
        root.Add<KitRoot>();
        var eye = new SceneObject("Camera");
        eye.Transform.SetParent(root.Transform, false);
        var camera = eye.Add<Camera>();
        (camera.Orthographic, camera.OrthographicSize, camera.Near) = (true, 1f, -10f);
        eye.Add<KitCamera>();
        return root;
    }

    static List<Label> MakeScreen(SceneObject root)
    {
        var atlas = new Atlas("signs", [new AtlasSprite { Name = "sign", Width = 32, Height = 32, Border = new Vector4(8f, 8f, 8f, 8f) }]);
        atlas.SetPixels(32, 32, new byte[32 * 32 * 4]);
        var labels = new List<Label>();
        for (var w = 0; w < Windows; w++)
        {
            var window = Child(root, w * 180 - 450, 0);
            window.Add<Panel>().Depth = w;
            for (var i = 0; i < WidgetsEach; i++)
            {
                // Five columns and ten rows: widget 49 is at x = 4 * 30 = 120 and y = 9 * 40 - 200
                // = 160. The division must stay an integer division to form rows.
                var o = Child(window, i % 5 * 30, i / 5 * 40 - 200);
                // Gives 16 labels and 34 sprites per window. The depth is i for both kinds, so
                // each label comes between sprites in depth order.
                if (i % 3 == 2)
                {
                    var label = o.Add<Label>();
                    (label.FontSize, label.Overflow, label.Effect, label.Depth, label.Text) = (16, Overflow.Free, TextEffect.Outline, i, $"{i * 1234}");
                    labels.Add(label);
                }
                else
                {
                    var sprite = o.Add<Sprite>();
                    (sprite.Atlas, sprite.SpriteName, sprite.Depth) = (atlas, "sign", i);
                }
            }
        }
        return labels;
    }

    static SceneObject Child(SceneObject parent, float x, float y)
    {
        var o = new SceneObject("Widget");
        o.Transform.SetParent(parent.Transform, false);
        o.Transform.LocalPosition = new Vector3(x, y, 0f);
        return o;
    }
}
