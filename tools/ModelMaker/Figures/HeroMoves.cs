/*
 * Creates the animation clips of a player character from hand-written key poses. All is the entry
 * point: it picks a standing pose, derives a fighting pose from it, and yields the clips one group
 * after another, taking some from the private methods here and others from ArcherMoves,
 * SwordMoves, LeapMoves and RideMoves. A pose is mostly written as a copy of another with a few
 * parts replaced, so an edit to a base pose reaches the poses built on it. Clips meant to follow
 * each other share the pose at which they meet, and looping clips begin and end with the same
 * pose.
 */
using System.Numerics;

namespace ModelMaker;

/// <summary>Animations of the player characters. All of them walk in the same way. How they stand, attack and enter depends on their weapon.</summary>
public static class HeroMoves
{
    /// <summary>
    /// The x of a hand or foot counts outwards on its own side, so equal values for R and L give a
    /// symmetrical pose and a negative x brings the limb across the body. Turns are in degrees.
    /// Since nearly all other poses start from this one, a change here shows in most clips.
    /// </summary>
    public static Pose Stance(bool female) => new()
    {
        HandR = (female ? 0.24f : 0.17f, -0.93f, 0.10f), HandL = (female ? 0.22f : 0.16f, -0.94f, 0.06f),
        ElbowR = (0.5f, 0, -1), ElbowL = (0.5f, 0, -1),
        GripR = (0.22f, -0.62f, 0.75f), GripL = (-0.25f, -0.2f, 1),
        FootR = (female ? -0.02f : 0.03f, 0, 0.05f), FootL = (female ? -0.03f : 0.03f, 0, -0.05f),
        FootTurnR = (0, 14, 0), FootTurnL = (0, 18, 0),
        HipsTurn = (0, 0, 0), Hips = (0, -0.012f, 0),
        Chest = (-2, 0, 0), Head = (2, 0, 0),
    };

