using Engine;

/// <summary>
/// Lets the player be seen behind houses and trees: looks from the camera at the main player, and fades the terrain that stands between,
/// or so close before the camera that it hides everything.
/// The same look tells the camera how near a border lies that it should not cross.
/// </summary>
public class OccTransparent : Component
{
    public static bool m_bNeedUpdate = true, bRunFunction = true, IsEdgeValid;
    public static float EdgeValidDis;

    static OccTransparent() => GameStatics.EndWithGame(static () => (m_bNeedUpdate, bRunFunction, IsEdgeValid, EdgeValidDis) = (true, true, false, 0f));

    public SceneObject? m_Hero;
    /// <summary>Seconds to fade, and to come back.</summary>
    public float FadeInTimeout = 0.6f, FadeOutTimeout = 0.2f;
    public float TargetTransparency = 0.3f;
    /// <summary>What is looked at, from the player's feet.</summary>
    public Vector3 Height = Vector3.Up;
    /// <summary>The look begins this far behind the camera, so that it also meets what the camera stands in.</summary>
    public float RayExtendLen = 1000f;

    const float Close = 6f;

    /// <summary>The head and the feet, as parts of the height that is looked at: a crown may hide one and leave the chest free.</summary>
    static readonly float[] alsoSeen = [1.7f, 0.2f];
    /// <summary>Ways past the player, to the right and up for each metre ahead.</summary>
    static readonly Vector2[] past = [new(-0.22f, -0.12f), new(0.22f, -0.12f), new(-0.22f, 0.12f), new(0.22f, 0.12f)];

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
        foreach (var part in alsoSeen) LookAt(feet + Height * part, seesBorders: false);
        foreach (var way in past)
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
