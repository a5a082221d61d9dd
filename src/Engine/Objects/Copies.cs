namespace Engine;

/// <summary>Makes living objects from templates, and copies of living objects.</summary>
internal static class Copies
{
    public static SceneObject? Make(EngineObject? template, Transform? parent, Vector3? position, string? name) =>
        // Stand-in: templates are copied once their loader exists.
        null;
}
