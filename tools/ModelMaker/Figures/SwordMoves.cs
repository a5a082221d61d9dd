/*
 * Builds sword skill clips as lists of timed key poses, which `Moves.Keys` turns into clips. Each
 * pose starts from `ready`, or from a pose built on it, and overrides only what differs, so a
 * change to `ready` reaches every clip. Poses are also shared between skills: `low` serves both
 * "rise" and "leap", and "storm" reuses poses from "whirl" and "leap". Retuning one for a single
 * skill therefore alters the others.
 */
namespace ModelMaker;

/// <summary>Animations of the sword skills that players learn beyond the basic attack.</summary>
public static class SwordMoves
{
    /// <summary>
    /// This is an iterator, so nothing runs until the caller enumerates it, and each clip is made
    /// only when it is reached. Every clip has `ready` as its key at time 0.
    /// </summary>
    public static IEnumerable<Clip> Skills(Moves moves, Pose ready)
    {
        // A spinning attack: wind up to the right, then turn once with the blade stretched out.
        Pose wound = new(ready)
        {
            Whole = (0, 35, 0), Hips = (0, -0.16f, 0), HipsTurn = (6, 20, 0), Waist = (6, 16, 0), Chest = (2, 18, 0), Head = (-4, -40, 0),
            HandR = (0.72f, -0.1f, -0.25f), ElbowR = (0.6f, 0.1f, -1), GripR = (0.8f, 0.1f, -0.7f), HandL = (0.1f, -0.2f, 0.7f)
        };
        Pose about = new(ready)
        {
            Whole = (0, -150, 0), Hips = (0, -0.2f, 0), HipsTurn = (8, 0, 0), Waist = (6, -6, 0), Chest = (4, -8, 0), Head = (-6, 10, 0),
            HandR = (0.85f, -0.12f, 0.42f), ElbowR = (0.5f, -0.6f, -0.4f), GripR = (0.95f, 0, 0.25f), HandL = (0.8f, -0.1f, 0.1f), GripL = (0.3f, 1, 0),
            FootL = (0.12f, 0.05f, 0.12f), FootR = (0.12f, 0, -0.12f)
        };
        // Copies `about`, so the feet, left hand and hips stay as they were while the heading goes
        // on from -150 to -360, another 210 degrees.
        Pose round = new(about) { Whole = (0, -360, 0), Waist = (8, -16, 0), Chest = (6, -20, 0), HandR = (0.1f, -0.2f, 0.85f), GripR = (-0.5f, 0.1f, 0.9f) };
        // The heading runs 0, 35, -150, -360 and then stays there. The last key overrides `Whole`
        // because a full turn faces the same way as 0, whereas a smaller number would run back
        // through the spin.
        yield return moves.Keys("whirl", false, (0, ready), (0.2f, wound), (0.36f, about), (0.52f, round), (0.68f, new(round) { Hips = (0, -0.18f, 0) }),
            (0.95f, new(ready) { Whole = (0, -360, 0) }));

        // A low, fast rush, with the blade trailing until it passes the enemy.
        Pose gathered = new(ready)
        {
            Hips = (0, -0.34f, -0.1f), HipsTurn = (26, 30, 0), Waist = (12, 12, 0), Chest = (6, 10, 0), Head = (-34, -44, 0),
            HandR = (0.35f, -0.5f, -0.6f), ElbowR = (0.7f, 0.1f, -1), GripR = (0.3f, 0.1f, -1), HandL = (-0.1f, -0.1f, 0.8f), FootR = (0.06f, 0.05f, -0.45f),
            FootTurnR = (38, 30, 36)
        };
        Pose flying = new(gathered)
        {
            Hips = (0, -0.26f, 0.3f), HipsTurn = (34, -20, 0), Head = (-40, 20, 0), HandR = (0.85f, -0.05f, 0.3f), GripR = (0.9f, 0, 0.4f),
            HandL = (0.5f, -0.4f, -0.5f), FootL = (0.02f, 0.08f, 0.75f), FootR = (0.05f, 0.18f, -0.55f), FootTurnR = (60, 10, 30)
        };
        // Between 0.26 and 0.46 only the right hand and its grip change, so the blade sweeps back
        // while the body holds the lunge.
        yield return moves.Keys("rush", false, (0, ready), (0.16f, gathered), (0.26f, flying), (0.46f, new(flying) { HandR = (0.9f, 0.1f, 0.05f), GripR = (0.9f, 0.2f, -0.4f) }),
            (0.8f, ready));

        // An upward cut that launches the enemy into the air.
        Pose low = new(ready)
        {
            Hips = (0, -0.36f, 0), HipsTurn = (22, 26, 0), Waist = (14, 14, 0), Chest = (10, 12, 0), Head = (-30, -40, 0),
            HandR = (0.4f, -0.82f, -0.25f), ElbowR = (0.8f, 0.1f, -0.8f), GripR = (0.3f, -0.6f, -0.8f)
        };
        Pose high = new(ready)
        {
            Hips = (0, 0.05f, 0.12f), HipsTurn = (-8, -24, 0), Waist = (-12, -8, 0), Chest = (-14, -8, 0), Head = (4, 30, 0),
            HandR = (-0.05f, 0.85f, 0.4f), ElbowR = (1, 0, 0), GripR = (0, 0.9f, -0.2f), HandL = (0.5f, -0.6f, -0.3f), FootL = (0.02f, 0, 0.4f), FootR = (0.03f, 0.1f, -0.2f),
            FootTurnR = (40, 10, 30)
        };
        // The repeated `low` holds the crouch from 0.22 to 0.28. The hips then go from -0.36 to
        // 0.05 by 0.38, which gives the cut its snap.
        yield return moves.Keys("rise", false, (0, ready), (0.22f, low), (0.28f, low), (0.38f, high), (0.56f, new(high) { Hips = (0, 0.03f, 0.12f) }), (0.9f, ready));

        // A leap into the air, landing with full weight behind the blade.
        Pose aloft = new(ready)
        {
            Hips = (0, 0.55f, 0.05f), HipsTurn = (-10, 6, 0), Waist = (-14, 0, 0), Chest = (-14, 0, 0), Head = (16, -4, 0),
            HandR = (0.1f, 0.88f, -0.05f), ElbowR = (1, 0.2f, 0.2f), GripR = (0, 0.2f, -1), HandL = (-0.1f, 0.8f, 0.1f), ElbowL = (1, 0.2f, 0.3f), GripL = (0, 0.2f, -1),
            FootL = (0.03f, 0.7f, 0.15f), FootR = (0.05f, 0.55f, -0.3f), FootTurnL = (40, 0, 0), FootTurnR = (60, 10, 0)
        };
        Pose down = new(ready)
        {
            Hips = (0, -0.42f, 0.2f), HipsTurn = (26, -4, 0), Waist = (20, 0, 0), Chest = (16, 0, 0), Head = (-44, 6, 0),
            HandR = (-0.16f, 0.4f, 0.78f), ElbowR = (1, -0.2f, 0), GripR = (-0.05f, 0.85f, 0.6f), HandL = (-0.1f, 0.33f, 0.74f), ElbowL = (1, -0.2f, 0), GripL = (0, 0.85f, 0.6f),
            FootL = (0.05f, 0, 0.55f), FootR = (0.06f, 0.07f, -0.4f), FootTurnR = (45, 20, 40)
        };
        // `aloft` is held from 0.36 to 0.46, then the hips drop from 0.55 to -0.42 within 0.1. The
        // next key sinks only 0.01 further, so the landing lingers.
        yield return moves.Keys("leap", false, (0, ready), (0.14f, low), (0.36f, aloft), (0.46f, aloft), (0.56f, down), (0.86f, new(down) { Hips = (0, -0.43f, 0.19f) }), (1.25f, ready));

        // The finisher: a series of quick cuts, a spin, and a strike from above.
        Pose left = new(about) { Whole = (0, -30, 0), HandR = (-0.3f, 0.1f, 0.8f), GripR = (-0.9f, 0.1f, 0.3f), Chest = (6, -24, 0) };
        Pose right = new(about) { Whole = (0, 30, 0), HandR = (0.85f, 0.1f, 0.3f), GripR = (0.9f, 0.3f, 0.1f), Chest = (0, 24, 0) };
        // `aloft` has the heading of `ready`, so it is replaced with the -360 that `round` ends
        // on.
        Pose turned = new(aloft) { Whole = (0, -360, 0) };
        // The cuts swing the heading between -30 and 30 before the spin. From `round` onwards
        // every key needs `Whole` at -360, including those copied from `down` and `ready`.
        yield return moves.Keys("storm", false, (0, ready), (0.3f, wound), (0.4f, left), (0.56f, right), (0.72f, left), (0.84f, right), (1.0f, about),
            (1.16f, round), (1.4f, turned), (1.5f, turned), (1.6f, new(down) { Whole = (0, -360, 0) }), (2.0f, new(down) { Whole = (0, -360, 0), Hips = (0, -0.43f, 0.19f) }),
            (2.4f, new(ready) { Whole = (0, -360, 0) }));

        Pose guard = new(ready)
        {
            Hips = (0, -0.18f, -0.04f), HandR = (-0.1f, -0.05f, 0.6f), GripR = (-0.7f, 0.7f, 0.1f), ElbowR = (1, -0.6f, 0), HandL = (-0.15f, 0, 0.58f), ElbowL = (1, -0.6f, 0)
        };
        // Ends in `guard` instead of `ready`, after dipping the hips by 0.02 at 0.8.
        yield return moves.Keys("guard", false, (0, ready), (0.1f, guard), (0.8f, new(guard) { Hips = (0, -0.2f, -0.05f) }), (1.5f, guard));
    }
}
