/*
 * Switches scene objects on and off. The quality handler registers itself on waking and
 * unregisters when destroyed; in between, SetQualityLevel goes through its four lists.
 * SceneEffectConfig gives static access to one node of scene effects, and MeshCombinParameter only
 * carries data.
 */
using Engine;

/// <summary>Shows objects only from a certain quality level upwards. If an object is in several lists, the lowest level applies.</summary>
public class SceneObjQualityHandler : Component, EngineEffect
{
    public List<SceneObject?> HideObj_VeryLow = [], HideObj_Low = [], HideObj_Medium = [], HideObj_High = [];

    public override void OnWake() => EngineEffectsInterface.RegisiterEngineEffect(this);
    public override void OnDestroyed() => EngineEffectsInterface.UnRegisiterEngineEffect(this);

    public void SetQualityLevel(QualityLevel level)
    {
        // A number outside the enum leaves the objects as they are.
        if (!Enum.IsDefined(level)) return;
        // The order decides for objects in several lists, as the last call wins: at Medium, an
        // object in the High and Low lists is hidden here and shown again by the Low list.
        Show(HideObj_High, level >= QualityLevel.High);
        Show(HideObj_Medium, level >= QualityLevel.Medium);
        Show(HideObj_Low, level >= QualityLevel.Low);
        Show(HideObj_VeryLow, level >= QualityLevel.Low);
    }

    static void Show(List<SceneObject?> things, bool areShown)
    {
        foreach (var thing in things)
            if (thing != null) thing.Active = areShown;
    }
}

public class SceneEffectConfig : Component
{
    public static SceneEffectConfig? Instance { get; private set; }

    public SceneObject? SceneEffectNode;

    static SceneEffectConfig() => GameStatics.EndWithGame(static () => Instance = null);

    /// <summary>
    /// The component that woke last is the one that Instance returns.
    /// </summary>
    public override void OnWake() => Instance = this;

    public void SetSceneEffectActive(bool active)
    {
        if (SceneEffectNode != null) SceneEffectNode.Active = active;
    }
}

public class MeshCombinParameter
{
    public Mesh? mesh;
    public Transform? transform;
    public bool needDestroy;
}
