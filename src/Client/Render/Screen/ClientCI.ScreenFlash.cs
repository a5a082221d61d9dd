using Engine;

// A flash of colour over the whole screen.
public partial class ClientCI
{
    const string FlashEffect = "FlashTexturePlane";
    const float FlashDistance = 10f;

    SceneObject? m_screenFlashObject;

    /// <summary>Identifies the flash that is being loaded. A flash that is cancelled while it loads is not shown.</summary>
    object? pendingFlash;

    /// <param name="r">The red component, from 0 to 255. The other components have the same range.</param>
    public void ShowScreenFlash(int r, int g, int b, int a)
    {
        if (m_screenFlashObject != null || pendingFlash != null) return;
        pendingFlash = new object();
        BundleManager.LoadEffectInQueue(FlashEffect, true, OnScreenFlashLoaded, pendingFlash, new Colour(r / 255f, g / 255f, b / 255f, a / 255f));
    }

    void OnScreenFlashLoaded(string name, EngineObject? template, object? request, object? colour, object? param3)
    {
        if (!ReferenceEquals(request, pendingFlash)) return;
        pendingFlash = null;
        if (template == null || SceneObject.FindTagged("MainCamera") is not SceneObject camera || camera == null) return;
        var plane = SceneObject.Copy(template, camera.Transform);
        if (plane == null) return;
        plane.Transform.SetLocal(new Vector3(0f, 0f, FlashDistance), Quaternion.Identity, Vector3.One);
        if (plane.GetInTree<Renderer>().Lives(out var renderer) && renderer.OwnMaterial.Lives(out var material)) material.Set("_Color", (Colour)colour!);
        m_screenFlashObject = plane;
        BundleManager.IncreaseBundleAssetsRef(FlashEffect);
    }

    public void DestroyScreenFlash()
    {
        pendingFlash = null;
        if (m_screenFlashObject == null) return;
        EngineObject.Destroy(m_screenFlashObject);
        m_screenFlashObject = null;
        BundleManager.DecreaseBundleAssetsRef(FlashEffect);
    }
}
