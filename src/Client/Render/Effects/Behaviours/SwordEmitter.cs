/*
 * Copies a template sword several times below this object and moves, turns and tints the copies.
 * OnEnabled resets the timers and calls InitData, or leaves that to OnFrame when there is a delay.
 * InitData fills m_swordList, and Place gives each sword its start position and direction. OnFrame
 * then updates colour, radius and speed and passes each sword to Move. Clear destroys the copies
 * when the lifetime ends, before a new set is built, and when the component is destroyed.
 */
using Engine;

/// <summary>A ring of flying swords that close in, spread out, or circle.</summary>
public class SwordEmitter : Component
{
    public enum FlyDirType { OUT = 0, IN = 1, AROUND = 2 }

    public class SwordData
    {
        public SceneObject obj = null!;
        public Vector3 dir;
        public Transform? quad;
        public float radius, speed, speedUpdateTimer = Never, radiusUpdateTimer = Never;
        internal Material? material;
    }

    /// <summary>
    /// Marks a timer that is switched off. IsDue compares with it exactly, so a running timer must
    /// not be left at this value.
    /// </summary>
    const float Never = -1f;

    public SceneObject? Sword;
    public FlyDirType FlyDir = FlyDirType.IN;
    public int SwordCount = 10;
    public float LifeTime = 10f, Delay, ColorDuration = 3f, Height = 2f, Radius = 5f, Speed = 3f;
    public bool IsColorLoop = true;
    public float RadiusRangeMin, RadiusRangeMax, RadiusRangeTimeMin, RadiusRangeTimeMax, SpeedRangeMin, SpeedRangeMax, SpeedRangeTimeMin, SpeedRangeTimeMax;

    /// <summary>The rotation of the swords in degrees per frame.</summary>
    public Vector3 LocalRotSpeed;
    public Colour[] ChangeColors = [];
    readonly List<SwordData> m_swordList = [];
    float m_durationTimer, m_lifeTimer, m_delayTimer;

    public override void OnEnabled()
    {
        (m_durationTimer, m_lifeTimer, m_delayTimer) = (ColorDuration, LifeTime, Delay);
        if (Delay <= 0f) InitData();
    }

    void Clear()
    {
        foreach (var sword in m_swordList)
            if (sword.obj != null) Destroy(sword.obj);
        m_swordList.Clear();
    }

    public void InitData()
    {
        Clear();
        if (Sword == null || Sword.Transform.ChildCount == 0) return;
        // This changes the template itself, so all copies inherit the position. When circling,
        // Move replaces it with the sword's own radius on the first frame.
        Sword.Transform.Child(0).LocalPosition = FlyDir == FlyDirType.AROUND ? new Vector3(0f, 0f, Radius * Dice.Range(1, 3)) : Vector3.Zero;
        for (var i = 0; i < SwordCount; i++)
        {
            if (!SceneObject.Copy(Sword, Transform).Lives(out var made)) return;
            made.Active = true;
            var sword = new SwordData { obj = made, quad = made.Transform.Child(0), radius = Radius, speed = Speed };
            sword.speedUpdateTimer = FirstChange(SpeedRangeTimeMin, SpeedRangeTimeMax);
            sword.radiusUpdateTimer = FirstChange(RadiusRangeTimeMin, RadiusRangeTimeMax);
            if (sword.quad.Object.Get<Renderer>().Lives(out var blade)) sword.material = blade.OwnMaterial;
            // Spaces the swords evenly: 10 swords stand 36 degrees apart. Circling swords ignore
            // the angle and get a random one.
            Place(sword, 2f * MathF.PI / SwordCount * i);
            m_swordList.Add(sword);
        }
    }

    /// <summary>
    /// Equal bounds switch the changes off too, so the default range of 0 to 0 keeps the radius or
    /// speed constant.
    /// </summary>
    static float FirstChange(float min, float max) => min < max && min >= 0f ? Dice.Range(min, max) : Never;

