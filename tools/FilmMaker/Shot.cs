using Engine;

namespace FilmMaker;

/// <summary>One continuous camera shot of the film.</summary>
abstract class Shot(Stage stage, float seconds)
{
    protected Stage Stage => stage;
    public float Seconds => seconds;

    /// <summary>Prepares the scene before the first frame of the shot.</summary>
    public abstract void Begin();

    /// <param name="at">The time since the start of the shot, in seconds.</param>
    public abstract void Show(float at);

    /// <summary>Returns the progress of a movement from 0 to 1, slow at both ends.</summary>
    protected static float Ease(float from, float to, float at)
    {
        var t = Maths.Clamp01((at - from) / (to - from));
        return t * t * t * (t * (t * 6f - 15f) + 10f);
    }
}
