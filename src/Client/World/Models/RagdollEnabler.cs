using Engine;

/// <summary>Switches a model between animation and ragdoll physics.</summary>
public class RagdollEnabler : Component
{
    const int DefaultBodies = 20;

    /// <summary>Not taken from the list pool, because it is kept for as long as the model exists.</summary>
    readonly List<Body> _lstRigidBodys = new(DefaultBodies);

    public override void OnWake() => InitData();

    public void InitData()
    {
        Collect();
        foreach (var body in _lstRigidBodys) body.Collisions = false;
    }

    /// <summary>Finds the bodies again, because the model may have changed.</summary>
    public void ReUseComponent()
    {
        Collect();
        DeactiveRagdoll();
    }

    void Collect()
    {
        _lstRigidBodys.Clear();
        Object.GetAllInTree(false, _lstRigidBodys);
    }

    public void ActivateRagdoll() => Switch(falls: true);
    public void DeactiveRagdoll() => Switch(falls: false);

    void Switch(bool falls)
    {
        ListPool.Instance.Get<Collider>(out List<Collider> shapes, DefaultBodies);
        foreach (var body in _lstRigidBodys)
        {
            if (body == null) continue;
            (body.Collisions, body.Kinematic) = (falls, !falls);
            shapes.Clear();
            body.Object.GetAll(shapes);
            if (shapes.Count > 0) shapes[0].Enabled = falls;
        }
        ListPool.Instance.Remove(shapes);
    }

    public override void OnDestroyed() => _lstRigidBodys.Clear();
}
