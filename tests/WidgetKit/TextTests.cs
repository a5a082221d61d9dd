/*
 * Checks how labels measure, wrap, shorten, draw and gradually reveal text, and how fonts manage
 * the pages that hold their characters. Each test that needs a label opens its own KitStage, gets
 * the label from Make, and reads layout results at once or steps the stage first when it needs
 * drawn output. Many expected numbers rest on Chinese characters being as wide as the font size,
 * so a change to the real fonts can break them.
 */
using ContentBuilder.Fonts;
using Engine;
using Rules;
using WidgetKit;

namespace WidgetKitTests;

/// <summary>These tests use the game's real fonts.</summary>
public class TextTests
{
    /// <summary>
    /// The size matters to modes that keep a width or height. With Overflow.Free the label takes
    /// the size of its text instead, so the default of 100 × 100 is soon replaced.
    /// </summary>
    static Label Make(KitStage stage, Overflow overflow, int size = 20, int width = 100, int height = 100)
    {
        var label = stage.Add<Label>();
        (label.FontSize, label.Overflow, label.Alignment) = (size, overflow, TextAlignment.Left);
        label.SetSize(width, height);
        return label;
    }

    [Fact]
    public void Sizes_are_updated_as_soon_as_the_text_is_set()
    {
        using var stage = new KitStage();
        var label = Make(stage, Overflow.Free);
        label.Text = "灯湖";
        // Two characters at size 20 are 40 units wide. The heights here and below match one and
        // two lines of 23.2 units, rounded up: 23.2 gives 24 and 46.4 gives 47.
        Assert.Equal((40, 24), (label.Width, label.Height));
        label.Text = "灯湖\n灯湖夜泊";
        Assert.Equal((80, 47), (label.Width, label.Height));
        // Colour tags with six or eight digits take no space and are missing from PlainText, and
        // so is the last [-], which has no tag left to close.
        label.Text = "[FFD070]灯湖[-][00000080]夜泊[-][-]";
        Assert.Equal((80, "灯湖夜泊"), (label.Width, label.PlainText));
        label.Text = "[x] 灯";
        Assert.Equal("[x] 灯", label.PlainText);
        label.FontSize = 0;
        Assert.Equal(Vector2.Zero, label.PrintedSize);

        var font = KitFont.Default!;
        Assert.Equal(font.PrintedSize("灯").x, font.PrintedSize("\u3000").x);
        Assert.True(font.PrintedSize(" ").y > 20f);
        // Spaces are not merged: the second one adds its full width.
        Assert.Equal(font.PrintedSize("a  b").x, font.PrintedSize("a b").x + font.PrintedSize(" ").x, 0.01f);
    }

    /// <summary>When a window is scaled up, its labels pass through many font sizes, each with its own characters.</summary>
    [Fact]
    public void Characters_in_unused_sizes_are_freed()
    {
        using var stage = new KitStage();
        var label = Make(stage, Overflow.Free);
        label.Text = "The quick brown fox jumps over the lazy dog";
        // Weak references, so that this list does not itself keep the pages alive.
        var pages = new List<WeakReference>();
        for (var size = 200; size < 380; size += 4)
        {
            label.FontSize = size;
            stage.Run.Step();
            Note(label, pages);
        }
        GC.Collect();
        // The lower bound proves that the 45 sizes really went through several pages, without
        // which the next check would mean little. The label still uses its last page, so at least
        // one must survive.
        Assert.InRange(pages.Count, 4, 20);
        Assert.InRange(pages.Count(static p => p.IsAlive), 1, 2);

        // Without inlining, the strong references to textures stay in this method's own stack
        // frame and are gone before the garbage collection. In the test's frame they could keep a
        // page alive.
        [System.Runtime.CompilerServices.MethodImpl(System.Runtime.CompilerServices.MethodImplOptions.NoInlining)]
        static void Note(Label label, List<WeakReference> pages)
        {
            if (!pages.Exists(p => ReferenceEquals(p.Target, label.Texture))) pages.Add(new WeakReference(label.Texture));
        }
    }

    [Fact]
    public void Prerendered_characters_are_not_drawn_again()
    {
        using var stage = new KitStage();
        var label = Make(stage, Overflow.Free);
        (label.Effect, label.Text) = (TextEffect.Outline, "x");
        stage.Run.Step();
        // Prerender works in portions, one for each MoveNext, so it has to be run to its end.
        for (var work = KitFont.Default!.Prerender("Lantern"); work.MoveNext();) { }
        var drawn = KitFont.Default.Drawn;
        // These are the six different letters of "Lantern" in another order, so the count of drawn
        // characters must not rise.
        label.Text = "tLraen";
        stage.Run.Step();
        Assert.Equal(drawn, KitFont.Default.Drawn);
    }

