using Engine;
using static GlobalDefine;

/// <summary>
/// The base class of all scene objects with an ID: characters, objects to gather and dropped items. They are registered in the <see
/// cref="ObjManager"/>.
/// </summary>
public class ObjWLP : Component
{
    public int objID = 1;

    /// <summary>The ID of the table row that defines this type of object.</summary>
    public int objAttrID;

    public float objRaduis = 1f, objHeight = 1f;
    public ObjType objType = ObjType.OBJTYPE_INVALID;

    Transform? _cachedTransform;
    SceneObject? _cachedGameObject;

    /// <summary>Whether <see cref="OnWake"/> has been called. Derived classes that override it without calling the base method leave this false.</summary>
    protected bool bHasCallAwake;

    public Transform cachedTransform => _cachedTransform != null ? _cachedTransform : _cachedTransform = Transform;
    public SceneObject cachedGameObject => _cachedGameObject != null ? _cachedGameObject : _cachedGameObject = Object;

    Transform Place => bHasCallAwake ? cachedTransform : Transform;

    /// <summary>Returns the type of the object. This hides <see cref="object.GetType"/> on purpose, because scripts use this name.</summary>
    public new ObjType GetType() => objType;

    public override void OnWake() => bHasCallAwake = true;

    public virtual void Dispose()
    {
        (objID, objAttrID, objRaduis, objHeight, objType) = (-1, -1, 1f, 1f, ObjType.OBJTYPE_INVALID);
        (_cachedTransform, _cachedGameObject) = (null, null);
    }

    public virtual bool InitObjAttr() => true;

    /// <summary>Moves the object to a position on the ground.</summary>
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
