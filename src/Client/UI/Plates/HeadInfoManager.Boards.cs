using Engine;
using WidgetKit;

// Boards over the world let some of it shine through, but no names: two texts over each other can't be read.
public partial class HeadInfoManager
{
    const string Board = "tip";
    const float Faint = 0.3f, FadeSeconds = 0.15f;

    /// <summary>On the screen, as lowest and highest x and y.</summary>
    readonly List<Vector4> boards = [];

    void FindBoards()
    {
        boards.Clear();
        // By index: enumerators of these lists would be litter in every frame.
        var panels = Panel.All;
        for (var i = 0; i < panels.Count; i++)
        {
            var widgets = panels[i].Widgets;
            for (var j = 0; j < widgets.Count; j++)
                if (widgets[j] is Sprite { SpriteName: Board } board && board.FinalAlpha > Faint && KitCamera.ForLayer(board.Object.Layer).Lives(out var kit))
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
        foreach (var line in (ReadOnlySpan<Label>)[plate.Name, plate.Title, plate.TongAndPost]) Fade(plate, line, line);
        if (!plate.SpeechBubbleSprite.Lives(out var paper)) return;
        Fade(plate, paper, paper);
        Fade(plate, plate.SpeechBubbleLabel, paper);
    }

    void Fade(UIHeadInfo plate, Widget part, Widget area)
    {
        if (part.Object.ActiveInTree) part.Alpha = Maths.MoveTowards(part.Alpha, IsBehindBoard(plate, area) ? 0f : 1f, Clock.Delta / FadeSeconds);
    }

    bool IsBehindBoard(UIHeadInfo plate, Widget area)
    {
        var centre = plate.CachedTranform.LocalPosition + plate.CachedTranform.ToLocal(area.Transform.Position) + HalfScreenSize;
        float w = area.Width * 0.5f, h = area.Height * 0.5f;
        foreach (var b in boards)
            if (centre.x + w > b.x && centre.x - w < b.z && centre.y + h > b.y && centre.y - h < b.w) return true;
        return false;
    }
}
