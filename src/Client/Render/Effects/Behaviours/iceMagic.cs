/*
 * Swaps the main texture of a particle material to play an animation. OnEnabled restarts it and
 * derives the frame rate, and OnStart cuts the sheet into cells if no frames are assigned. OnFrame
 * waits for the particles' delay, then picks an index into Shown.
 */
using Engine;

/// <summary>
/// Animates particles with a list of textures, or with the cells of a sprite sheet. The frame rate is adjusted to the lifetime of the particles.
/// </summary>
public class iceMagic : Component
{
    public enum PlayMode { ONCE = 0, LOOP = 1 }

    public Texture[] frames = [];
    public float TailTime = 0.05f;
    public int framesPerSecond = 10, xCount, yCount;
    public PlayMode curMode = PlayMode.LOOP;
    Texture[] curTextrueList = [];
    int m_curIndex;
    float m_curTimer, m_delayTimer;
    Material? sheet;

    Texture[] Shown => frames.Length > 0 ? frames : curTextrueList;

    public override void OnEnabled()
    {
        (m_curIndex, m_curTimer) = (0, 0f);
        if (!Get<Particles>().Lives(out var particles)) return;
        m_delayTimer = particles.Delay;
        var life = particles.Lifetime - TailTime;
        // Overrides the configured rate so that one pass fits the lifetime without its tail. Eight
        // frames in 0.6 s give 13, rounded down.
        if (life > 0f) framesPerSecond = (int)((frames.Length > 0 ? frames.Length : xCount * yCount) / life);
    }

    public override void OnStart()
    {
        if (!Get<Renderer>().Lives(out var renderer)) return;
        sheet = renderer.OwnMaterial;
        if (frames.Length > 0 || xCount < 1 || yCount < 1 || sheet == null || sheet.MainTexture is not Picture picture || picture == null) return;
        int width = picture.Width / xCount, height = picture.Height / yCount;
        if (width < 1 || height < 1) return;
        curTextrueList = new Texture[xCount * yCount];
        // Cells run row by row, starting with the highest y. In a 256 pixel sheet of 4 by 4, cell
        // 5 is cut at x = 64, y = 128.
        for (var i = 0; i < curTextrueList.Length; i++) curTextrueList[i] = picture.Cut(i % xCount * width, (yCount - 1 - i / xCount) * height, width, height);
    }

    public override void OnFrame()
    {
        if (m_delayTimer > 0f)
        {
            m_delayTimer -= Clock.Delta;
            return;
        }
        if (Shown.Length == 0 || sheet == null) return;
        if (curMode == PlayMode.LOOP)
        {
            // Uses the global clock, so a loop can begin at any frame.
            m_curIndex = (int)(Clock.Now * framesPerSecond) % Shown.Length;
        }
        else
        {
            m_curTimer += Clock.Delta;
            // Holds the last frame once the pass is over.
            m_curIndex = Math.Min((int)(m_curTimer * framesPerSecond), Shown.Length - 1);
        }
        sheet.MainTexture = Shown[m_curIndex];
    }

    public override void OnDestroyed()
    {
        // Only the cells cut in OnStart are destroyed, not the assigned frames.
        foreach (var cell in curTextrueList) Destroy(cell);
    }
}
