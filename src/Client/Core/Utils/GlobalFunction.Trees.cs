/*
 * Changes and searches trees of scene objects. The tag is spread by recursion, while the layer
 * methods pass true to SetLayer instead of visiting the children themselves. Methods that take a
 * nullable object do nothing when it is null.
 */
using Engine;

public static partial class GlobalFunction
{
    const int ListSize = 20;

    /// <summary>Destroys all children of a grid immediately.</summary>
    public static void CleanGrid(SceneObject? grid)
    {
        // Taking child 0 until none is left needs each child to be gone at once. With delayed
        // destruction the count would not fall and the loop would not end.
        if (grid == null) return;
        while (grid.Transform.ChildCount > 0) EngineObject.DestroyNow(grid.Transform.Child(0).Object);
    }

    public static void SetMeAndChildLayer(Transform? layerTrans, int layer)
    {
        if (layerTrans != null) layerTrans.Object.SetLayer(layer, true);
    }

    public static void SetMeAndChildTag(Transform? layerTrans, string tagName)
    {
        if (layerTrans == null) return;
        layerTrans.Object.Tag = tagName;
        for (var i = 0; i < layerTrans.ChildCount; i++) SetMeAndChildTag(layerTrans.Child(i), tagName);
    }

    public static void SetMeAndChildLayerByGetComponentsInChildren(SceneObject? obj, int layer)
    {
        if (obj != null) obj.SetLayer(layer, true);
    }

    /// <summary>Returns the first object with this name in the tree, including the owner. If the name is empty, returns the owner.</summary>
    public static Transform? FindChildByName(Transform ownerTransform, string? childName, bool includeInactive)
    {
        if (string.IsNullOrEmpty(childName)) return ownerTransform;
        ListPool.Instance.Get<Transform>(out List<Transform> all, ListSize);
        try
        {
            ownerTransform.Object.GetAllInTree(includeInactive, all);
            foreach (var t in all)
                if (t != null && t.Name == childName) return t;
            return null;
        }
        finally
        {
            // This also runs on the early return inside the loop, so the list goes back to the
            // pool on each path and must not be kept.
            ListPool.Instance.Remove(all);
        }
    }
}
