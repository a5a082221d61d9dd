using Engine;

/// <summary>
/// Turns terrain objects transparent if they are between the camera and the main player, or so close to the camera that they fill the view. The same
/// raycasts measure the distance to borders that the camera should not cross.
/// </summary>
public class OccTransparent : Component
{
    public static bool m_bNeedUpdate = true, bRunFunction = true, IsEdgeValid;
    public static float EdgeValidDis;

    static OccTransparent() => GameStatics.EndWithGame(static () => (m_bNeedUpdate, bRunFunction, IsEdgeValid, EdgeValidDis) = (true, true, false, 0f));

    public SceneObject? m_Hero;
    /// <summary>How long an object takes to become transparent, and to become opaque again, in seconds.</summary>
    public float FadeInTimeout = 0.6f, FadeOutTimeout = 0.2f;
    public float TargetTransparency = 0.3f;
    /// <summary>The target of the main ray, relative to the player's feet.</summary>
    public Vector3 Height = Vector3.Up;
    /// <summary>How far behind the camera the rays start so that they also hit an object around the camera.</summary>
    public float RayExtendLen = 1000f;

    const float Close = 6f;

    /// <summary>
    /// Further targets at the head and feet, as multiples of <see cref="Height"/>. A treetop may hide them without hiding the chest, the main target.
    /// </summary>
    static readonly float[] extraTargets = [1.7f, 0.2f];
    /// <summary>The directions of rays that detect objects close to the camera, as offsets to the right and up per metre forward.</summary>
    static readonly Vector2[] closeDirections = [new(-0.22f, -0.12f), new(0.22f, -0.12f), new(-0.22f, 0.12f), new(0.22f, 0.12f)];

    readonly int rayCastMask = Layers.Mask("Terrain");
    readonly List<AutoTransparent> occList = [], occCacheList = [], occInterMediaList = [];
    readonly RayHit[] hits = new RayHit[10];

    public override void OnWake() => SetQualityLevel(EngineEffectsInterface.GetQualityLevel());

    public void SetQualityLevel(QualityLevel level) => bRunFunction = AutoTransparent.bRunFunction = EngineEffectsInterface.CanAutoTransparent();

    public override void OnDisabled() => ReleaseAll();

    public override void OnFrame()
    {
        if (!bRunFunction) ReleaseAll();
        if (!bRunFunction || !m_bNeedUpdate) return;
        occCacheList.AddRange(occInterMediaList);
        occInterMediaList.Clear();
        for (var i = occList.Count - 1; i >= 0; i--)
        {
            occList[i].Update();
            if (occList[i].isNeedDestroy) Release(i);
        }
        LookAtHero();
    }

    void LookAtHero()
    {
        IsEdgeValid = false;
        if (m_Hero == null)
        {
            if (!ObjManager.Instance.PlayerCha.Lives(out var player)) return;
            m_Hero = player.Object;
        }
        var feet = m_Hero.Transform.Position;
        LookAt(feet + Height, seesBorders: true);
        foreach (var part in extraTargets) LookAt(feet + Height * part, seesBorders: false);
        foreach (var way in closeDirections)
        {
            var ray = new Ray(Transform.Position, Transform.Forward + Transform.Right * way.x + Transform.Up * way.y);
            Fade(Physics.RayInto(ray, hits, Close, rayCastMask));
        }
    }

    void LookAt(Vector3 aim, bool seesBorders)
    {
        Vector3 eye = Transform.Position, way = (aim - eye).Normalised;
        var origin = eye - way * RayExtendLen;
        var count = Physics.RayInto(new Ray(origin, way), hits, (aim - origin).Length, rayCastMask);
        for (var i = 0; seesBorders && i < count; i++)
            if (hits[i].Object.Tag == "BorderForLookAtArea") (IsEdgeValid, EdgeValidDis) = (true, (hits[i].Point - aim).Length);
        Fade(count);
    }

    void Fade(int count)
    {
        for (var i = 0; i < count; i++)
        {
            var thing = hits[i].Object;
            Occtrans(thing.Get<Renderer>());
            for (var c = 0; c < thing.Transform.ChildCount; c++) Occtrans(thing.Transform.Child(c).Get<Renderer>());
        }
    }

    void Occtrans(Renderer? renderer)
    {
        if (renderer == null) return;
        foreach (var known in occList)
        {
            if (known.owner != renderer.Object) continue;
            known.BeTransparent();
            return;
        }
        AutoTransparent entry;
        if (occCacheList.Count > 0)
        {
            entry = occCacheList[0];
            occCacheList.RemoveAt(0);
        }
        else entry = new AutoTransparent();
        occList.Add(entry);
        (entry.FadeInTimeout, entry.FadeOutTimeout, entry.TargetTransparency) = (FadeInTimeout, FadeOutTimeout, TargetTransparency);
        entry.Begin(renderer);
    }

    void Release(int index)
    {
        occList[index].Release();
        occInterMediaList.Add(occList[index]);
        occList.RemoveAt(index);
    }

    void ReleaseAll()
    {
        for (var i = occList.Count - 1; i >= 0; i--) Release(i);
        IsEdgeValid = false;
    }
}
