using Engine;
using WidgetKit;

// Names are hidden behind the panels and labels of the main screen. Panels are translucent, but overlapping text would be unreadable. Names are also
// hidden behind the minimap and round buttons, because otherwise their ends would stick out at the sides.
public partial class HeadInfoManager
{
    const float Faint = 0.3f, FadeSeconds = 0.15f;

    /// <summary>The areas on the screen where names are hidden, as minimum x and y and maximum x and y.</summary>
    readonly List<Vector4> boards = [];

    /// <summary>
    /// The areas of speech bubbles, and those of names, titles and guilds. Speech bubbles hide the text and the small icons of other plates behind
    /// them. Names, titles and guilds only hide the small icons.
    /// </summary>
    readonly List<(UIHeadInfo Owner, Vector4 Area)> speeches = [], lines = [];

    void FindBoards()
    {
        boards.Clear();
        speeches.Clear();
        lines.Clear();
        foreach (var plate in _allActiveHeadInfoLogic)
        {
            if (plate.SpeechBubbleSprite.Lives(out var bubble) && IsSeen(bubble)) speeches.Add((plate, Area(plate, bubble)));
            foreach (var line in plate.Lines)
                if (IsSeen(line)) lines.Add((plate, Area(plate, line)));
        }
        // Use indices, because enumerating these lists would cause allocations every frame.
        var panels = Panel.All;
        for (var i = 0; i < panels.Count; i++)
        {
            var widgets = panels[i].Widgets;
            for (var j = 0; j < widgets.Count; j++)
                if (HidesNames(widgets[j]) && widgets[j].FinalAlpha > Faint && KitCamera.ForLayer(widgets[j].Object.Layer).Lives(out var kit))
                    boards.Add(OnScreen(widgets[j], kit.Camera));
        }
    }

    static bool HidesNames(Widget widget) => widget switch
    {
        Sprite { SpriteName: var picture } => IsBoard(picture),
        Label text => text.Text.Length > 0 && text.Object.Layer == (int)UIPathData.UIType.TYPE_BASE,
        _ => false,
    };

    /// <summary>
    /// Whether names are hidden behind an image, such as the shadow of a notice, the ring around the minimap, the portrait or a skill, or a round
    /// button in any state.
    /// </summary>
    static bool IsBoard(string picture) =>
        picture is "tip" or "shadow" || picture.EndsWith("_frame", StringComparison.Ordinal) || picture.StartsWith("round", StringComparison.Ordinal);

    static bool IsSeen(Widget part) => part.Object.ActiveInTree && part.FinalAlpha > Faint;

    static Vector4 OnScreen(Widget board, Camera camera)
    {
        var corners = board.WorldCorners;
        Vector3 low = camera.WorldToScreen(corners[0]), high = camera.WorldToScreen(corners[2]);
        return new Vector4(low.x, low.y, high.x, high.y);
    }

    void FadeBehindBoards(UIHeadInfo plate)
    {
        var losesWords = false;
        foreach (var line in plate.Lines)
        {
            if (!line.Object.ActiveInTree) continue;
            var area = Area(plate, line);
            var isCovered = IsBehindBoard(area) || IsOnAnothers(speeches, plate, area);
            Fade(line, isCovered);
            losesWords |= isCovered;
        }
        foreach (var sign in plate.Signs)
        {
            if (!sign[0].Object.ActiveInTree) continue;
            var area = Area(plate, sign[0], FontScale);
            var isCovered = losesWords || IsBehindBoard(area) || IsOnAnothers(speeches, plate, area) || IsOnAnothers(lines, plate, area);
            foreach (var part in sign) Fade(part, isCovered);
        }
        foreach (var mark in plate.Marks)
        {
            if (!mark[0].Object.ActiveInTree) continue;
            var isCovered = IsBehindBoard(Area(plate, mark[0], FontScale));
            foreach (var part in mark) Fade(part, isCovered);
        }
        if (!plate.SpeechBubbleSprite.Lives(out var bubble)) return;
        var isUnheard = IsBehindBoard(Area(plate, bubble));
        Fade(bubble, isUnheard, plate.BubbleAlpha);
        Fade(plate.SpeechBubbleLabel, isUnheard);
    }

    static void Fade(Widget part, bool isCovered, float alpha = 1f)
    {
        if (part.Object.ActiveInTree) part.Alpha = Maths.MoveTowards(part.Alpha, isCovered ? 0f : alpha, Clock.Delta / FadeSeconds);
    }

    /// <param name="scale">The scale of an icon. Text is not scaled, because its font size changes instead.</param>
    static Vector4 Area(UIHeadInfo plate, Widget part, float scale = 1f)
    {
        var centre = plate.CachedTranform.LocalPosition + plate.CachedTranform.ToLocal(part.Transform.Position) + HalfScreenSize;
        float w = part.Width * scale * 0.5f, h = part.Height * scale * 0.5f;
        return new Vector4(centre.x - w, centre.y - h, centre.x + w, centre.y + h);
    }

    bool IsBehindBoard(Vector4 area)
    {
        foreach (var board in boards)
            if (Overlap(area, board)) return true;
        return false;
    }

    static bool IsOnAnothers(List<(UIHeadInfo Owner, Vector4 Area)> areas, UIHeadInfo plate, Vector4 area)
    {
        foreach (var (owner, other) in areas)
            if (!ReferenceEquals(owner, plate) && Overlap(area, other)) return true;
        return false;
    }

    static bool Overlap(Vector4 a, Vector4 b) => a.z > b.x && a.x < b.z && a.w > b.y && a.y < b.w;
}
