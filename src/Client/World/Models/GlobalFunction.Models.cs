using Engine;

public static partial class GlobalFunction
{
    /// <summary>The first object of that name in a character's tree, remembered by it. One that is missing is searched for at every call.</summary>
    public static Transform? FindClientChaChildByName(ClientCha? clientCha, string childName, bool includeInactive)
    {
        if (clientCha == null) return null;
        var known = clientCha.childCachedTransform;
        if (known.TryGetValue(childName, out var child))
        {
            // A body that is hidden behind another shape is no place for anything new.
            if (child != null && (includeInactive || child.Object.ActiveInTree)) return child;
            known.Remove(childName);
        }
        return known[childName] = FindChildByName(clientCha.cachedTransform, childName, includeInactive);
    }
}
