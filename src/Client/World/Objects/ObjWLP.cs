using Engine;
using static GlobalDefine;

/// <summary>
/// Anything that stands in a scene under an id: characters, things to gather, dropped items. The id is the key of
/// <see cref="ObjManager"/>.
/// </summary>
public class ObjWLP : Component
{
    public int objID = 1;

    /// <summary>Row of the table that describes this kind of object.</summary>
    public int objAttrID;

    public float objRaduis = 1f, objHeight = 1f;
    public ObjType objType = ObjType.OBJTYPE_INVALID;

    Transform? _cachedTransform;
    SceneObject? _cachedGameObject;

    /// <summary>Kinds that wake in their own way leave it off.</summary>
    protected bool bHasCallAwake;

    public Transform cachedTransform => _cachedTransform != null ? _cachedTransform : _cachedTransform = Transform;
    public SceneObject cachedGameObject => _cachedGameObject != null ? _cachedGameObject : _cachedGameObject = Object;

    Transform Place => bHasCallAwake ? cachedTransform : Transform;

    /// <summary>The kind of object; it hides the run-time type on purpose, as scripts ask for it by this name.</summary>
    public new ObjType GetType() => objType;

    public override void OnWake() => bHasCallAwake = true;

    public virtual void Dispose()
    {
        (objID, objAttrID, objRaduis, objHeight, objType) = (-1, -1, 1f, 1f, ObjType.OBJTYPE_INVALID);
        (_cachedTransform, _cachedGameObject) = (null, null);
    }

    public virtual bool InitObjAttr() => true;

    /// <summary>Puts the object on the ground.</summary>
    public virtual void SetPositionWLP(float x, float z) => Place.Position = new Vector3(x, GetPositionWLPHeight(x, z), z);

    public virtual float GetPositionWLPHeight(float x, float z) => PathFinder.GetHeight(x, z);
    public virtual float GetRadius() => objRaduis;
    public virtual float GetRadiusWithScale() => objRaduis * Place.LocalScale.x;
    public virtual void SetRadius(float radius) => objRaduis = radius;
    public virtual float GetHeight() => objHeight;
    public virtual float GetHeightWithScale() => objHeight * Place.LocalScale.y;
    public virtual void SetHeight(float height) => objHeight = height;
    public virtual bool CanInteract(bool showNotice) => false;
}
