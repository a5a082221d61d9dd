using Engine;
using Quorvel;

namespace AIToolkit;

/// <summary>Somebody tall hides whoever fights him from behind. On the camera's side of him the player sees both.</summary>
static class OpenView
{
    const float Tall = 3f, Near = 5f, Far = 8f;

    /// <summary>Degrees from the way towards the camera. A skill that leads past the enemy ends as far on the other side, still in view.</summary>
    const float Beside = 75f, Behind = 110f;

    /// <returns>Where the player should go first; none where he can stay.</returns>
    public static Vector3? PlaceBy(ClientCha player, ClientCha enemy, float reach)
    {
        if (!player.IsMainPlayer() || enemy.GetHeight() < Tall || !(GameManager.gameManager.ActiveScene?.MainCamera).Lives(out var camera)) return null;
        var centre = enemy.Transform.Position;
        Vector3 off = TMathUtils.Vector3ZeroY(player.Transform.Position - centre), towards = -TMathUtils.Vector3ZeroY(camera.Transform.Forward).Normalised;
        float angle = Vector3.Angle(towards, off), distance = off.Length, nearest = enemy.GetRadius() + player.GetRadius();
        // Once he is on his way he doesn't stop halfway.
        if (angle <= (player.IsMoving ? Beside + 5f : Behind) && distance >= enemy.GetRadius() && distance <= Far) return null;
        var side = Vector3.Dot(off, camera.Transform.Right) < 0f ? 1f : -1f;
        distance = MathF.Min(MathF.Max(MathF.Min(distance, Near), nearest), reach * 0.9f);
        foreach (var turn in (ReadOnlySpan<float>)[side, -side])
        {
            var place = centre + Quaternion.FromEuler(0f, turn * MathF.Min(angle, Beside), 0f) * towards * distance;
            if (SceneMng.Instance.IsPass((int)PathFinder.ToMapPos(place.x), (int)PathFinder.ToMapPos(place.z))) return place;
        }
        return null;
    }
}
