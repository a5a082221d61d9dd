/*
 * Supplies three clips that play in sequence: a take-off, a looping glide and a landing. All
 * copies poses from the caller's stand, so the clips suit whichever figure provides it, and yields
 * them one by one as they are requested.
 */
namespace ModelMaker;

/// <summary>Animations for leaping across lakes and up cliffs: the jump, gliding, and landing on bent knees.</summary>
public static class LeapMoves
{
    public static IEnumerable<Clip> All(Moves moves, Pose stand)
    {
        // Equal values for both hands give a symmetrical pose, as sideways distances count outward
        // from the body. The trunk bends by 24 + 12 + 8 = 44 degrees, and the head turns back by
        // 26 to keep looking ahead.
        Pose crouch = new(stand)
        {
            Hips = (0, -0.30f, 0), HipsTurn = (24, 0, 0), Waist = (12, 0, 0), Chest = (8, 0, 0), Head = (-26, 0, 0),
            HandR = (0.35f, -0.6f, -0.6f), HandL = (0.35f, -0.6f, -0.6f), ElbowR = (0.6f, 0.2f, -1), ElbowL = (0.6f, 0.2f, -1),
        };
        Pose spring = new(stand)
        {
            Hips = (0, 0.12f, 0), HipsTurn = (14, 0, 0), Waist = (-4, 0, 0), Chest = (-8, 0, 0), Head = (-14, 0, 0),
            HandR = (0.45f, 0.6f, 0.35f), HandL = (0.45f, 0.6f, 0.35f), ElbowR = (1, -0.3f, 0), ElbowL = (1, -0.3f, 0),
            FootR = (0, 0.10f, -0.30f), FootL = (0, 0.16f, -0.1f), FootTurnR = (45, 0, 10), FootTurnL = (45, 0, 10),
        };
        // One knee drawn up, the other leg trailing, and the arms spread like wings.
        Pose glide = new(stand)
        {
            Hips = (0, 0.08f, 0), HipsTurn = (34, 0, 0), Waist = (4, 0, 0), Chest = (-4, 0, 0), Head = (-34, 0, 0),
            HandR = (0.86f, -0.06f, -0.32f), HandL = (0.86f, -0.06f, -0.32f), ElbowR = (0.3f, -0.6f, -1), ElbowL = (0.3f, -0.6f, -1), GripR = (0.5f, -0.1f, -0.9f), GripL = (0.5f, -0.1f, 0.9f),
            FootR = (0, 0.46f, 0.16f), FootL = (0, 0.16f, -0.62f), FootTurnR = (35, 0, 0), FootTurnL = (78, 0, 0),
        };
        Pose sway = new(glide) { HipsTurn = (37, 2, 3), HandR = (0.88f, 0.04f, -0.28f), HandL = (0.88f, -0.02f, -0.34f), FootL = (0, 0.2f, -0.60f) };
        // Based on the crouch, so the bent trunk and the elbows carry over.
        Pose land = new(crouch)
        {
            Hips = (0, -0.42f, 0), FootR = (0.03f, 0, 0.22f), FootL = (0.04f, 0.06f, -0.30f), FootTurnL = (40, 8, 40),
            HandR = (0.7f, -0.5f, -0.1f), HandL = (0.3f, -0.7f, 0.45f),
        };
        // Ends on the glide pose, with which the next clip starts and ends, so the loop can run
        // for any length of flight.
        yield return moves.Keys("glide_begin", false, (0, crouch), (0.10f, spring), (0.34f, glide));
        yield return moves.Keys("glide", true, (0, glide), (0.6f, sway), (1.2f, glide));
        // Starts directly in the landing pose, without a key for gliding, so it should begin when
        // the feet touch down.
        yield return moves.Keys("glide_end", false, (0, land), (0.2f, new(land) { Hips = (0, -0.38f, 0) }), (0.5f, stand));
    }
}