    [Fact]
    public void Prerendering_never_replaces_visible_characters()
    {
        using var stage = new KitStage();
        var label = Make(stage, Overflow.Free);
        (label.FontSize, label.Text) = (200, "x");
        stage.Run.Step();
        var page = label.Texture;
        for (var work = KitFont.Default!.Prerender("The quick brown fox jumps over the lazy dog, PACKING MY BOX WITH FIVE DOZEN JUGS"); work.MoveNext();) { }
        label.Text = "xyz";
        stage.Run.Step();
        // The visible "x" was drawn on this page first. Prerendering many more characters must
        // leave the label on it, even when "y" and "z" are added.
        Assert.Same(page, label.Texture);
    }

    [Fact]
    public void The_alignment_follows_a_pivot_that_changes_after_the_text_was_measured()
    {
        using var stage = new KitStage();
        var label = Make(stage, Overflow.Clamp);
        (label.Alignment, label.Text) = (TextAlignment.Automatic, "灯湖");
        // The label stays 100 wide, so the start of the 40 units of text reveals the alignment:
        // centred text starts at -20, while left-aligned text would start at -50. With the right
        // pivot the label spans -100 to 0, and right-aligned text starts at -40.
        Assert.Equal(-20f, label.PlaceOf(0).x, 0.01f);
        label.Pivot = Pivot.Right;
        Assert.Equal(-40f, label.PlaceOf(0).x, 0.01f);
    }

    /// <summary>
    /// A width of 81 holds four characters of 20 units. In the second case the comma would begin
    /// the next line, so the character before it moves down too. Latin words break after a space,
    /// which stays on the upper line, and only a word wider than the label is split.
    /// </summary>
    [Theory]
    [InlineData("灯湖夜泊听雨", 81, "灯湖夜泊|听雨")]
    [InlineData("灯湖夜泊，听雨", 81, "灯湖夜|泊，听雨")]
    [InlineData("「灯湖」夜泊「听", 101, "「灯湖」夜|泊「听")]
    [InlineData("The quick brown fox", 100, "The quick |brown fox")]
    [InlineData("Incomprehensibilities", 100, "Incompreh|ensibilities")]
    [InlineData("灯湖 Lantern 夜泊", 100, "灯湖 |Lantern 夜|泊")]
    [InlineData("a\n\nb", 100, "a||b")]
    public void Lines_wrap_where_readers_expect(string text, int width, string expected)
    {
        using var stage = new KitStage();
        var label = Make(stage, Overflow.GrowHeight, width: width);
        label.Text = text;
        var lines = expected.Split('|');
        Assert.Equal(lines.Length, label.LineCount);
        // At the start of a line, the caret position is back at the left edge.
        var at = 0;
        foreach (var line in lines)
        {
            if (line.Length > 0) Assert.Equal(label.LocalEdges.x, label.PlaceOf(at).x, 0.01f);
            // A line break in the text belongs to no expected line and is skipped here. For
            // "a\n\nb" the lines start at 0, 2 and 3.
            at += line.Length + (at + line.Length < text.Length && text[at + line.Length] == '\n' ? 1 : 0);
        }
    }

    [Theory]
    [InlineData(Overflow.Shrink)]
    [InlineData(Overflow.Clamp)]
    [InlineData(Overflow.Ellipsis)]
    [InlineData(Overflow.GrowHeight)]
    public void Text_stays_within_its_area(Overflow overflow)
    {
        using var stage = new KitStage();
        var label = Make(stage, overflow, width: 160, height: 50);
        label.Text = "灯火阑珊处，有人等你归来。 Somebody waits where the lanterns burn low, by the lake.";
        Assert.True(label.PrintedSize.x <= 160.5f);
        Assert.Equal(160, label.Width);
        // Only GrowHeight may change the height here. The other modes keep 50, and their printed
        // text may exceed that by a small tolerance.
        if (overflow == Overflow.GrowHeight) Assert.Equal(MathF.Ceiling(label.PrintedSize.y), label.Height);
        else Assert.True(label.PrintedSize.y <= 55f && label.Height == 50);
    }

