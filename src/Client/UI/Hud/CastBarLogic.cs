using System.Globalization;
using Engine;
using WidgetKit;

/// <summary>The cast bar, which fills while the player's character is casting.</summary>
public class CastBarLogic : Component
{
    static CastBarLogic? m_Instance;

    /// <summary>The times shown in the label, in tenths of a second.</summary>
    (int Now, int Whole) written = (-1, -1);
    bool isCasting;

    public Sprite? castSprite, castSpriteBG;
    public Sprite[] castSprites = [];
    public ProgressBar? progressBar;
    public int castSpriteTotalLength;
    public TweenPlayer? showHideTween;
    public Label? castTimeText;

    /// <summary>The parent of all visible parts.</summary>
    public SceneObject? anchor;

    public static CastBarLogic? Instance => m_Instance.Lives(out var bar) ? bar : null;

    public override void OnWake()
    {
        m_Instance = this;
        Object.Active = false;
    }

    public override void OnDestroyed()
    {
        if (ReferenceEquals(m_Instance, this)) m_Instance = null;
    }

    /// <summary>Hides the bar if nothing is being cast, because every new scene opens its window.</summary>
    public override void OnFrame()
    {
        if (!isCasting) Object.Active = false;
    }

    public void StartCast()
    {
        if (showHideTween == null) return;
        isCasting = true;
        Object.Active = true;
        showHideTween.RewindFirst = true;
        showHideTween.Play();
    }

    public void ChangeCastTime(float current, float total)
    {
        if (castSprite != null && progressBar != null) progressBar.Value = total > 0f ? current / total : 0f;
        if (castTimeText == null) return;
        var tenths = (Maths.Nearest(current * 10f), Maths.Nearest(total * 10f));
        if (tenths == written) return;
        written = tenths;
        castTimeText.Text = string.Create(CultureInfo.InvariantCulture, $"{current:F1}/{total:F1}");
    }

    public void EndCast()
    {
        if (showHideTween == null) return;
        isCasting = false;
        Object.Active = false;
    }

    public void Show() => SetShown(true);
    public void Hide() => SetShown(false);

    void SetShown(bool shown)
    {
        if (anchor != null && anchor.Active != shown) anchor.Active = shown;
    }
}
