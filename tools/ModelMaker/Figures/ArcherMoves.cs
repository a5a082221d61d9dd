using System.Numerics;

namespace ModelMaker;

/// <summary>Animations of characters with a bow. The bow is held upright in the left hand, and the right hand is free for arrows.</summary>
public static class ArcherMoves
{
    public static Pose Stance(Pose stand) => new(stand)
    {
        HandL = (0.20f, -0.74f, 0.42f), ElbowL = (0.7f, -0.1f, -1), GripL = (0.05f, 1, 0.22f), GripR = (-0.25f, -0.2f, 1),
    };

    /// <summary>
    /// The pose for aiming. The body is turned sideways, with the left side towards the target, and hand positions are relative to the chest.
    /// </summary>
    static Pose Aiming(Pose stand) => new(stand)
    {
        Hips = (0, -0.08f, 0), HipsTurn = (2, 38, 0), Waist = (0, 12, 0), Chest = (-2, 14, 0), Neck = (0, -18, 0), Head = (0, -44, 0),
        FootR = (0.05f, 0, -0.22f), FootL = (0.04f, 0, 0.24f), FootTurnR = (0, 60, 0), FootTurnL = (0, 6, 0),
        HandL = (0.88f, 0.04f, 0.46f), ElbowL = (0.2f, -1, -0.2f), GripL = (0.05f, 1, 0),
        HandR = (-0.62f, 0.08f, 0.48f), ElbowR = (0.8f, -0.4f, 0.3f), GripR = (0, 1, 0.2f),
    };

    static Pose Drawn(Pose aim) => new(aim) { HandR = (-0.26f, 0.20f, 0.24f), ElbowR = (1, 0.25f, -0.3f), ClavicleR = (-8, 4, 0) };
    static Pose Loosed(Pose aim) => new(aim) { HandR = (0.22f, 0.26f, 0.02f), ElbowR = (1, 0.1f, -0.6f), ClavicleR = (-12, 4, 0) };

    /// <summary>The right hand reaches over the shoulder for an arrow.</summary>
    static Pose Reaching(Pose aim) => new(aim)
    {
        HandR = (-0.02f, 0.40f, -0.24f), ElbowR = (0.9f, 0.9f, 0.5f), GripR = (0.2f, -0.2f, -1), HandL = (0.55f, -0.30f, 0.62f),
        GripL = (0.25f, 1, 0.1f), ClavicleR = (0, 10, 0),
    };

    /// <summary>Returns the clips of a three-hit combo: a quick shot, one from a kneeling position, and one high into the air.</summary>
    public static IEnumerable<Clip> Shots(Moves moves, Pose stand)
    {
        Pose aim = Aiming(stand), drawn = Drawn(aim), loosed = Loosed(aim), reach = Reaching(aim);
        yield return moves.Keys("attack_1", false, (0, aim), (0.2f, drawn), (0.28f, drawn), (0.34f, loosed), (0.72f, reach));

        Pose knee = new(aim)
        {
            Hips = (0, -0.42f, 0.02f), FootR = (0.05f, 0.05f, -0.36f), FootTurnR = (48, 30, 40),
            FootL = (0.04f, 0, 0.34f)
        };
        yield return moves.Keys("attack_2", false, (0, reach), (0.14f, knee), (0.26f, Kneeling(Drawn(knee))),
            (0.33f, Kneeling(Loosed(knee))),
            (0.72f, reach));

        Pose high = new(drawn)
        {
            HipsTurn = (-10, 38, 0), Waist = (-10, 12, 0), Chest = (-12, 14, 0), Head = (-6, -44, 0),
            Hips = (0, -0.14f, -0.08f),
            FootR = (0.05f, 0, -0.36f)
        };
        Pose sent = new(high) { [Part.HandR] = loosed[Part.HandR], [Part.ElbowR] = loosed[Part.ElbowR], Hips = (0, -0.04f, 0.02f) };
        yield return moves.Keys("attack_3", false, (0, reach), (0.16f, aim), (0.32f, high), (0.42f, high), (0.49f, sent), (1.0f, aim));

        // A shot at full strength, and one straight up into the sky.
        Pose strained = new(drawn) { Hips = (0, -0.14f, -0.06f), HipsTurn = (-2, 44, 0), HandR = (-0.20f, 0.22f, 0.16f), FootR = (0.08f, 0, -0.36f) };
        yield return moves.Keys("long_draw", false, (0, aim), (0.24f, drawn), (0.6f, strained), (0.68f, strained), (0.74f, loosed), (0.95f, loosed), (1.3f, aim));
        Pose crouched = new(high) { Hips = (0, -0.34f, -0.08f), FootL = (0.06f, 0, 0.34f), FootR = (0.08f, 0.03f, -0.42f), FootTurnR = (20, 50, 20) };
        yield return moves.Keys("sky_shot", false, (0, aim), (0.3f, reach), (0.6f, crouched), (0.95f, crouched), (1.05f, sent), (1.35f, sent), (1.8f, aim));

        Pose Kneeling(Pose pose) => new(pose) { Hips = (0, -0.44f, 0.02f) };
    }

