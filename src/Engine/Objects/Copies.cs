/*
 * Turns a template, scene object or component into a new scene object, or logs an error and
 * returns null.
 */
namespace Engine;

/// <summary>Creates objects from templates or from existing objects.</summary>
static class Copies
{
    public static SceneObject? Make(EngineObject? original, Transform? parent, Vector3? position, string? name)
    {
        if (original == null)
        {
            Log.Error("There is nothing to copy, because the original is null or destroyed.");
            return null;
        }
        switch (original)
        {
            case Template t:
                return t.Copy(parent, position, name);
            // This case must precede the plain SceneObject case. The copy is made from Origin, and
            // the object itself is not passed on.
            case SceneObject { Origin: { IsNone: false } t }:
                return t.Copy(parent, position, name);
            case SceneObject o:
                return new TreeCopy().Make(o, parent, position, name);
            // Copies the component's whole object. Object throws if the component was never added
            // to one.
            case Component c:
                return Make(c.Object, parent, position, name);
            default:
                Log.Error($"Cannot copy {original.Name} into the scene: a {original.GetType().Name} is not a scene object.");
                return null;
        }
    }
}
