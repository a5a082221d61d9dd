using Engine;

/// <summary>Shows or hides the effects that are built into a mount or weapon, depending on the player's settings.</summary>
public class RideAndWeaponEffectHandler : Component
{
    const int Unknown = -1;

    public static List<RideAndWeaponEffectHandler> allEffectHandler = [];

    /// <summary>The layers of models. Other players' models are on CityCha, and the player's own are on BackLayer.</summary>
    static int cityChaLayer = Unknown, backLayer = Unknown;

    /// <summary>The effects to show or hide. The default is all direct children.</summary>
    public SceneObject?[] allEffect = [];
    SceneObject cachedObject = null!;

    static RideAndWeaponEffectHandler() => GameStatics.EndWithGame(static () =>
    {
        allEffectHandler.Clear();
        cityChaLayer = backLayer = Unknown;
    });

    public override void OnWake()
    {
        cachedObject = Object;
        if (backLayer == Unknown) (backLayer, cityChaLayer) = (Layers.Number("BackLayer"), Layers.Number("CityCha"));
    }

    public override void OnStart()
    {
        allEffectHandler.Add(this);
        if (allEffect.Length == 0) allEffect = [.. Enumerable.Range(0, Transform.ChildCount).Select(i => Transform.Child(i).Object)];
        HandleEffect(!PlayerPreferenceData.HidePlayerEffect, false);
        HandleEffect(!PlayerPreferenceData.HideSelfEffect, true);
    }

    /// <param name="state">Whether the effects are shown.</param>
    /// <param name="hideSelf">Whether this applies to the player's own effects instead of those of others.</param>
    public void HandleEffect(bool state, bool hideSelf)
    {
        if (cachedObject.Layer != (hideSelf ? backLayer : cityChaLayer)) return;
        foreach (var effect in allEffect)
            if (effect != null) effect.SetActive(state);
    }

    public override void OnDestroyed() => allEffectHandler.Remove(this);
}
