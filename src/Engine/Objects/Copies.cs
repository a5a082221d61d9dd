namespace Engine;

/// <summary>Creates objects from templates or from existing objects.</summary>
static class Copies
{
    public static SceneObject? Make(EngineObject? original, Transform? parent, Vector3? position, string? name)
    {
        if (original == null)
        {
            Log.Error("There is nothing to copy: the original is none.");
            return null;
        }
        switch (original)
        {
            case Template t:
                return t.Copy(parent, position, name);
            case SceneObject { Origin: { IsNone: false } t }:
                return t.Copy(parent, position, name);
            case SceneObject o:
                return new TreeCopy().Make(o, parent, position, name);
            case Component c:
                return Make(c.Object, parent, position, name);
            default:
                Log.Error($"A {original.GetType().Name} can't be copied into the scene.");
                return null;
        }
    }
}
