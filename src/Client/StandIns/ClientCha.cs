using Engine;

// Stand-in: characters have no data and no model.
public class ClientCha : Component
{
    public Dictionary<string, Transform?> childCachedTransform = [];
    public Transform cachedTransform => Transform;
}
