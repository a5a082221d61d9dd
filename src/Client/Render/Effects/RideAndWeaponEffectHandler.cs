using Engine;

/// <summary>Stands on a mount or a weapon and shows the effects that are built into it, as far as the player wants to see such.</summary>
public class RideAndWeaponEffectHandler : Component
{
    const int Unknown = -1;

    /// <summary>All that stand somewhere.</summary>
    public static List<RideAndWeaponEffectHandler> allEffectHandler = [];

    /// <summary>Others' things are on the first layer, the player's own on the second.</summary>
    static int cityChaLayer = Unknown, backLayer = Unknown;

    /// <summary>All direct children, where the model names none.</summary>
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

    /// <param name="state">Whether they show.</param>
    /// <param name="hideSelf">Meant are the player's own.</param>
    public void HandleEffect(bool state, bool hideSelf)
    {
        if (cachedObject.Layer != (hideSelf ? backLayer : cityChaLayer)) return;
        foreach (var effect in allEffect)
            if (effect != null) effect.SetActive(state);
    }

    public override void OnDestroyed() => allEffectHandler.Remove(this);
}
