using Engine;

/// <summary>Marks the tutorial's next destination on the ground.</summary>
public class NewBieCopySceneLogic : Component
{
    public static NewBieCopySceneLogic? Instance { get; private set; }

    public SceneObject? m_MovingCircle;
    public string m_EffectName = "Public/tongyong_renwutishi01";
    bool isBundleHeld;

    static NewBieCopySceneLogic() => GameStatics.EndWithGame(static () => Instance = null);

    public override void OnWake() => Instance = this;

    public override void OnStart()
    {
        if (m_MovingCircle == null) BundleManager.LoadEffectInQueue(m_EffectName, true, OnMarkLoaded);
    }

    void OnMarkLoaded(string path, EngineObject? asset, object? param1, object? param2, object? param3)
    {
        if (this == null || asset == null || !SceneObject.Copy(asset, position: Vector3.Zero).Lives(out var mark)) return;
        m_MovingCircle = mark;
        BundleManager.IncreaseBundleAssetsRef(m_EffectName);
        isBundleHeld = true;
        mark.Active = false;
    }

    public void SetMoveEffectPos(float x, float z)
    {
        if (m_MovingCircle == null) return;
        m_MovingCircle.Active = true;
        var height = SceneMng.Instance.GetNodePosition((int)PathFinder.ToMapPos(x), (int)PathFinder.ToMapPos(z)).y;
        m_MovingCircle.Transform.Position = new Vector3(x, height, z);
    }

    public void HideMoveEffectPos()
    {
        m_MovingCircle.SetShown(false);
    }

    public override void OnDestroyed()
    {
        if (isBundleHeld) BundleManager.DecreaseBundleAssetsRef(m_EffectName);
        if (ReferenceEquals(Instance, this)) Instance = null;
    }
}
