using Engine;

// Stand-in: nobody falls apart.
public class RagdollEnabler : Component
{
    public void ActivateRagdoll() { }
    public void DeactiveRagdoll() { }
    public void ReUseComponent() { }
}
