using Engine;

/// <summary>Places in a scene where something happens to whoever comes near: one model for all of a kind, one copy for each row.</summary>
static class ScenePoints
{
    /// <summary>Sets up a scene's points below a root of their own; those of the last scene go.</summary>
    public static SceneObject? Build<TRow>(SceneObject? former, string rootName, string model, int scene, List<TRow> rows, Action<SceneObject, TRow> setUp)
    {
        if (former != null) EngineObject.Destroy(former);
        if (rows.Count == 0) return null;
        var root = new SceneObject(rootName) { Tag = rootName };
        BundleManager.LoadModelInQueue(model, true, (_, template, _, _, _) =>
        {
            if (template == null || GameManager.gameManager.RunningScene != scene || root == null) return;
            foreach (var row in rows)
                if (SceneObject.Copy(template, root.Transform).Lives(out var point)) setUp(point, row);
        });
        return root;
    }
}
