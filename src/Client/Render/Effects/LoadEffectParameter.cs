using Engine;
using GCGame.Table;

/// <summary>Hears what became of a play: the effect's root, or none when it could not be shown.</summary>
public delegate void LoadEffectCallBack(SceneObject? effect, object? param);

/// <summary>A play between its request and the moment when it is seen.</summary>
public class LoadEffectParameter : IResetable
{
    static readonly ObjectPoolWithReset<LoadEffectParameter> objPool = new(30, 0);

    /// <summary>None for an effect that stands in the world.</summary>
    public SceneObject? parentObj;
    public bool isMainPlayerEffect;
    /// <summary>A parent was given, which may be gone by now.</summary>
    public bool hasHangingObject;
    public Vector3 addPosition;
    public Quaternion addRotation;
    public Tab_Effects? effectTab;
    public uint effectGlobalID;
    /// <summary>Negative until somebody stops it.</summary>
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
