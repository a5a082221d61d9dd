namespace Engine;

/// <summary>
/// One or more trees of objects, from which <see cref="SceneObject.Copy"/> creates objects. Types, members, values and references are resolved when
/// the template is loaded.
/// </summary>
public sealed partial class Template : EngineObject, IPackedAsset<Template>
{
    static string IPackedAsset<Template>.Kind => "template";
    static Template? IPackedAsset<Template>.Read(AssetData data) => TemplateLoader.Load(data.Bytes, $"{data.File}/{data.Name}", data.Links);

    internal readonly List<ObjectPlan> Objects = [];
    internal int ComponentSlots;
    SceneObject? prototype;

    /// <summary>Gets the render settings of a scene. Empty for other templates.</summary>
    internal List<SettingPlan> Settings { get; } = [];

    /// <summary>
    /// Gets an object that represents this template in fields of type object or component. It never wakes, and copying it copies the template.
    /// </summary>
    internal SceneObject Prototype
    {
        get
        {
            if (prototype == null)
            {
                prototype = Build(0, out _);
                prototype.Origin = this;
            }
            return prototype;
        }
    }

    internal SceneObject Copy(Transform? parent, Vector3? position, string? name)
    {
        var made = Build(0, out _);
        made.Name = name ?? Name + "(Clone)";
        made.Awaken(parent, position);
        return made;
    }

    /// <summary>Creates all objects of the template as part of a scene. They wake together.</summary>
    internal void Fill(SceneRef scene)
    {
        foreach (var setting in Settings) setting.Apply();
        var objects = new SceneObject[Objects.Count];
        var components = new Component?[ComponentSlots];
        BuildAll(objects, components);
        var roots = new List<SceneObject>();
        for (var i = 0; i < objects.Length; i++)
            if (Objects[i].Parent < 0) roots.Add(objects[i]);
        foreach (var root in roots) Scenes.Adopt(root, scene);
        SceneObject.Awaken(roots);
    }

    SceneObject Build(int root, out Component?[] components)
    {
        var objects = new SceneObject[Objects.Count];
        components = new Component?[ComponentSlots];
        BuildAll(objects, components);
        return objects[root];
    }

    void BuildAll(SceneObject[] objects, Component?[] components)
    {
        for (var i = 0; i < objects.Length; i++)
        {
            var plan = Objects[i];
            var o = objects[i] = SceneObject.CreateDormant(plan.Name);
            o.Layer = plan.Layer;
            o.Tag = plan.Tag;
            o.Active = plan.Active;
            o.Transform.SetLocal(plan.Position, plan.Rotation, plan.Scale);
            if (plan.Parent >= 0) o.Transform.SetParent(objects[plan.Parent].Transform, false);
            foreach (var part in plan.Components)
            {
                if (o.Add(part.Type) is not { } c) continue;
                c.Enabled = part.Enabled;
                c.Plan = part;
                components[part.Slot] = c;
            }
        }
        var inner = new InnerObjects(objects, components);
        foreach (var plan in Objects)
        {
            foreach (var part in plan.Components)
            {
                if (components[part.Slot] is not { } c) continue;
                foreach (var value in part.Values) value.Apply(c, inner);
            }
        }
    }

    private protected override void Released()
    {
        if (prototype != null) DestroyNow(prototype);
    }
}

/// <summary>An object of a template. Parents come before their children.</summary>
sealed class ObjectPlan
{
    public string Name = "";
    public int Parent = -1;
    public bool Active = true;
    public int Layer;
    public string Tag = "";
    public Vector3 Position, Scale = Vector3.One;
    public Quaternion Rotation = Quaternion.Identity;
    public List<ComponentPlan> Components = [];
}

sealed class ComponentPlan(Type type, int slot)
{
    public readonly Type Type = type;
    /// <summary>The index among all components of the template.</summary>
    public readonly int Slot = slot;
    public bool Enabled = true;
    public List<MemberPlan> Values = [];
}

/// <summary>The value of a member. The scope is the position of an embedded template, whose references are relative to it.</summary>
readonly record struct MemberPlan(Member Member, ValuePlan Value, InnerScope Scope, string Place)
{
    public void Apply(Component target, in InnerObjects inner)
    {
        try
        {
            Member.Set(target, Value.Make(inner.From(Scope)));
        }
        catch (Exception e)
        {
            Log.Error($"{Place}: {e.GetType().Name}: {e.Message}");
        }
    }
}

/// <summary>A static setting of a scene, such as fog or ambient light.</summary>
sealed record SettingPlan(System.Reflection.PropertyInfo Property, ValuePlan Value)
{
    public void Apply() => Property.SetValue(null, Value.Make(default));
}

readonly record struct InnerScope(int FirstObject, int FirstComponent);

/// <summary>The objects and components of a copy that is being created.</summary>
readonly struct InnerObjects(SceneObject[] objects, Component?[] components, InnerScope scope = default)
{
    public SceneObject Object(int i) => objects[scope.FirstObject + i];
    public Component? Component(int slot) => components[scope.FirstComponent + slot];
    public InnerObjects From(InnerScope other) => new(objects, components, other);
}

/// <summary>A scene in a bundle.</summary>
sealed class SceneTemplate(Template template) : EngineObject, IPackedAsset<SceneTemplate>
{
    public const string Kind = "scene";

    public Template Template => template;

    static string IPackedAsset<SceneTemplate>.Kind => Kind;
    static SceneTemplate? IPackedAsset<SceneTemplate>.Read(AssetData data) =>
        TemplateLoader.Load(data.Bytes, $"{data.File}/{data.Name}", data.Links) is { } t ? new SceneTemplate(t) : null;
}
