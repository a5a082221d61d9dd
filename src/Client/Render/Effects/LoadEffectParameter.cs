using Engine;
using GCGame.Table;

/// <summary>Called with the root object of an effect that has started, or with null if it could not be shown.</summary>
public delegate void LoadEffectCallBack(SceneObject? effect, object? param);

/// <summary>A request to play an effect. It is returned to its pool when the effect has started or cannot be shown.</summary>
public class LoadEffectParameter : IResetable
{
    static readonly ObjectPoolWithReset<LoadEffectParameter> objPool = new(30, 0);

    /// <summary>The object to attach the effect to, or null for an effect in the world.</summary>
    public SceneObject? parentObj;
    public bool isMainPlayerEffect;
    /// <summary>Whether a parent was given. It may be destroyed while the effect loads.</summary>
    public bool hasHangingObject;
    public Vector3 addPosition;
    public Quaternion addRotation;
    public Tab_Effects? effectTab;
    public uint effectGlobalID;
    /// <summary>The duration in seconds, or a negative number to play until stopped.</summary>
    public float durationTime;
    public int showLayer;
    public bool isLowEffect;
    public float scale = 1f;
    public LoadEffectCallBack? callBack;
    public object? callBackParam;

    public static LoadEffectParameter New() => objPool.New();
    public void Store() => objPool.Store(this);

    public void ResetParameter(SceneObject? parent, bool isMainPlayer, Vector3 position, Quaternion rotation, Tab_Effects row, float duration, int layer,
        bool isLow, float size, LoadEffectCallBack? finished, object? param)
    {
        (parentObj, hasHangingObject, isMainPlayerEffect) = (parent, parent != null, isMainPlayer);
        (addPosition, addRotation, scale) = (position, rotation, size);
        (effectTab, durationTime, showLayer, isLowEffect) = (row, duration, layer, isLow);
        (callBack, callBackParam) = (finished, param);
    }

    public void Reset()
    {
        parentObj = null;
        effectTab = null;
        callBack = null;
        callBackParam = null;
        scale = 1f;
    }
}
