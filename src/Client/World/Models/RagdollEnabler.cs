using Engine;

/// <summary>Lets a figure's bodies fall, and holds them again.</summary>
public class RagdollEnabler : Component
{
    const int DefaultBodies = 20;

    /// <summary>Of its own: as many as there are figures would use up the lists that are lent for a moment.</summary>
    readonly List<Body> _lstRigidBodys = new(DefaultBodies);

    public override void OnWake() => InitData();

    public void InitData()
    {
        Collect();
        foreach (var body in _lstRigidBodys) body.Collisions = false;
    }

    /// <summary>The figure may have got another model.</summary>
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
