/*
 * Prepares character shadows from the scene object called mainlight, through three components that
 * don't call each other. One writes the light's direction and the object's height into a shared
 * vector of its painted shadow materials, one keeps a projector at a fixed distance from a bone,
 * and one makes its camera draw with a replacement shader. The light is looked up in OnStart only,
 * so a later turn of the light is not picked up here.
 */
using Engine;


/// <summary>Passes the direction of the light and the height of the object to materials with a painted shadow.</summary>
public class AutoShadowController : Component
{
    const string Painted = "FakeShadow";

    static readonly int info = Shader.PropertyId("_lightinfo");
    float lastPosY = -1000f;

    public override void OnStart()
    {
        if (SceneObject.Find("mainlight").Lives(out var sun))
        {
            var way = sun.Transform.Forward;
            Write(before => new Vector4(way.x, way.y, way.z, before.w));
        }
        lastPosY = Transform.Position.y;
    }

    public override void OnFrame()
    {
        if (Transform.Position.y == lastPosY) return;
        lastPosY = Transform.Position.y;
        Write(before => new Vector4(before.x, before.y, before.z, lastPosY));
    }

    /// <summary>
    /// Reads the vector of each matching material, lets the caller change it and writes it back.
    /// The direction in x, y, z and the height in w are set at different times, so each caller must
    /// hand back the other's parts unchanged.
    /// </summary>
    void Write(Func<Vector4, Vector4> change)
    {
        if (!Get<Renderer>().Lives(out var renderer)) return;
        foreach (var material in renderer.OwnMaterials)
            if (material != null && material.Name.Contains(Painted)) material.Set(info, change(material.GetVector(info)));
    }
}

/// <summary>Places a shadow projector between the light and the character, aimed at the hips.</summary>
public class PlayerShadowProjector : Component
{
    const string Hips = "Bip001";

    static readonly Quaternion withoutSun = new(0.7f, 0f, 0f, 0.7f);

    public SceneObject? ModelObject, TargetObject;
    public float Distance = 3f;

    public override void OnStart() =>
        Transform.Rotation = SceneObject.Find("mainlight").Lives(out var sun) && sun.Get<Light>() != null ? sun.Transform.Rotation : withoutSun;

    public override void OnFrame()
    {
        if (ModelObject == null) return;
        // The search repeats each frame until the bone is found, and the model itself is followed
        // meanwhile.
        if (TargetObject == null) TargetObject = findTargetObject(ModelObject, Hips);
        var followed = TargetObject != null ? TargetObject : ModelObject;
        Transform.Position = followed.Transform.Position - Transform.Forward.Normalised * Distance;
    }

    /// <summary>
    /// Searches depth first and returns null if no descendant matches. The name of curObj itself is
    /// not compared.
    /// </summary>
    public static SceneObject? findTargetObject(SceneObject curObj, string name)
    {
        if (curObj.Transform.Find(name).Lives(out var own)) return own.Object;
        for (var i = 0; i < curObj.Transform.ChildCount; i++)
            if (findTargetObject(curObj.Transform.Child(i).Object, name).Lives(out var found)) return found;
        return null;
    }
}

/// <summary>Renders the view of its camera with the shadow shader.</summary>
public class PlayerShadowCamera : Component
{
    public Shader? repShader;

    public override void OnStart()
    {
        repShader = Shader.Find("Shaders/PlayerShadowRep");
        if (repShader != null && Get<Camera>().Lives(out var camera)) camera.SetReplacement(repShader, "ShadowType");
    }
}