    [Theory]
    [InlineData("The quick brown fox", "The quick...")]
    [InlineData("灯湖夜泊听雨", "灯湖夜泊...")]
    [InlineData("The quick", "The quick")]
    [InlineData("[C9A35B]The quick[-]", "The quick")]
    [InlineData("\nThe quick", "")]
    public void Dots_replace_text_that_does_not_fit(string text, string shown)
    {
        using var stage = new KitStage();
        Label label = Make(stage, Overflow.Ellipsis, width: 110), whole = Make(stage, Overflow.Free);
        (label.MaximumLines, label.Text, whole.Text) = (1, text, shown);
        // The second label prints the expected result without limits, so no width has to be
        // written down. The dots count as printed characters, tags do not, and an empty first line
        // gets no dots.
        Assert.Equal((shown.Length, whole.PrintedSize.x), (label.PrintedCharacters, label.PrintedSize.x));
    }

    [Theory]
    [InlineData(960, 540)]
    [InlineData(1280, 720)]
    [InlineData(1920, 1080)]
    public void Characters_are_aligned_to_pixels_and_stay_inside_the_label(int width, int height)
    {
        using var stage = new KitStage(width, height);
        var label = Make(stage, Overflow.GrowHeight, width: 301);
        // A position off the pixel grid, so that the corners only land on whole pixels if the
        // drawing code moves them there.
        label.Transform.LocalPosition = new Vector3(13.3f, 7.7f, 0f);
        (label.Effect, label.Text) = (TextEffect.Outline, "灯湖之畔，侠客夜行。 Lanternlake 012");
        stage.Run.Step(2);
        var edges = label.LocalEdges;
        // The stage is 640 units high at each resolution, so a unit covers 0.84375 pixels at a
        // height of 540 and 1.6875 at 1080.
        var pixels = height / 640f;
        for (var i = 0; i < label.DrawCall!.Corners; i++)
        {
            var corner = label.DrawCall.CornerAt(i);
            Assert.Equal(corner.x * pixels, MathF.Round(corner.x * pixels), 0.02f);
            Assert.Equal(corner.y * pixels, MathF.Round(corner.y * pixels), 0.02f);
            // Corners include the label's position and LocalEdges does not, so the position is
            // subtracted. The 4 extra units leave room for the outline and the rounding.
            Assert.InRange(corner.x - 13.3f, edges.x - 4f, edges.z + 4f);
            Assert.InRange(corner.y - 7.7f, edges.y - 4f, edges.w + 4f);
        }
    }

    [Fact]
    public void A_typewriter_shows_one_character_after_another()
    {
        using var stage = new KitStage();
        var label = Make(stage, Overflow.Free);
        label.Text = "[FFD070]灯湖[-]夜泊";
        var writer = label.Object.Add<Typewriter>();
        writer.charsPerSecond = 10;
        var done = 0;
        writer.onFinished.Add(() => done++);
        var full = label.Width;
        stage.Run.Step(2, 0.05f);
        writer.Advance(0.15f);
        // At most 0.25 seconds have passed at 10 characters per second, so two of the four are
        // visible. The label already has its full width, so the layout does not shift while
        // typing. At the end, -1 means that no limit is left.
        Assert.Equal((2, full, 0), (label.VisibleCharacters, label.Width, done));
        stage.Run.Step(10, 0.05f);
        Assert.Equal((-1, 1), (label.VisibleCharacters, done));
    }

    /// <summary>Requires all typefaces. Some are optional, so this test does nothing on machines without them.</summary>
    [Theory]
    [InlineData("main")]
    [InlineData("title")]
    public void Fonts_contain_every_letter_that_is_allowed_in_names(string name)
    {
        const string typefaces = "/usr/share/fonts/truetype/";
        if (!File.Exists(typefaces + "dejavu/DejaVuSans.ttf") || !Directory.Exists(typefaces + "lxgw-wenkai")) return;
        var description = File.ReadAllBytes(Path.Combine(KitStage.SourceTree(), "content/ui/commondata/font.bundle", name + ".font.json"));
        var font = KitFont.Read(name, FontPacker.Pack(name, description));
        char[] allowed = [.. Enumerable.Range(0, char.MaxValue + 1).Select(static code => (char)code).Where(Names.IsAllowed)];
        // Samples from several scripts make sure that the list is neither empty nor too narrow,
        // since the next check would pass on an empty list.
        Assert.All("aéțəẞЖΩ灯䶮갂", letter => Assert.Contains(letter, allowed));
        // Glyph 0 is what a typeface shows for a character it lacks. White space needs no picture
        // and is exempt.
        Assert.DoesNotContain(allowed, letter => !char.IsWhiteSpace(letter) && font.Resolve(letter).Glyph == 0);
    }
}
