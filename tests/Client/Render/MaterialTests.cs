/*
 * Checks how MaterialEffectController changes the materials of a character and gives them back.
 * The constructor builds a figure with one renderer, body, and attaches a controller called looks.
 * The shared material skin must stay unchanged, so effects are read through Own, the material the
 * renderer has at that moment. Time-based effects advance only when looks.Update is called after a
 * game step, which the local Update does. Further tests cover attached objects, shadows, quality
 * levels, hits and hair.
 */
using Engine;
using static EngineEffectsInterface;

/// <summary>Tests for the effects that change a character's materials, and for restoring them.</summary>
public sealed class MaterialTests : IDisposable
{
    readonly GameFixture game = new();
    readonly SceneObject figure = new("figure");
    readonly Material skin = new(Shader.Find("Custom/ShaderForPlayer"));
    readonly MeshRenderer body;
    readonly MaterialEffectController looks;

    public MaterialTests()
    {
        SetQualityLevelRunTimeData(QualityLevel.High);
        // These shaders are static and are needed before an effect asks for them. Dispose clears
        // them again, so no test depends on the one before it.
        MaterialEffectController.ShaderTransparent_s = Shader.Find("Custom/ShaderForPlayerXAlpha_S");
        MaterialEffectController.ShaderGoldSculpture = Shader.Find("Custom/ShaderForPlayer_GoldSculpture");
        // The body is attached before the controller is created, so the controller finds it by
        // itself. Parts added later have to be announced with NotifyGameObjectAttached.
        body = Part("body", figure, skin);
        looks = new MaterialEffectController(figure, null, 1, true);
    }

    public void Dispose()
    {
        MaterialEffectController.ShaderTransparent_s = MaterialEffectController.ShaderGoldSculpture = null;
        game.Dispose();
    }

    static MeshRenderer Part(string name, SceneObject parent, params Material[] materials)
    {
        var part = new SceneObject(name);
        part.Transform.SetParent(parent.Transform, false);
        var renderer = part.Add<MeshRenderer>();
        (renderer.Mesh, renderer.SharedMaterials) = (Mesh.Cube(), materials);
        return renderer;
    }

    /// <summary>
    /// This is read anew each time, because the controller may replace the material between two
    /// checks.
    /// </summary>
    Material Own => body.SharedMaterials[0];

    /// <summary>Advances the game and the character's material effects by a number of frames.</summary>
    void Update(int frames = 1, float seconds = 0.1f)
    {
        for (var i = 0; i < frames; i++)
        {
            // The clock has to move first, since the effects calculate their progress from it.
            game.Run.Step(seconds);
            looks.Update();
        }
    }

    [Fact]
    public void A_fade_reaches_its_target_evenly_and_restores_the_opaque_shader()
    {
        looks.FadeToAlpha(0.5f, 0, 0.5f);
        List<float> seen = [];
        for (var i = 0; i < 6; i++)
        {
            Update();
            seen.Add(MathF.Round(Own.Colour.a, 3));
        }
        // From 1 to 0.5 in 0.5 s is 0.1 per update. The sixth value shows that the fade stops at
        // its target.
        Assert.Equal([0.9f, 0.8f, 0.7f, 0.6f, 0.5f, 0.5f], seen);
        Assert.Equal(("Custom/ShaderForPlayerXAlpha_S", 1f), (Own.Shader!.Name, skin.Colour.a));
        looks.FadeToAlpha(1f, 0, 0.5f);
        Update(5);
        // The alpha is due to reach 1 with the fifth update, but the transparent shader remains
        // until the update after it.
        Assert.Equal("Custom/ShaderForPlayerXAlpha_S", Own.Shader.Name);
        Update();
        Assert.Equal((skin.Shader, 1f), (Own.Shader, Own.Colour.a));
    }

