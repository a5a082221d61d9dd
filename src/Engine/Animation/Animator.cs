namespace Engine;

/// <summary>Starts clips by trigger name. Each trigger cross-fades to the clip of the same name.</summary>
public sealed partial class Animator : Component
{
    public float Fade { get; set; } = 0.15f;

    public void Trigger(string name)
    {
        if (Object.GetInTree<ClipPlayer>(true) is { } player) player.CrossFade(name, Fade);
    }

    /// <summary>Advances the clips immediately instead of waiting for the next frame.</summary>
    public void Advance(float seconds)
    {
        if (Object.GetInTree<ClipPlayer>(true) is { } player) player.Advance(seconds);
    }
}
