/*
 * Waits two seconds after the boss on the same object dies, then puts a copy of bornWolfKing in
 * its place and removes the dead boss.
 */
using System.Collections;
using Engine;

/// <summary>Replaces a dead boss with another object.</summary>
public class WolfKingDie : Component
{
    const float Pause = 2f;

    public EngineObject? bornWolfKing;

    public override void OnStart()
    {
        if (Get<ClientCha>().Lives(out var boss)) boss.onDeadDelegate += dead => StartTask(Replace(dead));
    }

    IEnumerator Replace(ClientCha dead)
    {
        yield return Wait.Seconds(Pause);
        // Checked after the wait, because either object may have been destroyed during it.
        if (bornWolfKing == null || dead == null || !SceneObject.Copy(bornWolfKing).Lives(out var next)) yield break;
        (next.Transform.Position, next.Transform.Rotation) = (dead.Transform.Position, dead.Transform.Rotation);
        ObjManager.Instance.RemoveObj(dead.objID, 0f);
    }
}
