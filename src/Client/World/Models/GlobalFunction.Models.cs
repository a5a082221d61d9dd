using Engine;

public static partial class GlobalFunction
{
    /// <summary>
    /// Returns the first object with this name in a character's hierarchy, or null. Results are cached, but missing objects are searched for on each
    /// call.
    /// </summary>
    public static Transform? FindClientChaChildByName(ClientCha? clientCha, string childName, bool includeInactive)
    {
        if (clientCha == null) return null;
        var known = clientCha.childCachedTransform;
        if (known.TryGetValue(childName, out var child))
        {
            // The cached object may belong to a model that a model change has hidden. If so, search again.
            if (child != null && (includeInactive || child.Object.ActiveInTree)) return child;
            known.Remove(childName);
        }
        return known[childName] = FindChildByName(clientCha.cachedTransform, childName, includeInactive);
    }
}
