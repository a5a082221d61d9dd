using Engine;
using Quorvel;
using Rules;
using Flat = System.Numerics.Vector2;

namespace AIToolkit;

/// <summary>Lets who fight by themselves stand where the player sees both himself and whom he fights.</summary>
static class OpenView
{
    const float Tall = 2f, Near = 5f, Far = 8f;

    /// <summary>Degrees from the way towards the camera. A skill that leads past the enemy ends as far on the other side, still in view.</summary>
    const float Beside = 75f, Behind = 110f;

    /// <returns>Where somebody should go first; none where he can stay.</returns>
    public static Vector3? PlaceBy(ClientCha fighter, ClientCha enemy, float reach) =>
        fighter.IsMainPlayer() ? PlaceByTall(fighter, enemy, reach)
        : ObjManager.Instance.PlayerCha.Lives(out var player) && Hides(fighter, PlaceOf(fighter), player) ? PlaceBeside(fighter, player, enemy, reach) : null;

    /// <summary>Somebody tall hides whoever fights him from behind. On the camera's side of him the player sees both.</summary>
    static Vector3? PlaceByTall(ClientCha player, ClientCha enemy, float reach)
    {
        if (enemy.GetHeight() < Tall || !(GameManager.gameManager.ActiveScene?.MainCamera).Lives(out var camera)) return null;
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
            if (IsOpen(centre, place)) return place;
        }
        return null;
    }

    /// <summary>Where the client plays the monsters none of them stays in the player's view of himself, as none of the server's does.</summary>
    static Vector3? PlaceBeside(ClientCha monster, ClientCha player, ClientCha enemy, float reach)
    {
        var centre = enemy.Transform.Position;
        return (RoomBy(mayCrowd: false) ?? RoomBy(mayCrowd: true)) is { } free ? At(free) : null;

        Flat? RoomBy(bool mayCrowd) => Melee.RoomBy(PlaceOf(monster), PlaceOf(enemy), monster.GetRadius() + enemy.GetRadius(), reach * 0.9f,
            place => Hides(monster, place, player) || !mayCrowd && IsCrowded(monster, place) || !IsOpen(centre, At(place)));
        Vector3 At(Flat place) => new(place.X, centre.y, place.Y);
    }

    static bool IsCrowded(ClientCha monster, Flat place)
    {
        foreach (var other in ObjManager.Instance.allClientChaIdInScene.Values)
        {
            if (other is ClientCha { isDie: false } mate && mate != monster && mate.GetGroup == monster.GetGroup
                && Melee.Crowds(place, monster.GetRadius(), PlaceOf(mate), mate.GetRadius())) return true;
        }
        return false;
    }

    static bool Hides(ClientCha monster, Flat place, ClientCha player) => Melee.Hides(place, monster.GetRadius(), PlaceOf(player), player.GetRadius());

    static Flat PlaceOf(ClientCha cha) => new(cha.Transform.Position.x, cha.Transform.Position.z);

    /// <summary>No wall stands between the two.</summary>
    static bool IsOpen(Vector3 enemy, Vector3 place) =>
        PathFinder.GetWalkablePos(enemy, place, out var reached) && TMathUtils.GetDistance2D(reached, place) < TMathUtils.EPSILON;
}