    /// <summary>
    /// This is an iterator, so no pose or clip is made until the caller walks through the result,
    /// as Hero.Make does with AddRange. The archer flag swaps the stance, the attacks and the
    /// entrances, and is passed on to the riding clips; the remaining groups are built by the same
    /// code for both weapons.
    /// </summary>
    public static IEnumerable<Clip> All(Skeleton skeleton, bool female, bool archer = false)
    {
        var stand = archer ? ArcherMoves.Stance(Stance(female)) : Stance(female);
        var moves = new Moves(skeleton, stand);
        // The fighting pose: hips lowered by 0.09 and the feet half a unit apart, at -0.24 and
        // 0.26. The turns of -28, 8, 8 and 14 nearly cancel out, so the body stands sideways while
        // the face looks ahead.
        Pose ready = new(stand)
        {
            Hips = (0, -0.09f, 0), HipsTurn = (4, -28, 0), Waist = (4, 8, 0), Chest = (2, 8, 0), Head = (-4, 14, 0),
            FootR = (0.05f, 0, -0.24f), FootL = (0.04f, 0, 0.26f), FootTurnR = (0, 45, 0), FootTurnL = (0, 4, 0),
            HandR = (0.35f, -0.55f, 0.35f), ElbowR = (0.7f, -0.6f, -0.6f), GripR = (-0.1f, 0.62f, 0.8f),
            HandL = (0.12f, -0.42f, 0.62f), ElbowL = (0.7f, -0.8f, -0.2f), GripL = (-0.4f, 1, 0.2f),
        };

        // While standing, the chest rises with each breath and the weight shifts from foot to foot.
        Pose breath = new(stand)
        {
            Hips = (0.012f, -0.018f, 0), HipsTurn = (0, 1.5f, -0.8f), Chest = (-5, -1, 0.5f), Head = (4, -2, 0),
            ClavicleR = (0, 3, 0), ClavicleL = (0, 3, 0)
        };
        // Added to the hands of the stance instead of set outright, so that it fits the male,
        // female and archer stances alike. The man's right hand, for example, goes from 0.17 to
        // 0.19.
        foreach (var hand in new[] { Part.HandR, Part.HandL }) breath[hand] += new Vector3(0.02f, 0.01f, 0.01f);
        // The first and last keys are the same pose, without which the loop would jump each time
        // it starts again.
        yield return moves.Keys("idle", true, (0, stand), (1.6f, breath), (3.2f, stand));
        // The turn is spread over the spine: waist -8, chest -10 and head -34 add up to -52
        // degrees, which looks more natural than a twist of the neck alone.
        Pose look = new(breath) { Waist = (0, -8, 0), Chest = (-3, -10, 0), Head = (0, -34, 3) };
        // Only the hand without the weapon may move freely: the right one for the archer, the left
        // one for the sword fighter.
        if (archer)     // The free hand shades the eyes or rests on the belt.
            (look[Part.HandR], look[Part.ElbowR], look[Part.GripR]) = (new(-0.30f, 0.42f, 0.38f), new(1, -0.1f, 0.3f),
                new(-0.2f, 0.2f, -1));
        else
            (look[Part.HandL], look[Part.ElbowL], look[Part.GripL]) = (new(0.1f, -0.35f, 0.5f), new(0.8f, -0.6f, 0.1f),
                new(-0.8f, 0.7f, 0.2f));
        // Starts from look, so the free hand stays where it is while the body turns the other way,
        // by 6 + 8 + 28 = 42 degrees.
        Pose lookRight = new(look) { Waist = (0, 6, 0), Chest = (-3, 8, 0), Head = (2, 28, -2) };
        yield return moves.Keys("idle_look", false, (0, stand), (0.7f, look), (1.5f, new(look) { Head = (-2, -38, 3) }), (2.3f, lookRight),
            (3f, lookRight), (3.8f, stand));

        // Speed and cycle belong together: 4.6 * 0.6 gives 2.76 units of ground per cycle, against
        // 1.5 * 0.84 = 1.26 for the walk. Changing only one of them changes the length of the
        // stride.
        var run = new Gait
        {
            Speed = 4.6f, Cycle = 0.6f, Ground = female ? 0.26f : 0.28f, Lift = 0.33f, Bob = 0.035f, Crouch = 0.06f, Lean = 13, Sway = 9,
            ArmSwing = 0.42f, ArmBend = 0.36f, HeelKick = 45, Apart = female ? -0.07f : -0.05f,
        };
        Pose runArms = new(stand)
        {
            GripR = (0.35f, 0.85f, 0.15f), GripL = (-0.3f, 0.8f, 0.5f), HandR = (0.26f, -0.9f, 0.0f),
            HandL = (0.24f, -0.9f, 0.0f)
        };
        // The run needs other arms and grips than the stance, so it gets a Moves of its own with
        // runArms as the base pose. The walk keeps the one based on the stance.
        yield return new Moves(skeleton, runArms).Walk("run", run);
        yield return moves.Walk("walk", new Gait
        {
            Speed = 1.5f, Cycle = 0.84f, Ground = 0.58f, Lift = 0.08f, Bob = 0.014f, Crouch = 0.03f, Lean = 3, Sway = female ? 6 : 4,
            ArmSwing = 0.2f, ArmBend = 0.03f, HeelKick = 8, Apart = female ? -0.07f : -0.04f,
        });

        // The sword skills come straight after the combo and share its fighting pose, while the
        // archer's shots are built from the stance.
        foreach (var clip in archer ? ArcherMoves.Shots(moves, stand) : Blows(moves, ready).Concat(SwordMoves.Skills(moves, ready))) yield return clip;

        // Casting a spell: gather energy, rise, and release it forward.
        Pose gather = new(stand)
        {
            Hips = (0, -0.14f, 0), HipsTurn = (8, 0, 0), Waist = (10, 0, 0), Chest = (10, 0, 0), Head = (4, 0, 0),
            HandR = (-0.22f, -0.55f, 0.55f), HandL = (-0.22f, -0.5f, 0.6f), GripR = (0.3f, 0.9f, 0.4f), GripL = (0.3f, 0.9f, 0.4f),
            ElbowR = (1, -0.2f, 0), ElbowL = (1, -0.2f, 0), FootR = (0.08f, 0, -0.08f), FootL = (0.08f, 0, 0.1f)
        };
        Pose rise = new(stand)
        {
            Hips = (0, 0.06f, 0), HipsTurn = (-4, 0, 0), Waist = (-8, 0, 0), Chest = (-10, 0, 0), Head = (-12, 0, 0),
            HandR = (0.55f, 0.78f, 0.15f), HandL = (0.55f, 0.78f, 0.15f), GripR = (0.3f, 0.9f, -0.3f), GripL = (0.2f, 0.2f, -1),
            ElbowR = (1, -0.4f, -0.2f), ElbowL = (1, -0.4f, -0.2f), FootR = (0.02f, 0.07f, -0.04f), FootL = (0.02f, 0.07f, 0.05f),
            FootTurnR = (35, 8, 35), FootTurnL = (35, 8, 35)
        };
        // Built on ready and not on stand, so the release inherits the wide footing with the left
        // foot in front.
        Pose cast = new(ready)
        {
            Hips = (0, -0.15f, 0.12f), HipsTurn = (10, -16, 0), Waist = (8, -4, 0), Chest = (6, -4, 0),
            Head = (-14, 22, 0), HandL = (-0.1f, 0.02f, 0.98f), ElbowL = (1, -0.6f, 0), GripL = (0, 1, 0.2f), HandR = (0.55f, -0.1f, -0.4f),
            ElbowR = (0.6f, 0.2f, -1), GripR = (0.4f, 0.7f, -0.3f)
        };
        // Keying rise at both 0.7 and 0.85 holds the pose for a moment, which makes the release by
        // 1.0 look sudden. With a single key the body would already be sinking during that time.
        yield return moves.Keys("spell", false, (0, stand), (0.3f, gather), (0.7f, rise), (0.85f, rise), (1.0f, cast),
            (1.3f, new(cast) { Hips = (0, -0.16f, 0.11f) }), (1.7f, stand));

        // The head turns back by -26 against a forward lean of 24 + 12 + 6 = 42 degrees, so the
        // eyes stay up while the body ducks.
        Pose dodge = new(ready)
        {
            Hips = (0.05f, -0.26f, 0.05f), HipsTurn = (24, -35, -12), Waist = (12, 0, 0), Chest = (6, 0, 0),
            Head = (-26, 25, 0), HandR = (0.55f, -0.4f, -0.55f), HandL = (0.2f, -0.35f, 0.6f), FootR = (0.25f, 0.02f, -0.5f),
            FootL = (-0.05f, 0.12f, 0.5f), FootTurnR = (45, 20, 30), FootTurnL = (-10, 0, 0)
        };
        yield return moves.Keys("sidestep", false, (0, stand), (0.12f, dodge),
            (0.3f, new(dodge) { Hips = (0.05f, -0.22f, 0.08f), FootL = (0, 0.05f, 0.42f) }), (0.55f, stand));

        // Being hit works from both base poses: standing clips start from stand, while most of the
        // reactions are variations of ready.
        foreach (var clip in Struck(moves, stand, ready)) yield return clip;
        foreach (var clip in archer ? ArcherMoves.Entrances(moves, stand, ready) : Entrances(moves, stand, ready, female))
            yield return clip;
        foreach (var clip in Gestures(moves, stand)) yield return clip;
        foreach (var clip in LeapMoves.All(moves, stand)) yield return clip;
        foreach (var clip in RideMoves.All(skeleton, stand, female, archer)) yield return clip;
    }

