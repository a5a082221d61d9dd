using Engine;

/// <summary>Lets a figure's bodies fall, and holds them again.</summary>
public class RagdollEnabler : Component
{
    const int UsualBodies = 20;

    List<Body>? _lstRigidBodys;

    public override void OnWake() => InitData();

    public void InitData()
    {
        Collect();
        foreach (var body in _lstRigidBodys!) body.Collisions = false;
    }

    /// <summary>The figure may have got another model.</summary>
    public void ReUseComponent()
    {
        Collect();
        DeactiveRagdoll();
    }

    void Collect()
    {
        GiveBack();
        ListPool.Instance.Get<Body>(out List<Body> bodies, UsualBodies);
        Object.GetAllInTree(false, bodies);
        _lstRigidBodys = bodies;
    }

    public void ActivateRagdoll() => Switch(falls: true);
    public void DeactiveRagdoll() => Switch(falls: false);

    void Switch(bool falls)
    {
        if (_lstRigidBodys is null) return;
        ListPool.Instance.Get<Collider>(out List<Collider> shapes, UsualBodies);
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

    void GiveBack()
    {
        ListPool.Instance.Remove(_lstRigidBodys);
        _lstRigidBodys = null;
    }

    public override void OnDestroyed() => GiveBack();
}
