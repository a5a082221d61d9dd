/*
 * Covers the view with a large black square that hangs in front of a camera.
 * EnableBlackScreenEffect builds it if necessary, attaches it to the UI or main camera and makes
 * it opaque. SetColour can then change it, and StartBlackScreenFade runs a task that lowers the
 * opacity, hides the square and calls fadeEffectStopHandler. The opacity lives in the material,
 * while curFadeTime holds the progress of the fade.
 */
using System.Collections;
using Engine;

/// <summary>A black overlay over the whole screen, or only over the world below the windows. Cutscenes fade in from it.</summary>
public class FadeScreenEffect : Component
{
    public delegate void FadeEffectStopHandler();

    const int AboveWindows = 4900;
    const float BeforeEye = 1f, Wide = 10_000f;

    public FadeEffectStopHandler? fadeEffectStopHandler;
    public float fadeTime = 1f;
    float curFadeTime;
    MeshRenderer? maskTexture;
    TaskHandle? fadeOut;

    static Camera? UiCamera => UIManager.Instance.Lives(out var windows) && windows.UICamera.Lives(out var kit) ? kit.Camera : null;

    /// <summary>
    /// Builds the square only once and leaves it invisible, so it can be called early or
    /// repeatedly.
    /// </summary>
    public void Init()
    {
        if (maskTexture != null) return;
        maskTexture = Object.Add<MeshRenderer>();
        (maskTexture.CastsShadow, maskTexture.ReceivesShadow, maskTexture.Enabled) = (false, false, false);
        maskTexture.Mesh = new Mesh
        {
            Vertices = [new(-Wide, -Wide, 0f), new(-Wide, Wide, 0f), new(Wide, Wide, 0f), new(Wide, -Wide, 0f)],
            Uv = [new(0f, 0f), new(0f, 1f), new(1f, 1f), new(1f, 0f)],
            Triangles = [0, 1, 2, 0, 2, 3],
        };
        maskTexture.SharedMaterial = new Material(Shader.Find("Custom/ScreenMask")) { Queue = AboveWindows };
    }

    /// <param name="hideUI">Whether to cover the windows too.</param>
    public void EnableBlackScreenEffect(bool hideUI)
    {
        Init();
        // A running fade-out would remove the new overlay.
        StopTask(fadeOut);
        // The elapsed time is reset only here. A fade restarted halfway therefore continues: after
        // 0.5 seconds, a new length of 2 goes on from an opacity of 0.75.
        curFadeTime = 0f;
        var eye = hideUI ? UiCamera : Camera.Main;
        // Without a camera, the overlay stays as it was.
        if (!eye.Lives(out var camera)) return;
        Object.Layer = hideUI ? camera.Object.Layer : Layers.Number("Default");
        Transform.SetParent(camera.Transform, false);
        // One unit beyond the near plane, so that the camera does not clip the square.
        Transform.SetLocal(new Vector3(0f, 0f, camera.Near + BeforeEye), Quaternion.Identity, Vector3.One);
        SetAlpha(1f);
        maskTexture!.Enabled = true;
    }

    /// <summary>Replaces black with another colour, whose alpha is the opacity of the overlay.</summary>
    public void SetColour(Colour colour)
    {
        // Has no effect before Init has made the material. Call it after EnableBlackScreenEffect,
        // which sets the opacity back to 1 but keeps the colour.
        if (maskTexture != null && maskTexture.SharedMaterial != null) maskTexture.SharedMaterial.Set("_Color", new Colour(colour.r, colour.g, colour.b));
        SetAlpha(colour.a);
    }

    void SetAlpha(float alpha)
    {
        if (maskTexture != null && maskTexture.SharedMaterial != null) maskTexture.SharedMaterial.Set("_Transparent", alpha);
    }

    public void DisableBlackScreenEffect()
    {
        if (maskTexture != null) maskTexture.Enabled = false;
    }

    public void StartBlackScreenFade(float seconds)
    {
        fadeTime = seconds;
        StopTask(fadeOut);
        fadeOut = StartTask(FadeOut());
    }

    IEnumerator FadeOut()
    {
        yield return Wait.Frame;
        // With a length of 0 the loop is skipped, so nothing is divided by zero and the overlay
        // goes after one frame.
        while (curFadeTime < fadeTime)
        {
            curFadeTime += Clock.Delta;
            SetAlpha(1f - Maths.Clamp01(curFadeTime / fadeTime));
            yield return Wait.Frame;
        }
        DisableBlackScreenEffect();
        // The handler stays set and is called after later fades too, until StopAllFadingEffect
        // clears it.
        fadeEffectStopHandler?.Invoke();
    }

    public void StopAllFadingEffect()
    {
        // A fade that is still running then ends without a call.
        fadeEffectStopHandler = null;
        DisableBlackScreenEffect();
    }
}
