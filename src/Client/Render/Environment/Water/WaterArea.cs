/*
 * Tracks which registered characters are inside the area and gives those in deep water a ripple
 * effect. OnFrame checks each character against the area's shape and calls Wade for those inside
 * and Leave for the others. The dictionary holds who is in the water, and IsCharactorIn answers
 * from it, so its result is as recent as the last OnFrame. Characters have to be registered after
 * OnStart, which clears both collections.
 */
using AreaTOD;
using Engine;

/// <summary>Water that characters can walk into. In deep water, ripples appear around them while they move.</summary>
public class WaterArea : Component
{
    public enum DeepWaterJudgeType { ByHeightInfo = 0, Shallow = 1, DeepWater = 2 }

    /// <summary>
    /// Deep water starts at DeepWaterHeight. Inside is the distance to the shape below which a
    /// character counts as inside, and also lifts the ripples slightly above the plane.
    /// </summary>
    const float DeepWaterHeight = 0.2f, Inside = 0.001f, Still = 0.001f;

    public readonly List<Transform> characters = [];
    public SceneObject? waterEffect;
    public Transform? waterPlane;
    public DeepWaterJudgeType deepWaterJudgeType = DeepWaterJudgeType.ByHeightInfo;

    /// <summary>The characters in the water, with their ripple effects. The effect is null until the character has been in deep water.</summary>
    readonly Dictionary<Transform, SceneObject?> dic = [];
    AreaShape? m_AreaShape;
    float m_fWaterHeight = float.MinValue;
    bool m_bWetEnable = true;

    public override void OnStart()
    {
        m_AreaShape = Get<AreaShape>();
        if (m_AreaShape != null) m_AreaShape.GradientDistance = 0f;
        characters.Clear();
        dic.Clear();
        if (waterPlane != null) m_fWaterHeight = waterPlane.Position.y + Inside;
        EngineEffectsInterface.RegisterWaterArea(this);
    }

    public void RegisterCharacter(Transform cha)
    {
        if (!characters.Contains(cha)) characters.Add(cha);
    }

    public void UnRegisterCharacter(Transform cha)
    {
        characters.Remove(cha);
        Leave(cha);
    }

    void Leave(Transform cha)
    {
        if (dic.Remove(cha, out var rings) && rings != null) Destroy(rings);
    }

    /// <summary>
    /// Uses the walkable height below the character and not the character's own height, so a jump
    /// does not change the depth.
    /// </summary>
    public float GetCurrentWaterDeep(Transform trans) => waterPlane != null ? waterPlane.Position.y - PathFinder.GetHeight(trans.Position.x, trans.Position.z) : 0f;

    public virtual bool IsCharactorIn(Transform cha, out bool isShallow)
    {
        isShallow = false;
        if (!Object.ActiveInTree || !dic.ContainsKey(cha)) return false;
        if (waterPlane == null || deepWaterJudgeType == DeepWaterJudgeType.Shallow) return isShallow = true;
        if (deepWaterJudgeType == DeepWaterJudgeType.DeepWater) return true;
        var deep = GetCurrentWaterDeep(cha);
        // With the plane at 5, ground at 4.9 gives 0.1 and is shallow, ground at 4.5 gives 0.5 and
        // is deep, and ground at 5.2 gives -0.2, which is not in the water.
        isShallow = deep is >= 0f and < DeepWaterHeight;
        return deep >= 0f;
    }

    public void WetAreaEnable(bool enable)
    {
        m_bWetEnable = enable;
        if (enable) return;
        // Removes the ripples but keeps the registrations, so characters still inside are found
        // again after enabling.
        foreach (var cha in characters) Leave(cha);
    }

    public override void OnFrame()
    {
        if (!m_bWetEnable || m_AreaShape == null) return;
        // Runs backwards because UnRegisterCharacter removes entries from the list during the
        // loop.
        for (var i = characters.Count - 1; i >= 0; i--)
        {
            var cha = characters[i];
            if (cha == null) UnRegisterCharacter(cha!);
            else if (!m_AreaShape.isNearAreaFast(cha.Position) || m_AreaShape.PointDistance(cha.Position) >= Inside) Leave(cha);
            else Wade(cha);
        }
    }

    void Wade(Transform cha)
    {
        dic.TryAdd(cha, null);
        var isDeep = deepWaterJudgeType == DeepWaterJudgeType.DeepWater || deepWaterJudgeType == DeepWaterJudgeType.ByHeightInfo && GetCurrentWaterDeep(cha) > DeepWaterHeight;
        var rings = dic[cha];
        var place = new Vector3(cha.Position.x, m_fWaterHeight, cha.Position.z);
        if (isDeep && rings == null && waterEffect != null && SceneObject.Copy(waterEffect, Transform).Lives(out var made))
        {
            made.Transform.Position = place;
            dic[cha] = rings = made;
        }
        if (rings == null) return;
        rings.Active = isDeep;
        var at = rings.Transform.Position;
        // The ripples still have the position of an earlier frame, so the difference shows whether
        // the character moved. They are not shifted while it stands, so very slow movement adds up
        // until it passes the limit.
        var stands = MathF.Abs(at.x - place.x) < Still && MathF.Abs(at.z - place.z) < Still;
        if (!stands) rings.Transform.Position = place;
        // Emitting equal to stands means the particles are in the wrong state: running while the
        // character stands, or stopped while it moves.
        if (!rings.Get<Particles>().Lives(out var drops) || drops.Emitting != stands) return;
        if (stands) drops.Stop(false);
        else drops.Play(false);
    }
}
