/*
 * Checks about every 0.2 seconds whether the player is closer than Distance to TriggerPoint, which
 * subclasses can set, and invokes Callback at each successful check, not just on entry.
 */
using Engine;

/// <summary>Runs a callback repeatedly while the player is nearby.</summary>
public class TriggerPlayerInRange : Component
{
    public delegate void CallbackType();

    const float CheckEvery = 0.2f;

    public float Distance = 5f;
    public CallbackType? Callback;
    protected Vector3 TriggerPoint;
    protected ClientCha? curPlayer;
    float timer;

    public void Set(float distance, CallbackType callback) => (Distance, Callback) = (distance, callback);

    public bool IsPlayerInRange()
    {
        if (curPlayer == null) curPlayer = ObjManager.Instance.PlayerCha;
        return curPlayer != null && Vector3.Distance(curPlayer.Transform.Position, TriggerPoint) < Distance;
    }

    public override void OnFrame()
    {
        timer += Clock.Delta;
        if (timer <= CheckEvery) return;
        // Drops any excess time, so a slow frame of 0.5 seconds causes one check, not two.
        timer = 0f;
        if (IsPlayerInRange()) Callback?.Invoke();
    }
}