    /// <summary>While the clock is paused, the progress would be 0 / 0 and turn the colour into NaN.</summary>
    [Fact]
    public void Fades_finish_while_the_game_is_paused()
    {
        Clock.Scale = 0f;
        // A duration of 0 must lead straight to the final value, even though no time passes.
        looks.EnableDissolveEffect(0, 0f);
        looks.FadeToColor(Colour.Red, 0, 0f);
        Update(2);
        Assert.Equal((1f, Colour.Red), (Own.GetFloat(ShaderPropertyID_Amount), Own.Colour));
        Clock.Scale = 1f;
    }

    [Fact]
    public void An_ice_effect_removes_its_keyword_when_it_ends()
    {
        looks.FadeToIce(0, 0.2f);
        Update(3);
        // The keyword stays on after the ice has fully formed, because the shader still has to
        // draw it. It may go only when the ice has faded back to 0.
        Assert.Equal((1f, true), (Own.GetFloat(ShaderPropertyID_IceEfFadingProgress), Own.HasKeyword("IceEffect_ON")));
        looks.IceFadingBack(0, 0.2f);
        Update(3);
        Assert.Equal((0f, false), (Own.GetFloat(ShaderPropertyID_IceEfFadingProgress), Own.HasKeyword("IceEffect_ON")));
    }

    [Fact]
    public void A_golden_statue_can_have_a_rim_light()
    {
        looks.SetGoldMaterial(0);
        looks.EnableRimLightEffect(Colour.Green, 1.5f, 0, 0.1f);
        Update(4);
        // The rim light must be added to the golden shader and not replace it with the one for
        // ordinary characters.
        Assert.Equal(("Custom/ShaderForPlayer_GoldSculpture", true), (Own.Shader!.Name, Own.HasKeyword("RIMLIGHT_ON")));
    }

    /// <summary>The model may be reused, so it must not keep any of the effects.</summary>
    [Theory]
    [InlineData(true)]
    [InlineData(false)]
    public void Models_are_returned_with_their_original_materials(bool toPool)
    {
        looks.SetGoldMaterial(0);
        looks.FadeToIce(0, 1f);
        looks.EnableRimLightEffect(Colour.Green, 1.5f, 0, 0.1f);
        looks.FadeToAlpha(0.3f, 0, 1f);
        looks.EnableDissolveEffect(0, 2f);
        looks.SetMaterialColorFinalScale(2.5f, 0);
        // After 0.5 s the rim light is complete, while the ice, the fade and the dissolve effect
        // are still under way. Effects therefore have to be undone in the middle of their progress
        // too.
        Update(5);
        if (toPool) looks.ResetToPool();
        else looks.Dispose();
        // Further updates must not let an unfinished effect write to the material again.
        Update(2);
        Assert.Equal((skin.Shader, Colour.White, 1f), (Own.Shader, Own.Colour, Own.GetFloat(ShaderPropertyID_FinalColorScale)));
        Assert.DoesNotContain((string[])["RIMLIGHT_ON", "IceEffect_ON", "DissolveEffect_ON"], Own.HasKeyword);
        // A pooled model keeps its own copy of the material and the holder for it, ready for the
        // next use. A disposed one gets the shared material back.
        Assert.Equal(!toPool, ReferenceEquals(Own, skin));
        Assert.Equal(toPool, body.Get<MaterialInstanceHolder>() != null);
    }

    [Fact]
    public void Attached_equipment_follows_an_effect_and_is_restored_when_detached()
    {
        looks.SetGoldMaterial(0);
        Material steel = new(Shader.Find("Custom/ShaderForNPC"));
        var sword = Part("sword", figure, steel);
        // The second notification must change nothing. If it recorded the golden material as the
        // original, the sword could not be restored.
        for (var i = 0; i < 2; i++) looks.NotifyGameObjectAttached(sword.Object);
        Assert.Equal("Custom/ShaderForPlayer_GoldSculpture", sword.SharedMaterials[0].Shader!.Name);
        looks.RecoverGoldMaterial(0);
        looks.NotifyGameObjectDetached(sword.Object);
        // The sword is already detached, so the colour may reach only the body.
        looks.SetMaterialColor(Colour.Red, 0);
        Assert.Equal((steel.Shader, Colour.White, Colour.Red), (sword.SharedMaterials[0].Shader, sword.SharedMaterials[0].Colour, Own.Colour));
        // Until now the sword had a copy that looks like steel. Destroying the holder puts the
        // shared material itself back.
        EngineObject.DestroyNow(sword.Get<MaterialInstanceHolder>());
        Assert.Same(steel, sword.SharedMaterials[0]);
    }