    /// <summary>
    /// Returns the entrance clips. They are like those of the other classes, but the character reaches for an arrow instead of raising a blade.
    /// </summary>
    public static IEnumerable<Clip> Entrances(Moves moves, Pose stand, Pose ready)
    {
        Pose proud = new(stand)
        {
            HipsTurn = (0, -8, 0), Hips = (-0.02f, -0.02f, 0), Waist = (-2, 3, 0), Chest = (-6, 4, 0), Head = (2, 4, 0),
            HandL = (0.42f, -0.58f, 0.42f), GripL = (0.10f, 1, 0.08f), HandR = (0.30f, -0.60f, -0.06f), ElbowR = (1, 0.1f, -0.3f),
            GripR = (-0.8f, -0.2f, 0.6f), FootR = (0.02f, 0, -0.1f), FootL = (0.02f, 0, 0.1f), FootTurnL = (0, 22, 0),
            FootTurnR = (0, 20, 0),
        };
        Pose proudBreath = new(proud)
        {
            Hips = (-0.025f, -0.028f, 0), Chest = (-9, 4, 0.5f), Head = (4, 1, 0), ClavicleL = (0, 3, 0),
            ClavicleR = (0, 3, 0)
        };
        Pose aim = Aiming(stand), reach = Reaching(aim), reachBreath = new(reach)
        {
            Hips = (0, -0.095f, 0), Chest = (-5, 14, 0),
            ClavicleR = (0, 12, 0)
        };
        Pose leap = new(stand)
        {
            Hips = (0, 0.75f, -0.9f), HipsTurn = (14, -30, 0), Waist = (6, 0, 0), Head = (-10, 20, 0),
            HandL = (0.7f, 0.2f, 0.3f), HandR = (0.75f, 0.3f, -0.25f), FootL = (0, 0.95f, -1.2f), FootR = (0.02f, 1.08f, -0.6f),
            FootTurnL = (55, 0, 0), FootTurnR = (35, 0, 0)
        };
        Pose land = new(ready)
        {
            Hips = (0, -0.42f, 0), HipsTurn = (22, -20, 0), Waist = (14, 4, 0), Chest = (10, 4, 0),
            Head = (-30, 12, 0),
            HandL = (0.62f, -0.25f, 0.5f), GripL = (0.6f, 0.7f, 0.3f), HandR = (0.15f, -0.8f, 0.5f), FootL = (0.08f, 0, 0.3f),
            FootR = (0.1f, 0.05f, -0.32f), FootTurnR = (38, 24, 38)
        };
        yield return moves.Keys("chuchang_01", false, (0, leap), (0.38f, land), (0.8f, new(land) { Hips = (0, -0.44f, 0) }), (1.15f, reach),
            (1.45f, Drawn(aim)), (1.62f, Drawn(aim)), (1.7f, Loosed(aim)), (2.3f, proud));
        yield return moves.Keys("chuchang_02", true, (0, proud), (1.7f, proudBreath), (3.4f, proud));
        yield return moves.Keys("chuchang02to03", false, (0, proud), (0.9f, reach));
        yield return moves.Keys("chuchang_03", true, (0, reach), (1.5f, reachBreath), (3.0f, reach));
        yield return moves.Keys("chuchang03to02", false, (0, reach), (0.95f, proud));
    }
}
