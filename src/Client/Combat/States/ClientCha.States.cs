/*
 * Keeps the values that the combat states need between updates on the character, since the state
 * classes have no instance fields for them. The properties return references into one StateValues
 * object, so callers can add to a value in place or pass it by ref, as Float_State does with its
 * played flags.
 */
using static GlobalDefine;

// Values of the current state that are stored on the character.
public partial class ClientCha
{
    sealed class StateValues
    {
        public float RadomActionTime, RadomCoolDown, LastStopRunTime;
        public string standbyAnimation = "", poseAnimName = "";
        public PlayActType actToPlay;
        /// <summary>
        /// The true height follows the physics and may drop below 0, while chaFloatHeight is the
        /// same value clamped to between 0 and FLOAT_MAX_HEIGHT.
        /// </summary>
        public float floatVelocity, floatUpTime, floatDownTime, chaFloatHeight, chaFloatTrueHeight;
        public bool playedFloatStayAnim, playedFloatDownAnim;
        /// <summary>
        /// Both are points on the clock of the current state at which a second clip starts, and 0
        /// means that there is none.
        /// </summary>
        public float beHitFrontTime, groundTime;
    }

    StateValues ofStates = new();

    public ref float RadomActionTime => ref ofStates.RadomActionTime;
    public ref float RadomCoolDown => ref ofStates.RadomCoolDown;
    public ref float LastStopRunTime => ref ofStates.LastStopRunTime;
    public ref string standbyAnimation => ref ofStates.standbyAnimation;
    public ref string poseAnimName => ref ofStates.poseAnimName;
    public ref PlayActType actToPlay => ref ofStates.actToPlay;
    public ref float floatVelocity => ref ofStates.floatVelocity;
    public ref float floatUpTime => ref ofStates.floatUpTime;
    public ref float floatDownTime => ref ofStates.floatDownTime;
    public ref float chaFloatHeight => ref ofStates.chaFloatHeight;
    public ref float chaFloatTrueHeight => ref ofStates.chaFloatTrueHeight;
    public ref bool playedFloatStayAnim => ref ofStates.playedFloatStayAnim;
    public ref bool playedFloatDownAnim => ref ofStates.playedFloatDownAnim;
    public ref float beHitFrontTime => ref ofStates.beHitFrontTime;
    public ref float groundTime => ref ofStates.groundTime;
}
