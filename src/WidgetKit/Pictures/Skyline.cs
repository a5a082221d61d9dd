namespace WidgetKit;

/// <summary>Allocates space on a texture page. Each block is placed at the lowest position where it fits.</summary>
public sealed class Skyline(int width, int height)
{
    readonly List<(int X, int Y, int Width)> steps = [(0, 0, width)];

    /// <summary>Gets the height up to which the page is in use.</summary>
    public int Top => steps.Max(static s => s.Y);

    /// <summary>Returns the position of a new block, or null if it does not fit.</summary>
    public (int X, int Y)? Reserve(int w, int h)
    {
        int best = -1, bestY = int.MaxValue;
        for (var i = 0; i < steps.Count; i++)
        {
            var y = LevelAt(i, w);
            if (y < 0 || y + h > height || y >= bestY) continue;
            (best, bestY) = (i, y);
        }
        if (best < 0) return null;
        var x = steps[best].X;
        Raise(best, x, bestY + h, w);
        return (x, bestY);
    }

    /// <summary>Returns the lowest free height for a block that starts at this step, or -1 if it is too wide for the page.</summary>
    int LevelAt(int first, int w)
    {
        if (steps[first].X + w > width) return -1;
        var y = 0;
        for (int i = first, left = w; left > 0; i++)
        {
            y = Math.Max(y, steps[i].Y);
            left -= steps[i].Width;
        }
        return y;
    }

    void Raise(int at, int x, int y, int w)
    {
        steps.Insert(at, (x, y, w));
        while (at + 1 < steps.Count)
        {
            var next = steps[at + 1];
            var covered = x + w - next.X;
            if (covered <= 0) break;
            steps.RemoveAt(at + 1);
            if (covered >= next.Width) continue;
            steps.Insert(at + 1, (next.X + covered, next.Y, next.Width - covered));
            break;
        }
        for (var i = 0; i + 1 < steps.Count;)
        {
            if (steps[i].Y != steps[i + 1].Y)
            {
                i++;
                continue;
            }
            steps[i] = (steps[i].X, steps[i].Y, steps[i].Width + steps[i + 1].Width);
            steps.RemoveAt(i + 1);
        }
    }
}
