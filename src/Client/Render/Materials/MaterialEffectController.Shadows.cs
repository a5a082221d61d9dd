/*
 * Gives a model either a projected shadow, drawn with a material of its own, or a round one, a
 * copied object below the owner. SetQualityLevel is the entry point: ChooseShadow picks the kind,
 * and the enabling methods switch the other kind off first. The projected material is made when
 * first needed and kept while the shadow is off. From then on PlaceFakeShadow, run by Update after
 * the fades, keeps its ground height and intensity current. The light direction (x, y, z) and the
 * ground height (w) share one shader vector, so code that writes one part must preserve the other.
 */
using Engine;
using static SingleEffectQualityConf;

// The shadow of the model, and the visibility of attached effects.
public partial class MaterialEffectController
{
    const float PreviewShadowIntensity = 0.5f, MinChange = 0.01f, OutOfSight = -1000f, PreviewOffset = -28f, OffsetPerMetre = 10f, DefaultRadius = 0.45f;

    static readonly int previewPlace = Shader.PropertyId("_UIFactor");
    /// <summary>
    /// Templates shared by all models and copied by MakeFakeShadow. They are dropped when the game
    /// ends.
    /// </summary>
    static Material? FakeShadowMaterial, FakeShadowUIMaterial;

    /// <summary>Whether the model may have a projected or round shadow. Some scenes do not use them.</summary>
    public bool bCanUseShadow;
    /// <summary>
    /// bShadowEnabled refers to the projected shadow only. The state of the round one is the Active
    /// flag of its object.
    /// </summary>
    bool bShadowEnabled, mShadowWaitForShow = true;
    Material? FakeShadowMaterialInstance;
    SceneObject? SimpleShadowInstance, FakeModelObject;

    /// <summary>The opacity of the model. The more transparent the model, the weaker its shadow.</summary>
    float mShadowFactor = 1f;
    /// <summary>
    /// The values last written to the material. The two heights start far out of range so that the
    /// first real height counts as a change.
    /// </summary>
    float mShadowFactorIntensityCache = 1f, UIFakeModelRootHighCache = OutOfSight, UIFakeModelObjectHighCache = OutOfSight;

    /// <summary>Whether to use a round shadow, because shadows in the shape of a character are too slow with software rendering.</summary>
    bool HasRoundShadow => !isUIFakeModel && Rendering.IsSoftware;

    static void MakeSharedShadows()
    {
        if (FakeShadowMaterial == null)
        {
            FakeShadowMaterial = new Material(Shader.Find("Custom/EEFakeShadow"));
            LightFromScene(FakeShadowMaterial);
        }
        if (FakeShadowUIMaterial != null) return;
        FakeShadowUIMaterial = new Material(Shader.Find("Custom/EEFakeShadowUI"));
        FakeShadowUIMaterial.Set(EngineEffectsInterface.ShaderPropertyID_lightinfo, new Vector4(-0.1f, 0.4f, 1.5f, 0f));
        FakeShadowUIMaterial.Set(previewPlace, new Vector4(-0.05f, 0f, PreviewOffset, 0f));
    }

    static void LightFromScene(Material shadow)
    {
        if (SceneObject.Find("mainlight").Lives(out var light)) Shine(shadow, light.Transform.Forward);
    }

    /// <summary>
    /// Keeps w, because SetGround stores the ground height there.
    /// </summary>
    static void Shine(Material shadow, Vector3 direction) =>
        shadow.Set(EngineEffectsInterface.ShaderPropertyID_lightinfo,
            new Vector4(direction.x, direction.y, direction.z, shadow.GetVector(EngineEffectsInterface.ShaderPropertyID_lightinfo).w));

    static void SetGround(Material shadow, float height) =>
        shadow.Set(EngineEffectsInterface.ShaderPropertyID_lightinfo, shadow.GetVector(EngineEffectsInterface.ShaderPropertyID_lightinfo) with { w = height });

    void MakeSimpleShadow()
    {
        if (EngineEffectsInterface.SimpleShadowObject is not { IsNone: false } template) return;
        SimpleShadowInstance = SceneObject.Copy(template, Owner.Transform, name: SimpleShadowName);
        if (SimpleShadowInstance == null) return;
        SimpleShadowInstance.Layer = Owner.Layer;
        if (mOwnerClientCha != null && SimpleShadowInstance.Get<GroundSpot>().Lives(out var spot)) spot.Character = Owner.Transform;
        // Scales the template in proportion to the character: a radius of 0.9 gives 0.9 / 0.45 =
        // 2, twice the size. A radius of zero keeps the template's scale.
        if (mOwnerClientCha != null && mOwnerClientCha.GetRadius() > 0f) SimpleShadowInstance.Transform.LocalScale = Vector3.One * (mOwnerClientCha.GetRadius() / DefaultRadius);
        // Stays hidden until EnableSimpleShadow is called, which the quality level decides.
        SimpleShadowInstance.Active = false;
    }