    /// <summary>Returns the clips of a three-hit combo: a cut across, a cut back upwards, and a lunge from above.</summary>
    static IEnumerable<Clip> Blows(Moves moves, Pose ready)
    {
        // Hips, waist and chest turn by 22 + 16 + 20 = 58 degrees and the head turns back by 42,
        // so the face keeps towards the target while the body winds up. The poses of the cuts
        // follow the same rule with other signs: cut1 turns by -64 and the head by 42.
        Pose wind1 = new(ready)
        {
            HipsTurn = (3, 22, 0), Waist = (2, 16, 0), Chest = (0, 20, 0), Head = (-2, -42, 0),
            HandR = (0.62f, 0.35f, 0.1f), ElbowR = (1, 0.2f, -0.6f), GripR = (0.6f, 0.7f, -0.6f), HandL = (-0.05f, -0.2f, 0.75f)
        };
        Pose cut1 = new(ready)
        {
            Hips = (0, -0.13f, 0.08f), HipsTurn = (8, -30, 0), Waist = (8, -16, 0), Chest = (8, -18, 0),
            Head = (-8, 42, 0), HandR = (-0.35f, -0.35f, 0.78f), ElbowR = (0.9f, 0.1f, 0), GripR = (-0.9f, -0.25f, 0.5f),
            HandL = (0.5f, -0.5f, -0.35f), GripL = (0.2f, 0.6f, 0.8f)
        };
        // The arm travels on past the cut while the body stays as it was, which gives the blow its
        // follow-through.
        Pose after1 = new(cut1) { HandR = (-0.5f, -0.45f, 0.6f), GripR = (-0.85f, -0.4f, -0.25f) };
        // The blow itself, from wind1 to cut1, takes 0.13, and the way back to ready takes 0.30.
        // Shortening the return makes the blow look weightless.
        yield return moves.Keys("attack_1", false, (0, ready), (0.17f, wind1), (0.3f, cut1), (0.42f, after1), (0.72f, ready));

        Pose wind2 = new(after1)
        {
            HipsTurn = (8, -36, 0), Hips = (0, -0.16f, 0.04f), HandR = (-0.45f, -0.62f, 0.5f),
            GripR = (-0.7f, -0.6f, -0.4f)
        };
        Pose cut2 = new(ready)
        {
            Hips = (0, -0.08f, 0.12f), HipsTurn = (0, 16, 0), Waist = (-4, 16, 0), Chest = (-4, 22, 0),
            Head = (2, -44, 0), HandR = (0.75f, 0.25f, 0.55f), ElbowR = (0.6f, -0.8f, -0.2f), GripR = (0.75f, 0.6f, 0.35f),
            HandL = (0.25f, -0.6f, -0.1f), FootL = (0.05f, 0, 0.34f)
        };
        Pose after2 = new(cut2) { HandR = (0.82f, 0.45f, 0.15f), GripR = (0.6f, 0.55f, -0.6f) };
        // Begins with after1, the pose that attack_1 reaches at 0.42, and not with ready. A combo
        // therefore joins smoothly when the first clip is left at that point and not at its end.
        // The third blow is tied to after2 at 0.4 in the same way.
        yield return moves.Keys("attack_2", false, (0, after1), (0.12f, wind2), (0.26f, cut2), (0.4f, after2), (0.72f, ready));

        // Both hands go overhead and the left foot leaves the ground by 0.16, ready for the long
        // step in cut3.
        Pose wind3 = new(ready)
        {
            Hips = (0, 0.02f, -0.06f), HipsTurn = (-8, 8, 0), Waist = (-10, 4, 0), Chest = (-12, 4, 0),
            Head = (12, -12, 0), HandR = (0.1f, 0.85f, 0.05f), ElbowR = (1, 0.2f, 0.2f), GripR = (0, 0.35f, -1),
            HandL = (-0.1f, 0.75f, 0.25f), ElbowL = (1, 0.2f, 0.3f), GripL = (0, 0.3f, -1), FootL = (0.02f, 0.16f, 0.2f),
            FootTurnL = (20, 0, 0)
        };
        // The left foot lands at 0.62 instead of 0.26, and the hips sink by 0.24 and move forward
        // by 0.2 to stay between the feet. The spine leans 18 + 16 + 14 = 48 degrees, of which the
        // head takes back 34.
        Pose cut3 = new(ready)
        {
            Hips = (0, -0.24f, 0.2f), HipsTurn = (18, -6, 0), Waist = (16, -2, 0), Chest = (14, -4, 0),
            Head = (-34, 10, 0), HandR = (-0.18f, -0.42f, 0.82f), ElbowR = (1, -0.2f, 0), GripR = (-0.05f, -0.3f, 1),
            HandL = (-0.1f, -0.52f, 0.74f), ElbowL = (1, -0.2f, 0), GripL = (0, -0.3f, 1), FootL = (0.04f, 0, 0.62f),
            FootR = (0.04f, 0.07f, -0.42f), FootTurnR = (38, 20, 38), FootTurnL = (0, 4, 0)
        };
        // The wind-up is held from 0.2 to 0.3 to announce the heaviest blow, which then falls
        // within 0.12.
        yield return moves.Keys("attack_3", false, (0, after2), (0.2f, wind3), (0.3f, wind3), (0.42f, cut3),
            (0.62f, new(cut3) { Hips = (0, -0.25f, 0.19f) }), (1.0f, ready));
    }

