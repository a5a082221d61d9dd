using System.Collections;
using Engine;

/// <summary>Fades its first child in, holds it, and fades it out again.</summary>
public class BlackScreenTrigger : Component
{
    static readonly int transparency = Shader.PropertyId("_Transparent");

    public float toAlpha = 1f, fadeInTime = 1f, fadeKeepTime = 2f, fadeBackTime = 1f, blackScreenCurrAlpha;
    SceneObject? blackScreenMask;
    Material? mat;
    TaskHandle? sequence;

    public override void OnWake()
    {
        if (Transform.ChildCount == 0) return;
        blackScreenMask = Transform.Child(0).Object;
        FindMaterial();
    }

    void FindMaterial()
    {
        if (mat == null && blackScreenMask!.Get<Renderer>().Lives(out var renderer)) mat = renderer.OwnMaterial;
        SetAlpha(blackScreenCurrAlpha);
    }

    void SetAlpha(float alpha)
    {
        blackScreenCurrAlpha = Maths.Clamp01(alpha);
        if (mat != null && mat.Has(transparency)) mat.Set(transparency, blackScreenCurrAlpha);
    }

    public void StartBlackScreen()
    {
        if (blackScreenMask == null) return;
        // If the mask has never been active, its material only becomes available once it is activated.
        blackScreenMask.Active = true;
        FindMaterial();
        StopTask(sequence);
        if (mat != null) sequence = StartTask(Sequence());
    }

    IEnumerator Sequence()
    {
        yield return Fade(toAlpha, fadeInTime);
        yield return Wait.Seconds(fadeKeepTime);
        yield return Fade(0f, fadeBackTime);
        blackScreenMask!.Active = false;
    }

    IEnumerator Fade(float to, float seconds)
    {
        var from = blackScreenCurrAlpha;
        for (var left = seconds; left > 0f; left -= Clock.Delta)
        {
            SetAlpha(to + (from - to) * left / seconds);
            yield return Wait.Frame;
        }
        SetAlpha(to);
    }

    /// <summary>Hides the mask, because an interrupted sequence would leave it on the screen.</summary>
    public override void OnDisabled()
    {
        StopTask(sequence);
        SetAlpha(0f);
        if (blackScreenMask != null) blackScreenMask.Active = false;
    }
}
