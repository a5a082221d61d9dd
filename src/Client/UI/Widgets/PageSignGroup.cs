/*
 * Builds and updates a row of page dots by copying a template into a grid. Init needs the grid
 * from OnWake. It creates the dots, or hands over to ChangePageNum if the template is the same.
 * Both finish in BeginAtFirst, which selects page 0, and SetPage then moves the highlight by
 * enabling one sprite and disabling the previous one.
 */
using Engine;
using WidgetKit;

/// <summary>A row of dots, one for each page. The dot of the current page is highlighted.</summary>
public class PageSignGroup : Component
{
    public GridLayout? signGrid;
    public Sprite[] signSprites = [];
    public SceneObject? pageSignPrefab;
    public int currPageIndex = -1;

    public override void OnWake()
    {
        signGrid = Get<GridLayout>();
        if (signGrid == null) signGrid = Object.Add<GridLayout>();
    }

    public void Init(int pageNum, SceneObject? prefab)
    {
        if (pageNum <= 0 || signGrid == null || prefab == null) return;
        if (prefab == pageSignPrefab)
        {
            ChangePageNum(pageNum);
            return;
        }
        Clear();
        // Must follow Clear, which resets the template, and precede MakeDots, which copies it.
        pageSignPrefab = prefab;
        signSprites = MakeDots(pageNum);
        // MakeDots can return nothing, and BeginAtFirst needs at least one dot.
        if (signSprites is not [var first, ..]) return;
        (signGrid.cellWidth, signGrid.cellHeight) = (first.Width, first.Height);
        signGrid.pivot = Pivot.Centre;
        BeginAtFirst();
    }

    public void ChangePageNum(int pageNum)
    {
        if (signGrid == null || signSprites.Length == 0 || pageSignPrefab == null || pageNum <= 0 || pageNum == signSprites.Length) return;
        // Going from 5 pages to 3 keeps three dots and destroys two; going from 3 to 5 keeps three
        // and adds two.
        var kept = signSprites[..Math.Min(pageNum, signSprites.Length)];
        foreach (var dot in signSprites[kept.Length..]) DestroyNow(dot.Object);
        foreach (var dot in kept) dot.Enabled = false;
        signSprites = [.. kept, .. MakeDots(pageNum - kept.Length)];
        BeginAtFirst();
    }

    Sprite[] MakeDots(int count)
    {
        var made = new List<Sprite>();
        for (var i = 0; i < count; i++)
        {
            var dot = SceneObject.Copy(pageSignPrefab, signGrid!.Transform, Vector3.Zero, "pageSign");
            // Copies without a usable sprite are skipped, so there may be fewer dots than
            // requested.
            if (dot == null || !dot.Get<Sprite>().Lives(out var sprite)) continue;
            dot.SetLayer(signGrid.Object.Layer, true);
            sprite.Enabled = false;
            made.Add(sprite);
        }
        return [.. made];
    }

    void BeginAtFirst()
    {
        signGrid!.Reposition();
        signSprites[0].Enabled = true;
        currPageIndex = 0;
    }

    public void SetPage(int index)
    {
        if (index == currPageIndex || signSprites.Length == 0) return;
        if (currPageIndex >= 0 && currPageIndex < signSprites.Length) signSprites[currPageIndex].Enabled = false;
        // Out-of-range pages go to the nearest end: with 5 dots, index 9 selects 4.
        currPageIndex = Math.Clamp(index, 0, signSprites.Length - 1);
        signSprites[currPageIndex].Enabled = true;
    }

    public void Clear()
    {
        foreach (var dot in signSprites)
            if (dot != null) Destroy(dot.Object);
        signSprites = [];
        currPageIndex = -1;
        // This allows Init to create new dots from the same template.
        pageSignPrefab = null;
    }
}