    /// <summary>A renderer with one material adds the shadow as a second one. With several materials, the shadow needs its own renderer.</summary>
    [Fact]
    public void A_character_casts_a_shadow_if_allowed()
    {
        var coat = Part("coat", figure, skin, skin);
        looks.NotifyGameObjectAttached(coat.Object);
        var twin = coat.Transform.Find("FakeShadowObj")!.Get<MeshRenderer>()!;
        // The body has its skin and the shadow. The coat keeps its own two materials, and its
        // shadow is drawn by the child object.
        Assert.Equal((2, 2, true, true), (body.SharedMaterials.Length, coat.SharedMaterials.Length, twin.Enabled, body.CastsShadow));
        looks.DisableFakeShadow();
        Assert.Equal((1, false, false), (body.SharedMaterials.Length, twin.Enabled, body.CastsShadow));
        looks.bCanUseShadow = false;
        // The request must be ignored while shadows are not allowed.
        looks.EnableFakeShadow();
        Assert.Equal((1, false), (body.SharedMaterials.Length, twin.Enabled));
    }

    /// <summary>The expected shadows of the player, of a monster, and of another player who is not allowed a shadow, for each value of the setting.</summary>
    [Theory]
    [InlineData(0, "none", "none", "none")]
    [InlineData(1, "drawn", "none", "none")]
    [InlineData(2, "drawn", "spot", "none")]
    [InlineData(3, "drawn", "drawn", "none")]
    public void The_quality_level_decides_who_has_which_shadow(int kind, string self, string monster, string hidden)
    {
        // The cast returns the array of the setting itself, so writing to it changes what the
        // controllers below will read.
        var row = (int[])GetConfValues(SingleEffectQualityConf.ShadowEnable);
        row[(int)QualityLevel.High] = kind;
        Assert.Equal((self, monster, hidden), (ShadowOf(main: true), ShadowOf(main: false), ShadowOf(main: false, player: true)));

        string ShadowOf(bool main, bool player = false)
        {
            var o = new SceneObject("cha");
            var cha = o.Add<ClientCha>();
            cha.SetIsMainPlayer(main);
            cha.SetIsPlayer(main || player);
            var skinned = Part("body", o, skin);
            // Creating the controller is enough to choose the shadow. The quality level High was
            // set by the constructor, which is why that entry of the row is changed.
            _ = new MaterialEffectController(o, null, 1, true);
            // A real shadow is checked first. The simple spot counts only if its panel exists and
            // is active.
            return skinned.CastsShadow ? "drawn" : o.Transform.Find("SimpleShadowPanelObject").Lives(out var spot) && spot.Object.Active ? "spot" : "none";
        }
    }

    [Fact]
    public void Attached_effects_follow_the_quality_level_unless_tagged_as_permanent()
    {
        SceneObject Hang(string tag)
        {
            var aura = new SceneObject("aura") { Tag = tag };
            aura.Transform.SetParent(figure.Transform, false);
            aura.Add<Particles>();
            looks.NotifyGameObjectAttached(aura);
            return aura;
        }
        SceneObject usual = Hang("Effect"), lasting = Hang("EffectNoDisable");
        // The halo has a renderer and no particles, so the quality level must be able to hide it
        // in another way than by stopping emission.
        var halo = Part("halo", figure, skin);
        halo.Object.Tag = "Effect";
        looks.NotifyGameObjectAttached(halo.Object);
        game.Run.Step(0.5f);
        Assert.True(usual.Get<Particles>()!.Emitting);
        SetQualityLevelRunTimeData(QualityLevel.Low);
        Assert.Equal((false, true, false), (usual.Get<Particles>()!.Emitting, lasting.Get<Particles>()!.Emitting, halo.Enabled));
        SetQualityLevelRunTimeData(QualityLevel.High);
        Assert.Equal((true, true), (usual.Get<Particles>()!.Emitting, halo.Enabled));
        SetQualityLevelRunTimeData(QualityLevel.Low);
        looks.ResetToPool();
        looks.ReuseFromPool();
        SetQualityLevelRunTimeData(QualityLevel.Low);
        // After a return to the pool, the tag no longer keeps the effect running: setting the
        // level again leaves both objects off.
        Assert.Equal((false, false), (lasting.Get<Particles>()!.Emitting, halo.Enabled));
    }