    /// <summary>Returns the clips for being hit, thrown into the air, knocked down, and dying.</summary>
    public static IEnumerable<Clip> Struck(Moves moves, Pose stand, Pose ready)
    {
        // The shared first reaction to a blow: hit, float_up and hit_down pass through it, and the
        // stagger of the death clip is derived from it. Check those clips too when changing it.
        Pose jolt = new(ready)
        {
            Hips = (0, -0.1f, -0.12f), HipsTurn = (-8, -10, 0), Waist = (-10, 10, 4), Chest = (-14, 12, 4),
            Head = (16, 6, -8), HandR = (0.5f, -0.55f, 0.35f), HandL = (0.5f, -0.4f, 0.45f), FootR = (0.06f, 0, -0.32f)
        };
        yield return moves.Keys("hit", false, (0, stand), (0.08f, jolt), (0.2f, new(jolt) { Chest = (-8, 6, 2), Head = (6, 0, -4) }),
            (0.45f, stand));
        // A stooped pose with a loop of its own. It neither starts nor ends at stand, so the
        // change to and from it has to be blended outside the clip.
        Pose hurt = new(ready)
        {
            Hips = (0, -0.12f, 0), HipsTurn = (10, -14, 0), Waist = (14, 4, 0), Chest = (14, 4, 0), Head = (6, 8, 0),
            HandL = (-0.25f, -0.6f, 0.45f), HandR = (0.3f, -0.75f, 0.3f)
        };
        yield return moves.Keys("hurt", true, (0, hurt), (0.5f, new(hurt)
        {
            Hips = (0.01f, -0.14f, 0), Chest = (18, 4, 2),
            Head = (10, 6, 0)
        }), (1.0f, hurt));
        Pose guard = new(ready)
        {
            Hips = (0, -0.14f, -0.04f), HandR = (-0.1f, -0.05f, 0.6f), GripR = (-0.7f, 0.7f, 0.1f),
            ElbowR = (1, -0.6f, 0), HandL = (-0.15f, 0, 0.58f), ElbowL = (1, -0.6f, 0)
        };
        // The guard gives way by 0.04 to the rear at 0.3, as if it took the force of a blow,
        // before returning to the pose the clip began with.
        yield return moves.Keys("defend", false, (0, ready), (0.1f, guard), (0.3f, new(guard) { Hips = (0, -0.15f, -0.08f) }),
            (0.55f, ready));

        Pose tossed = new(stand)
        {
            Hips = (0, 0.1f, 0), HipsTurn = (-35, 0, 0), Waist = (-12, 0, 0), Chest = (-10, 0, 0), Head = (14, 0, 0),
            HandR = (0.75f, 0.3f, 0.4f), HandL = (0.75f, 0.25f, 0.45f), FootR = (0.1f, 0.3f, 0.4f), FootL = (0.1f, 0.22f, 0.28f),
            FootTurnR = (20, 0, 0), FootTurnL = (30, 0, 0)
        };
        Pose drift = new(tossed) { Hips = (0, 0.12f, 0), HipsTurn = (-50, 0, 3), HandR = (0.85f, 0.2f, 0.2f), HandL = (0.85f, 0.3f, 0.2f) };
        // This clip ends at drift, float_stay loops around drift, and float_down starts from it,
        // so the middle clip can repeat as long as the character stays in the air.
        yield return moves.Keys("float_up", false, (0, jolt), (0.12f, tossed), (0.4f, drift));
        yield return moves.Keys("float_stay", true, (0, drift), (0.35f, new(drift)
        {
            HipsTurn = (-54, 0, -3), HandR = (0.8f, 0.35f, 0.25f),
            FootL = (0.1f, 0.3f, 0.3f)
        }), (0.7f, drift));
        // The hips tip back to -70 degrees, between the -50 of drift and the -86 of lying flat,
        // which prepares the body for landing on its back.
        Pose falling = new(drift) { HipsTurn = (-70, 0, 0), Hips = (0, -0.1f, 0), HandR = (0.7f, 0.6f, 0.1f), HandL = (0.7f, 0.6f, 0.1f) };
        yield return moves.Keys("float_down", false, (0, drift), (0.35f, falling));

        // Lying on the back, with the pelvis near the ground and the feet in front of it.
        Pose lie = new(stand)
        {
            Hips = (0, -0.98f, -0.05f), HipsTurn = (-86, 0, 0), Waist = (-2, 0, 0), Chest = (-2, 4, 0), Head = (8, 18, 0),
            HandR = (0.85f, -0.3f, -0.12f), HandL = (0.7f, -0.62f, -0.12f), GripR = (0.6f, -0.2f, 0.8f),
            FootR = (0.12f, 0.02f, 0.92f), FootL = (0.16f, 0.0f, 0.76f), FootTurnR = (-70, 25, 0), FootTurnL = (-60, 30, 0),
            KneeR = (0.5f, 1, 0), KneeL = (0.5f, 1.2f, 0),
        };
        // The pelvis springs up by 0.12, from -0.98 to -0.86, and the limbs fly up with it.
        Pose bounce = new(lie)
        {
            Hips = (0, -0.86f, -0.08f), HipsTurn = (-78, 0, 0), HandR = (0.7f, 0.2f, 0.3f), HandL = (0.7f, 0.1f, 0.3f),
            FootR = (0.12f, 0.24f, 0.85f), FootL = (0.12f, 0.18f, 0.8f)
        };
        // Ends at lie, the pose with which ground and stand_up begin, so either of them can follow
        // directly.
        yield return moves.Keys("hit_down", false, (0, stand), (0.12f, jolt), (0.4f, lie), (0.52f, bounce), (0.7f, lie));
        yield return moves.Keys("ground", true, (0, lie), (0.6f, new(lie) { Chest = (-5, 4, 0) }), (1.2f, lie));
        Pose crouch = new(stand)
        {
            Hips = (0, -0.52f, -0.06f), HipsTurn = (28, 0, 0), Waist = (16, 0, 0), Chest = (12, 0, 0),
            Head = (-20, 0, 0), HandR = (0.3f, -0.75f, 0.55f), HandL = (0.25f, -0.7f, 0.6f), FootR = (0.06f, 0.05f, -0.14f),
            FootL = (0.05f, 0, 0.22f), FootTurnR = (35, 10, 35)
        };
        Pose sit = new(lie)
        {
            Hips = (0, -0.95f, -0.1f), HipsTurn = (-35, 0, 0), Waist = (14, 0, 0), Chest = (10, 0, 0), Head = (-4, 0, 0),
            FootR = (0.1f, 0, 0.5f), FootL = (0.1f, 0, 0.4f), HandR = (0.5f, -0.75f, -0.35f)
        };
        // The way up leads through sitting and crouching because a direct blend from lie to stand
        // would swing the stiff body up like a board. The hips pitch from -86 over -35 to 28 and
        // then to 0, while the feet move from in front of the pelvis to beneath it.
        yield return moves.Keys("stand_up", false, (0, lie), (0.3f, sit), (0.6f, crouch), (0.95f, stand));

        Pose stagger = new(jolt)
        {
            HipsTurn = (-14, 10, 4), Hips = (0, -0.14f, -0.2f), FootR = (0.08f, 0, -0.42f),
            FootL = (0.05f, 0.03f, 0.1f), HandR = (0.6f, -0.3f, 0.35f), HandL = (0.2f, -0.4f, 0.5f)
        };
        // The feet lie almost half a unit behind the hips with the toes bent by 75 degrees, so the
        // weight rests on the knees.
        Pose knees = new(stand)
        {
            Hips = (0, -0.55f, -0.02f), HipsTurn = (-10, 0, 3), Waist = (8, 0, 0), Chest = (12, 0, 0),
            Head = (26, 0, 5), HandR = (0.25f, -0.92f, 0.1f), HandL = (0.22f, -0.92f, 0.12f), FootR = (0.05f, 0.05f, -0.48f),
            FootL = (0.05f, 0.05f, -0.46f), FootTurnR = (75, 5, 20), FootTurnL = (75, 5, 20)
        };
        // The body arrives at -80 degrees and settles to -86, so that it doesn't stop dead on the
        // ground. The clip doesn't loop and holds its last pose from 1.35 to 1.6.
        yield return moves.Keys("dead", false, (0, stand), (0.16f, stagger), (0.6f, knees), (0.8f, new(knees) { HipsTurn = (-16, 0, 6) }),
            (1.2f, new(lie) { HipsTurn = (-80, 0, 0) }), (1.35f, lie), (1.6f, lie));
    }

