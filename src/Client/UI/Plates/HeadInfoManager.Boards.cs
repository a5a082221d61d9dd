using Engine;
using WidgetKit;

// Boards over the world let some of it shine through, but no names: two texts over each other can't be read.
public partial class HeadInfoManager
{
    const string Board = "tip", Shade = "shadow";
    const float Faint = 0.3f, FadeSeconds = 0.15f;

    /// <summary>On the screen, as lowest and highest x and y.</summary>
    readonly List<Vector4> boards = [];

    /// <summary>The same for what somebody says: other names would be written across it.</summary>
    readonly List<(UIHeadInfo Speaker, Vector4 Area)> speeches = [];

    void FindBoards()
    {
        boards.Clear();
        speeches.Clear();
        foreach (var plate in _allActiveHeadInfoLogic)
            if (plate.SpeechBubbleSprite.Lives(out var paper) && paper.Object.ActiveInTree && paper.FinalAlpha > Faint) speeches.Add((plate, Area(plate, paper)));
        // By index: enumerators of these lists would be litter in every frame.
        var panels = Panel.All;
        for (var i = 0; i < panels.Count; i++)
        {
            var widgets = panels[i].Widgets;
            for (var j = 0; j < widgets.Count; j++)
                if (widgets[j] is Sprite { SpriteName: Board or Shade } board && board.FinalAlpha > Faint && KitCamera.ForLayer(board.Object.Layer).Lives(out var kit))
                    boards.Add(OnScreen(board, kit.Camera));
        }
    }

    static Vector4 OnScreen(Sprite board, Camera camera)
    {
        var corners = board.WorldCorners;
        Vector3 low = camera.WorldToScreen(corners[0]), high = camera.WorldToScreen(corners[2]);
        return new Vector4(low.x, low.y, high.x, high.y);
    }

    void FadeBehindBoards(UIHeadInfo plate)
    {
        foreach (var line in (ReadOnlySpan<Label>)[plate.Name, plate.Title, plate.TongAndPost])
        {
            var area = Area(plate, line);
            Fade(line, IsBehindBoard(area) || IsBehindSpeech(plate, area));
        }
        if (!plate.SpeechBubbleSprite.Lives(out var paper)) return;
        var isCovered = IsBehindBoard(Area(plate, paper));
        Fade(paper, isCovered, plate.PaperAlpha);
        Fade(plate.SpeechBubbleLabel, isCovered);
    }

    static void Fade(Widget part, bool isCovered, float alpha = 1f)
    {
        if (part.Object.ActiveInTree) part.Alpha = Maths.MoveTowards(part.Alpha, isCovered ? 0f : alpha, Clock.Delta / FadeSeconds);
    }

    static Vector4 Area(UIHeadInfo plate, Widget part)
    {
        var centre = plate.CachedTranform.LocalPosition + plate.CachedTranform.ToLocal(part.Transform.Position) + HalfScreenSize;
        float w = part.Width * 0.5f, h = part.Height * 0.5f;
        return new Vector4(centre.x - w, centre.y - h, centre.x + w, centre.y + h);
    }

    bool IsBehindBoard(Vector4 area)
    {
        foreach (var board in boards)
            if (Overlap(area, board)) return true;
        return false;
    }

    bool IsBehindSpeech(UIHeadInfo plate, Vector4 area)
    {
        foreach (var (speaker, paper) in speeches)
            if (!ReferenceEquals(speaker, plate) && Overlap(area, paper)) return true;
        return false;
    }

    static bool Overlap(Vector4 a, Vector4 b) => a.z > b.x && a.x < b.z && a.w > b.y && a.y < b.w;
}
