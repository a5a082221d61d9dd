using System.Numerics;

namespace ModelMaker;

/// <summary>
/// Animations for riding. The game attaches riders to the mount by the point on the ground between their feet, so the clips have to lift them into
/// the saddle.
/// </summary>
public static class RideMoves
{
    /// <summary>The distance from the saddle to the pelvis joint, in metres.</summary>
    const float Sits = 0.095f;

    public static IEnumerable<Clip> All(Skeleton skeleton, Pose stand, bool female, bool archer)
    {
        var (hold, holdWay, rein, reinWay) = archer ? (Part.HandL, Part.GripL, Part.HandR, Part.GripR) : (Part.HandR, Part.GripR, Part.HandL, Part.GripL);
        var moves = new Moves(skeleton, stand, Steed.Seat - Steed.Barrel);
        var leg = new Solver(skeleton).Leg;
        Vector3 pelvis = skeleton.Bones[skeleton["Bip001"]].At, ankle = skeleton.Bones[skeleton["Foot_R"]].At;

        Pose Sit(float up, float ahead, float lean) => new(stand)
        {
            [Part.Hips] = new Vector3(0, Steed.Seat + Sits + up - pelvis.Y, ahead - 0.02f) / leg,
            [Part.FootR] = (new Vector3(0.345f, female ? 0.80f : 0.755f, 0.10f) - ankle) / leg,
            [Part.FootL] = (new Vector3(0.345f, female ? 0.80f : 0.755f, 0.10f) - ankle) / leg,
            KneeR = (0.75f, 0, 0), KneeL = (0.75f, 0, 0), FootTurnR = (-6, 12, 0), FootTurnL = (-6, 12, 0),
            HipsTurn = (lean * 0.3f, 0, 0), Waist = (lean * 0.4f, 0, 0), Chest = (lean * 0.3f, 0, 0), Head = (-lean * 0.8f, 0, 0),
            // One hand holds the reins in front of the belt, the other a weapon upright beside the shoulder.
            [hold] = new Vector3(0.20f, -0.62f, 0.42f), [holdWay] = new Vector3(0.32f, 0.95f, -0.22f),
            [rein] = new Vector3(-0.16f, -0.60f, 0.52f), [reinWay] = new Vector3(-0.15f, 0.9f, 0.35f),
            ElbowR = (0.6f, -0.3f, -0.8f), ElbowL = (0.6f, -0.3f, -0.8f),
        };

        Pose rest = Sit(0, 0, 0), breath = new(rest) { Chest = (-4, 0, 0), Head = (3, 5, 0), ClavicleR = (0, 2, 0), ClavicleL = (0, 2, 0) };
        yield return moves.Keys("ride_rest", true, (0, rest), (1.8f, breath), (3.6f, rest));
        Pose pat = new(rest)
        {
            HipsTurn = (6, 0, 0), Waist = (12, -4, 0), Chest = (10, -10, 0), Head = (2, -8, 0), [rein] = new Vector3(-0.05f, -0.42f, 0.86f), [reinWay] = new Vector3(-0.8f, 0.2f, 0.5f),
        };
        yield return moves.Keys("ride_look", false, (0, rest), (0.9f, pat), (1.3f, new(pat) { [rein] = new Vector3(-0.05f, -0.36f, 0.80f) }), (1.7f, pat), (2.4f, rest),
            (3.2f, new(rest) { Head = (0, 26, 0), Chest = (0, 6, 0) }), (4, rest));
        // At a gallop, the rider rises slightly in the stirrups and lets the saddle come up.
        Pose low = Sit(0.02f, 0.02f, 22), high = Sit(0.05f, 0.035f, 27);
        yield return moves.Keys("ride", true, (0, low), (7 / Clip.Rate, high), (14 / Clip.Rate, low));
    }
}
