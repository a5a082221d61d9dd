using Engine;

/// <summary>Tests for effects that belong to the model of a mount or weapon.</summary>
public class BuiltInEffectTests
{
    [Fact]
    public void Players_choose_whose_effects_are_shown()
    {
        using var game = new GameFixture();
        var (others, own) = (Thing("CityCha"), Thing("BackLayer"));
        PlayerPreferenceData.HidePlayerEffect = true;
        game.Step(2);
        Assert.Equal((false, true), (Shines(others), Shines(own)));
        PlayerPreferenceData.HideSelfEffect = true;
        PlayerPreferenceData.HidePlayerEffect = false;
        ConfigGameSetting.OnPlayerPreferenceDataChange(PlayerPreferenceData.keyHideSelfEffect);
        ConfigGameSetting.OnPlayerPreferenceDataChange(PlayerPreferenceData.keyHidePlayerEffect);
        Assert.Equal((true, false), (Shines(others), Shines(own)));
        EngineObject.DestroyNow(others);
        Assert.Single(RideAndWeaponEffectHandler.allEffectHandler);
    }

    static SceneObject Thing(string layer)
    {
        var thing = new SceneObject(layer) { Layer = Layers.Number(layer) };
        new SceneObject("glow").Transform.SetParent(thing.Transform, false);
        thing.Add<RideAndWeaponEffectHandler>();
        return thing;
    }

    static bool Shines(SceneObject thing) => thing.Transform.Child(0).Object.Active;
}
