using Engine;

namespace FilmMaker;

/// <summary>What one camera sees until the next cut.</summary>
abstract class Shot(Stage stage, float seconds)
{
    protected Stage Stage => stage;
    public float Seconds => seconds;

    /// <summary>Everything stands where it should before the first picture.</summary>
    public abstract void Begin();

    /// <param name="at">Seconds since the cut.</param>
    public abstract void Show(float at);

    /// <summary>Slow at both ends.</summary>
    protected static float Ease(float from, float to, float at)
    {
        var t = Maths.Clamp01((at - from) / (to - from));
        return t * t * t * (t * (t * 6f - 15f) + 10f);
    }
}