    /// <summary>
    /// Returns the entrance clips for character creation. Clip 01 is the entrance, 02 and 03 are two idle poses, and the others are transitions
    /// between them.
    /// </summary>
    static IEnumerable<Clip> Entrances(Moves moves, Pose stand, Pose ready, bool female)
    {
        // For the woman the hips shift to one side and roll by 3 degrees, the waist rolls back by
        // the same amount to keep the chest level, and the head tilts by 4. These values are 0 for
        // the man, who stands straight.
        Pose proud = new(stand)
        {
            HipsTurn = (0, 10, female ? 3 : 0), Hips = (female ? 0.03f : 0, -0.02f, 0), Waist = (-2, -4, female ? -3 : 0),
            Chest = (-6, -6, 0), Head = (3, 4, female ? -4 : 0),
            // The woman holds her blade upright.
            HandR = female ? (0.52f, -0.60f, 0.40f) : (0.34f, -0.86f, 0.2f), GripR = female ? (0.10f, 1, 0.10f) : (0.35f, -0.6f, 0.7f),
            HandL = female ? (-0.16f, -0.42f, 0.45f) : (0.3f, -0.62f, -0.08f), ElbowL = (1, 0.1f, -0.3f),
            GripL = female ? (-0.6f, 0.7f, 0.2f) : (-0.8f, -0.2f, 0.6f),
            FootL = (0.02f, 0, -0.1f), FootR = (0.02f, 0, 0.1f), FootTurnR = (0, 22, 0), FootTurnL = (0, 20, 0),
        };
        // The sideways shift repeats the choice in proud with 0.005 added: 0.035 against 0.03, or
        // 0.005 against 0. Change both poses together, or the hips will slide with each breath.
        Pose proudBreath = new(proud)
        {
            Hips = (female ? 0.035f : 0.005f, -0.028f, 0), Chest = (-9, -6, 0.5f),
            Head = (5, 2, female ? -3 : 0), ClavicleL = (0, 3, 0), ClavicleR = (0, 3, 0)
        };
        Pose raised = new(ready)
        {
            HipsTurn = (2, -24, 0), Hips = (0, -0.1f, 0), Chest = (-2, 6, 0), Head = (0, 16, 0), HandR = (0.42f, 0.62f, 0.15f),
            ElbowR = (1, 0.1f, -0.2f), GripR = (-0.25f, 0.35f, 0.95f),
            HandL = (0.05f, -0.12f, 0.85f), ElbowL = (0.8f, -0.8f, 0), GripL = (-0.2f, 1, 0.1f),
        };
        Pose raisedBreath = new(raised)
        {
            Hips = (0, -0.115f, 0), Chest = (-5, 7, 0), HandR = (0.44f, 0.6f, 0.12f),
            HandL = (0.06f, -0.1f, 0.84f)
        };
        // The clip carries the jump in the pose itself: hips and feet start high up and behind the
        // origin, and land brings them back to it. The character therefore needs no movement of
        // its own during the entrance.
        Pose leap = new(stand)
        {
            Hips = (0, 0.75f, -0.9f), HipsTurn = (14, 30, 0), Waist = (6, 0, 0), Head = (-10, -20, 0),
            HandR = (0.75f, 0.3f, -0.25f), GripR = (0.6f, 0.3f, -0.8f), HandL = (0.7f, 0.2f, 0.3f), FootR = (0, 0.95f, -1.2f),
            FootL = (0.02f, 1.08f, -0.6f), FootTurnR = (55, 0, 0), FootTurnL = (35, 0, 0)
        };
        Pose land = new(ready)
        {
            Hips = (0, -0.42f, 0), HipsTurn = (22, -20, 0), Waist = (14, 4, 0), Chest = (10, 4, 0),
            Head = (-30, 12, 0), HandR = (0.85f, -0.1f, -0.35f), GripR = (0.8f, 0.2f, -0.5f), HandL = (0.1f, -0.75f, 0.55f),
            FootL = (0.08f, 0, 0.3f), FootR = (0.1f, 0.05f, -0.32f), FootTurnR = (38, 24, 38)
        };
        // A passing pose used in the entrance and in both transitions. It leads the blade in an
        // arc between two poses instead of letting the arm cut straight through.
        Pose sweep = new(ready)
        {
            Hips = (0, -0.06f, 0), HipsTurn = (0, 10, 0), Chest = (-4, 10, 0), Head = (0, -14, 0),
            HandR = (0.7f, 0.3f, 0.55f), GripR = (0.5f, 0.8f, 0.4f), HandL = (0.3f, -0.5f, 0.3f), FootR = (0.03f, 0, -0.14f),
            FootL = (0.03f, 0, 0.14f)
        };
        // Ends at proud, where chuchang_02 takes over. From there the transitions lead to raised
        // and back, so these clips join without a jump as long as both poses are shared.
        yield return moves.Keys("chuchang_01", false, (0, leap), (0.38f, land), (0.85f, new(land) { Hips = (0, -0.44f, 0) }), (1.3f, sweep),
            (1.6f, new(sweep) { HandR = (0.5f, -0.1f, 0.75f), GripR = (-0.2f, 0.9f, 0.4f) }), (2.2f, proud));
        yield return moves.Keys("chuchang_02", true, (0, proud), (1.7f, proudBreath), (3.4f, proud));
        yield return moves.Keys("chuchang02to03", false, (0, proud), (0.35f, sweep), (0.9f, raised));
        yield return moves.Keys("chuchang_03", true, (0, raised), (1.5f, raisedBreath), (3.0f, raised));
        yield return moves.Keys("chuchang03to02", false, (0, raised), (0.4f, sweep), (0.95f, proud));
    }