    void Place(SwordData sword, float angle)
    {
        var at = sword.obj.Transform;
        if (FlyDir == FlyDirType.AROUND)
        {
            sword.dir = new Vector3(Dice.Range(-100, 100), Dice.Range(-100, 100), 0f).Normalised;
            if (sword.dir == Vector3.Zero) sword.dir = Vector3.Up;
            // If y is 0, the float division gives infinity and Atan a quarter turn, so no special
            // case is needed. An axis pointing straight up gives 90 degrees.
            sword.quad!.LocalRotation = Quaternion.FromEuler(new Vector3(0f, 0f, MathF.Atan(-sword.dir.x / sword.dir.y) * Maths.RadToDeg + 90f));
            at.LocalPosition = Vector3.Zero;
            // The sword object stays at the centre as a pivot while its quad sits at the radius.
            // Turning the pivot by a random angle spreads the swords along their orbits.
            at.LocalRotation = Quaternion.AngleAxis(Dice.Range(0, 360), sword.dir) * at.LocalRotation;
            return;
        }
        var way = new Vector3(MathF.Cos(angle) * Radius, Height, MathF.Sin(angle) * Radius);
        var isIn = FlyDir == FlyDirType.IN;
        // With radius 5, height 2 and angle 0, way is (5, 2, 0). IN starts there and flies along
        // (-0.93, -0.37, 0) through the centre. OUT starts at (5, 0, 0) and flies outwards and up.
        sword.dir = way.Normalised * (isIn ? -1f : 1f);
        at.LocalPosition = isIn ? way : new Vector3(way.x, 0f, way.z);
        at.LocalRotation = Quaternion.Look(way);
        sword.quad!.LocalRotation = Quaternion.FromEuler(new Vector3(90f, 0f, 0f));
    }

    public override void OnFrame()
    {
        var delta = Clock.Delta;
        if (m_delayTimer > 0f)
        {
            m_delayTimer -= delta;
            if (m_delayTimer <= 0f) InitData();
        }
        var tint = ColourNow();
        foreach (var sword in m_swordList)
        {
            if (sword.obj == null || sword.quad == null) continue;
            if (tint is { } colour && sword.material != null) sword.material.Set("_TintColor", colour);
            // The radius matters only for circling swords, because Move does not read it in the
            // other modes.
            if (IsDue(ref sword.radiusUpdateTimer, delta, RadiusRangeTimeMin, RadiusRangeTimeMax)) sword.radius = Radius + Dice.Range(RadiusRangeMin, RadiusRangeMax);
            if (IsDue(ref sword.speedUpdateTimer, delta, SpeedRangeTimeMin, SpeedRangeTimeMax)) sword.speed = Speed + Dice.Range(SpeedRangeMin, SpeedRangeMax);
            Move(sword, delta);
        }
        m_durationTimer = MathF.Max(0f, m_durationTimer - delta);
        // Without looping, the timer stays at 0 and the last colour remains.
        if (m_durationTimer <= 0f && IsColorLoop) m_durationTimer = ColorDuration;
        // A LifeTime of 0 or less means no limit. The start delay counts towards the lifetime: 10
        // s with a delay of 3 s leaves the swords 7 s.
        if (m_lifeTimer <= 0f) return;
        m_lifeTimer -= delta;
        if (m_lifeTimer <= 0f) Clear();
    }

    static bool IsDue(ref float timer, float delta, float min, float max)
    {
        if (timer == Never) return false;
        timer -= delta;
        if (timer > 0f) return false;
        // Rearming in the same call keeps a spent timer from staying negative, where it could be
        // taken for Never.
        timer = Dice.Range(min, max);
        return true;
    }

    void Move(SwordData sword, float delta)
    {
        var at = sword.obj.Transform;
        var turn = Quaternion.FromEuler(LocalRotSpeed);
        if (FlyDir == FlyDirType.AROUND)
        {
            // Speed means radians per second here, so 3 is about 172 degrees per second. In the
            // other modes it is units per second.
            at.LocalRotation = Quaternion.AngleAxis(delta * sword.speed * Maths.RadToDeg, sword.dir) * at.LocalRotation;
            sword.quad!.LocalPosition = new Vector3(0f, 0f, sword.radius);
            sword.quad.LocalRotation *= turn;
            return;
        }
        at.LocalPosition += sword.dir * (delta * sword.speed);
        at.LocalRotation *= turn;
    }

    /// <summary>Returns the current colour, interpolated between two keys, or null if the colour does not change.</summary>
    Colour? ColourNow()
    {
        if (ChangeColors.Length == 0 || ColorDuration <= 0f) return null;
        // With a duration of 3, 1 s left and three colours, place is 2 / 3 * 2 = 1.33: a third of
        // the way from key 1 to key 2. At 0 s left it reaches the last key, which has no successor
        // to blend with.
        var place = (ColorDuration - m_durationTimer) / ColorDuration * (ChangeColors.Length - 1);
        var key = (int)place;
        return key >= ChangeColors.Length - 1 ? ChangeColors[^1] : Colour.Lerp(ChangeColors[key], ChangeColors[key + 1], place - key);
    }

    public override void OnDestroyed() => Clear();
}
