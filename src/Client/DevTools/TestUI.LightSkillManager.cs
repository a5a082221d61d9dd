/*
 * Moves a character along an arc under constant gravity. StartLightSkill works out the starting
 * velocity, and TestUI.OnFrame calls Update, which moves the character until the time is used up.
 */
using Engine;

public partial class TestUI
{
    /// <summary>Moves a character along an arc.</summary>
    public class LightSkillManager(ClientCha owner)
    {
        public Vector3 moveVelocity;
        public float gravityAcc, lastTime;
        public bool isStarted;
        public ClientCha ownerCha = owner;

        public bool CanStart() => true;
        public void OnStart() { }
        public void OnEnd() { }

        /// <summary>Starts the movement. The character reaches <paramref name="end"/> after <paramref name="time"/> seconds.</summary>
        public bool StartLightSkill(Vector3 begin, Vector3 end, float time, float gravity)
        {
            ownerCha.SetPositionWLP(begin.x, begin.z);
            moveVelocity = (end - begin) / time;
            // Makes up for the pull of gravity over the whole flight. For equal heights, 2 seconds
            // and a gravity of -10, the upward speed starts at 10. The time must not be zero, as
            // it divides the distance above.
            moveVelocity.y -= 0.5f * gravity * time;
            (gravityAcc, lastTime, isStarted) = (gravity, time, true);
            return true;
        }

        public void Update(float delta)
        {
            if (!isStarted) return;
            if (lastTime > 0f)
            {
                ownerCha.transCached.Position += moveVelocity * delta;
                ownerCha.ResetShadow();
                moveVelocity.y += gravityAcc * delta;
                lastTime -= delta;
            }
            // Checked again after the subtraction, so the movement ends in the same frame in which
            // its time runs out.
            if (lastTime > 0f) return;
            isStarted = false;
            lastTime = 0f;
        }
    }
}