    static IEnumerable<Clip> Gestures(Moves moves, Pose stand)
    {
        Pose bow = new(stand)
        {
            HipsTurn = (10, 0, 0), Waist = (14, 0, 0), Chest = (12, 0, 0), Head = (14, 0, 0),
            HandR = (-0.3f, -0.28f, 0.62f), HandL = (-0.3f, -0.25f, 0.64f), ElbowR = (1, 0, 0.1f), ElbowL = (1, 0, 0.1f),
            GripR = (0.2f, 0.9f, 0.2f), GripL = (0.2f, 0.9f, 0.2f)
        };
        // Taken from bow although it is shown first, so that elbows and grips match and the joined
        // hands barely move while the body bends.
        Pose fists = new(bow)
        {
            HipsTurn = (0, 0, 0), Waist = (0, 0, 0), Chest = (-2, 0, 0), Head = (2, 0, 0),
            HandR = (-0.3f, -0.2f, 0.66f), HandL = (-0.3f, -0.17f, 0.68f)
        };
        // The bow is held from 0.9 to 1.3; without the second key the body would rise again at
        // once.
        yield return moves.Keys("salute", false, (0, stand), (0.4f, fists), (0.9f, bow), (1.3f, bow), (1.8f, stand));
        Pose cheer = new(stand)
        {
            Hips = (0, 0.02f, 0), Chest = (-10, 0, 0), Head = (-8, 0, 0), HandR = (0.25f, 0.92f, 0.1f),
            GripR = (0.1f, 1, 0.1f), ElbowR = (1, 0, 0), HandL = (0.3f, -0.6f, -0.05f)
        };
        // The raised arm dips at 0.8 and goes up again, which makes one pump of the fist, and the
        // pose is then held until 1.5.
        yield return moves.Keys("victory", false, (0, stand), (0.5f, cheer), (0.8f, new(cheer) { HandR = (0.28f, 0.8f, 0.15f) }),
            (1.1f, cheer), (1.5f, cheer), (2.0f, stand));
        Pose stoop = new(stand)
        {
            Hips = (0, -0.42f, -0.04f), HipsTurn = (22, 0, 0), Waist = (22, 0, 0), Chest = (12, 0, 0),
            Head = (4, 0, 0), HandR = (0.1f, -0.75f, 0.6f), HandL = (0.1f, -0.72f, 0.62f), FootL = (0.03f, 0, 0.2f),
            FootR = (0.05f, 0.05f, -0.2f), FootTurnR = (36, 8, 36)
        };
        // The hands gather in turn: the right one reaches across as the chest turns by -5, then
        // the left one as it turns by 5. Both return to stoop, which closes the loop.
        yield return moves.Keys("collect", true, (0, stoop), (0.5f, new(stoop) { HandR = (0.02f, -0.6f, 0.72f), Chest = (16, -5, 0) }),
            (1.0f, new(stoop) { HandL = (0, -0.6f, 0.72f), Chest = (16, 5, 0) }), (1.5f, stoop));
        // A foot x of -0.2 on both sides crosses the legs. The left foot lies 0.04 higher and
        // nearer to the body than the right one, so the shins don't run through each other, and
        // the large x of the knees points them outwards.
        Pose lotus = new(stand)
        {
            Hips = (0, -0.98f, 0), HipsTurn = (0, 0, 0), Chest = (-2, 0, 0), Head = (6, 0, 0), HandR = (0.1f, -0.72f, 0.42f),
            HandL = (0.1f, -0.72f, 0.42f), ElbowR = (1, 0, -0.4f), ElbowL = (1, 0, -0.4f), GripR = (0.4f, 0.6f, 0.6f),
            GripL = (0.4f, 0.6f, 0.6f),
            FootR = (-0.2f, 0.0f, 0.34f), FootL = (-0.2f, 0.04f, 0.27f), KneeR = (2.5f, 0, 0), KneeL = (2.5f, 0, 0),
            FootTurnR = (40, -70, 0), FootTurnL = (40, -70, 0),
        };
        yield return moves.Keys("meditate", true, (0, lotus), (1.6f, new(lotus)
        {
            Chest = (-6, 0, 0), ClavicleL = (0, 3, 0),
            ClavicleR = (0, 3, 0)
        }), (3.2f, lotus));
    }
}
