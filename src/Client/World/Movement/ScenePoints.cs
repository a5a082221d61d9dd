using Engine;

/// <summary>Creates points in a scene that react to players nearby, such as portals. All points of a type use the same model.</summary>
static class ScenePoints
{
    /// <summary>Creates the points of a scene, one for each row, and removes those of the previous scene.</summary>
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
