using Engine;

// Stand-in: texts have no icons.
public static class ResourceManager
{
    public static EngineObject? LoadResource(string path, Type? type = null) => BuiltIn.Load(path, type);
    public static SceneObject? LoadMessageIcon(SceneObject parent) => null;
}