    /// <summary>Each height is relative to the original position, not to the previous one.</summary>
    [Fact]
    public void The_shadow_of_a_preview_follows_its_height()
    {
        var model = new SceneObject("preview").Add<FakeModelObj>();
        model.modelObj = new SceneObject("inner");
        var inner = Part("body", model.Object, skin);
        var preview = new MaterialEffectController(model.Object, null, 1, true);
        // The heights go up and then down. They should give -23, -18 and -26. Adding each height
        // to the previous one would already give -13 for the second.
        foreach (var height in (float[])[0.5f, 1f, 0.2f])
        {
            model.modelObj.Transform.LocalPosition = new Vector3(0f, height, 0f);
            preview.Update();
            Assert.Equal(-28f + 10f * height, inner.SharedMaterials[1].GetVector("_UIFactor").z, 3);
        }
        Assert.Equal(0.5f, preview.GetShadowIntensity());
    }

    /// <summary>A shader can show the last two hits. After a while, the object gets its shared material back.</summary>
    [Fact]
    public void Hits_are_passed_to_the_material_for_a_while()
    {
        var shader = Shader.Read("dented", """
            //! shader Test/Dented
            //! number _CollidTime1 0
            //! number _CollidTime2 0
            //! vector _ColliInfo 0 0 0 0.5
            void main() { }
            """);
        Material usual = new(shader);
        var shield = Part("shield", figure, usual);
        var hits = shield.Object.Add<CollisionMatRecovery>();
        foreach (var time in (float[])[1f, 2f]) hits.SetStartTime(time);
        // The newest hit is in the first slot and the previous one moves to the second.
        Assert.Equal((2f, 1f), (shield.SharedMaterials[0].GetFloat("_CollidTime1"), shield.SharedMaterials[0].GetFloat("_CollidTime2")));
        // A hit at the current time restarts the waiting period. The material is still the changed
        // one after 0.4 s and the shared one again after 0.8 s.
        hits.SetStartTime(Clock.SinceSceneLoad);
        game.Run.Step(4, 0.1f);
        Assert.NotSame(usual, shield.SharedMaterials[0]);
        game.Run.Step(4, 0.1f);
        Assert.Same(usual, shield.SharedMaterials[0]);
    }

    [Fact]
    public void Hair_swings_only_at_higher_quality_levels()
    {
        SetQualityLevelRunTimeData(QualityLevel.Medium);
        var hair = new SceneObject("hair");
        hair.Transform.SetParent(figure.Transform, false);
        var bone = hair.Add<SpringBone>();
        hair.Add<ClothInterface>();
        game.Run.Step(2);
        Assert.False(bone.Enabled);
        SetQualityLevelRunTimeData(QualityLevel.High);
        // The hair needs time to come to rest, so that the stored rotation is its resting
        // position.
        game.Run.Step(30);
        var hanging = bone.Transform.LocalRotation;
        // A sudden move leaves the hair behind. It must turn by more than 3 degrees in the next
        // step and return to within 1 degree of its rest.
        figure.Transform.Position += Vector3.Right;
        game.Run.Step(1);
        Assert.True(Quaternion.Angle(hanging, bone.Transform.LocalRotation) > 3f);
        game.Run.Step(120);
        Assert.True(Quaternion.Angle(hanging, bone.Transform.LocalRotation) < 1f);
    }
}
