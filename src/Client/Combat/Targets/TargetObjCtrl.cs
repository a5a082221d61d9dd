/*
 * Turns held keys into a direction relative to the main camera, steps the position that way and
 * sets it on the ground found by a ray. The position is kept in mCurrPosition and written to the
 * transform in each frame, so moves made elsewhere are overwritten.
 */
using Engine;

/// <summary>Moves an object through a test scene with W, A, S and D, and updates the scene's light and weather.</summary>
public class TargetObjCtrl : Component
{
    const float Sky = 1000f;

    public float mSpeedFactor = 5f;
    public Vector3 mCurrPosition;

    /// <summary>The direction in degrees.</summary>
    public float mDir;

    readonly List<RayHit> below = [];

    public override void OnStart() => mCurrPosition = Transform.Position;

    public override void OnFrame()
    {
        // The last held key in this order wins, so there are no diagonals: with D and W held, W's
        // turn of 0 replaces 90.
        ReadOnlySpan<(char Key, float Turn)> ways = [('d', 90f), ('a', -90f), ('w', 0f), ('s', 180f)];
        var walks = false;
        foreach (var (key, turn) in ways)
        {
            if (!InputState.KeyHeld(key) || !Camera.Main.Lives(out var camera)) continue;
            mDir = camera.Transform.Euler.y + turn;
            walks = true;
        }
        var facing = Quaternion.FromEuler(0f, mDir, 0f);
        if (walks) mCurrPosition += facing * Vector3.Forward * (mSpeedFactor * Clock.Delta);
        mCurrPosition.y = Ground(mCurrPosition);
        (Transform.Position, Transform.Rotation) = (mCurrPosition, facing);
        EngineEffectsInterface.UpdateLogic();
    }

    float Ground(Vector3 place)
    {
        // The ray starts at height 1000, so a hit at distance 990 means ground at height 10. The
        // object's own collider is skipped below, or it would stand on itself.
        Physics.RayAll(new Ray(new Vector3(place.x, Sky, place.z), -Vector3.Up), below);
        foreach (var hit in below)
            if (hit.Object != Object) return Sky - hit.Distance;
        return -Sky;
    }
}
