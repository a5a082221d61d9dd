using Engine;

// Stand-in: texts have no icons.
public static class ResourceManager
{
    public static SceneObject? LoadMessageIcon(SceneObject parent) => null;
}
