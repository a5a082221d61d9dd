namespace Engine;

/// <summary>Starts clips by trigger: a trigger passes over into the clip of its name.</summary>
public sealed partial class Animator : Component
{
    public float Fade { get; set; } = 0.15f;

    public void Trigger(string name)
    {
        if (Object.GetInTree<ClipPlayer>(true) is { } player) player.CrossFade(name, Fade);
    }

    /// <summary>Moves the clips on by hand, without waiting for the frame.</summary>
    public void Advance(float seconds)
    {
        if (Object.GetInTree<ClipPlayer>(true) is { } player) player.Advance(seconds);
    }
}