    /// <summary>
    /// Creates the model's own material and stores it in the field. A preview gets a fixed
    /// intensity and keeps the template's light, while other models take the light from the scene
    /// and the intensity from their opacity. The templates must exist, which the constructor
    /// ensures by calling MakeSharedShadows first.
    /// </summary>
    Material MakeFakeShadow()
    {
        if (isUIFakeModel)
        {
            var preview = new Material(FakeShadowUIMaterial!);
            preview.Set(EngineEffectsInterface.ShaderPropertyID_shadowIntensity, PreviewShadowIntensity);
            if (Owner.Get<FakeModelObj>().Lives(out var figure)) FakeModelObject = figure.modelObj;
            return FakeShadowMaterialInstance = preview;
        }
        FakeShadowMaterialInstance = new Material(FakeShadowMaterial!);
        LightFromScene(FakeShadowMaterialInstance);
        RefreshShadowIntensity();
        return FakeShadowMaterialInstance;
    }

    public void RefreshShadowIntensity()
    {
        // An opacity of 0.5 in a scene with intensity 0.8 gives 0.4. The cache is updated even
        // without a material, and MakeFakeShadow calls this again once there is one.
        mShadowFactorIntensityCache = mShadowFactor * EngineEffectsInterface.mCurrShadowIntensity;
        if (FakeShadowMaterialInstance.Lives(out var shadow)) shadow.Set(EngineEffectsInterface.ShaderPropertyID_shadowIntensity, mShadowFactorIntensityCache);
    }

    public void EnableFakeShadow()
    {
        if (HasRoundShadow)
        {
            EnableSimpleShadow();
            return;
        }
        DisableSimpleShadow();
        if (Owner == null)
        {
            DebugLogger.LogError("MaterialEffectContorl Owner is NULL!!!");
            return;
        }
        if (!bCanUseShadow)
        {
            // Since bCanUseShadow is false here, this turns the real-time shadow on.
            ShowFakeShadow(false);
            return;
        }
        if (bShadowEnabled) return;
        var shadow = FakeShadowMaterialInstance.Lives(out var made) ? made : MakeFakeShadow();
        // This includes renderers that were added while the shadow was off.
        foreach (var holder in MaterialInstanceHolders) holder.GenFakeShadow(shadow);
        ShowFakeShadow(true);
        bShadowEnabled = true;
    }

    public void DisableFakeShadow()
    {
        // With software rendering, EnableFakeShadow shows the round shadow instead, so turning it
        // off has to hide that one.
        if (HasRoundShadow) DisableSimpleShadow();
        if (!bShadowEnabled || Owner == null) return;
        ShowFakeShadow(false);
        bShadowEnabled = false;
    }

    void ShowFakeShadow(bool show)
    {
        foreach (var holder in MaterialInstanceHolders) CastShadow(holder, show);
    }

    /// <summary>
    /// Shows or hides the projected shadow of a renderer. The real-time shadow replaces it if the sun casts shadows, so both are switched together.
    /// If the model may not have a projected shadow, the real-time shadow stays on.
    /// </summary>
    void CastShadow(MaterialInstanceHolder holder, bool show)
    {
        holder.ToggleFakeShadow(show);
        // With show false, the real-time shadow goes off if bCanUseShadow is true and stays on if
        // it is false.
        if (holder.RenderComponent is { IsNone: false } renderer) renderer.CastsShadow = show || !bCanUseShadow;
    }

    public void EnableSimpleShadow()
    {
        // Must come first, because with software rendering it also hides the round shadow, which
        // the next line shows again.
        DisableFakeShadow();
        if (bCanUseShadow && SimpleShadowInstance != null) SimpleShadowInstance.Active = true;
    }

    public void DisableSimpleShadow()
    {
        if (SimpleShadowInstance != null) SimpleShadowInstance.Active = false;
    }

    public void SetShadowDirection(float x, float y, float z)
    {
        // Previews keep their fixed light. Without a material the call has no effect, and
        // MakeFakeShadow reads the scene's light when it creates one.
        if (!isUIFakeModel && FakeShadowMaterialInstance.Lives(out var shadow)) Shine(shadow, new Vector3(x, y, z));
    }

    public Vector3 GetShadowDirection() =>
        FakeShadowMaterialInstance.Lives(out var shadow) ? (Vector3)shadow.GetVector(EngineEffectsInterface.ShaderPropertyID_lightinfo) : Vector3.Zero;

    public float GetShadowIntensity() =>
        FakeShadowMaterialInstance.Lives(out var shadow) ? shadow.GetFloat(EngineEffectsInterface.ShaderPropertyID_shadowIntensity) : 0f;

    void PlaceFakeShadow()
    {
        if (!bShadowEnabled || !FakeShadowMaterialInstance.Lives(out var shadow)) return;
        if (isUIFakeModel)
        {
            PlacePreviewShadow(shadow);
            return;
        }
        // Hide the shadow in the first frame, because the model may not have reached its position yet.
        SetGround(shadow, mShadowWaitForShow ? OutOfSight : Owner.Transform.Position.y);
        mShadowWaitForShow = false;
        // Compares with the value last written, not with the previous frame, so slow fades add up.
        // In steps of 0.004 from 1, the third step (0.988) differs by 0.012 and is written.
        if (MathF.Abs(mShadowFactor * EngineEffectsInterface.mCurrShadowIntensity - mShadowFactorIntensityCache) > MinChange) RefreshShadowIntensity();
    }

    void PlacePreviewShadow(Material shadow)
    {
        var ground = Owner.Transform.Position.y;
        if (MathF.Abs(ground - UIFakeModelRootHighCache) > MinChange) SetGround(shadow, UIFakeModelRootHighCache = ground);
        if (FakeModelObject == null) return;
        var height = FakeModelObject.Transform.LocalPosition.y;
        if (MathF.Abs(height - UIFakeModelObjectHighCache) <= MinChange) return;
        UIFakeModelObjectHighCache = height;
        // A local height of 0 gives -28, the template's value, and a height of 0.5 gives -28 + 10
        // * 0.5 = -23.
        shadow.Set(previewPlace, shadow.GetVector(previewPlace) with { z = PreviewOffset + OffsetPerMetre * height });
    }

    public void SetQualityLevel(QualityLevel level)
    {
        ChooseShadow(EngineEffectsInterface.GetSingleEffectQualityConf(ShadowEnable));
        // Every condition must hold: the model has a place among those that may show effects, the
        // setting is at least 2, and the player has not hidden this group. Show itself skips
        // lasting effects.
        var show = HangEffectEnabled && EngineEffectsInterface.GetSingleEffectQualityConf(ActorEffectLevel) >= 2
            && !(isMainPlayer && PlayerPreferenceData.HideSelfEffect) && !(isOtherPlayer && PlayerPreferenceData.HidePlayerEffect);
        foreach (var effects in MaterialHolderParticle)
            foreach (var effect in effects) effect.Show(show);
    }

    /// <summary>
    /// Previews get the projected shadow whatever the setting, and the main player gets it from 1
    /// upwards. For other characters 2 means round, 3 means projected, and the rest means none.
    /// With a setting of 1, only the main player and previews have a shadow. Other players also
    /// lose theirs while their effects are disabled.
    /// </summary>
    void ChooseShadow(int kind)
    {
        if (isUIFakeModel || isMainPlayer && mOwnerClientCha != null && kind >= 1) EnableFakeShadow();
        else if (isMainPlayer && mOwnerClientCha != null) DisableFakeShadow();
        else if (mOwnerClientCha == null || isOtherPlayer && !HangEffectEnabled || kind is not (2 or 3)) DisableShadows();
        else if (kind == 2) EnableSimpleShadow();
        else EnableFakeShadow();
    }

    void DisableShadows()
    {
        // This hides the round shadow only with software rendering, so the second call is needed
        // as well.
        DisableFakeShadow();
        DisableSimpleShadow();
    }

    /// <summary>Shows attached meshes again and stops attached particles, because these effects may outlive the model.</summary>
    public void ResumeOnDispose()
    {
        foreach (var effects in MaterialHolderParticle)
            foreach (var effect in effects)
            {
                // Show leaves lasting effects alone, so there is nothing to undo for them.
                if (effect.noDisable || effect.renderer == null) continue;
                if (effect.ps == null) effect.renderer.Enabled = true;
                else effect.Silence();
            }
    }
}
