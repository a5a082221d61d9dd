using Engine;
using Quorvel;
using Rules;
using Flat = System.Numerics.Vector2;

namespace AIToolkit;

/// <summary>Positions characters in auto-combat so that the camera sees both the player and the enemy.</summary>
static class OpenView
{
    const float Tall = 2f, Near = 5f, Far = 8f;

    /// <summary>
    /// Angles around the enemy, in degrees from the direction towards the camera. A dash from <c>Beside</c> through the enemy ends at 180 - 75 = 105,
    /// which is still in view.
    /// </summary>
    const float Beside = 75f, Behind = 110f;

    /// <returns>The position that the character should move to before it attacks, or null if it should stay where it is.</returns>
    public static Vector3? PlaceBy(ClientCha fighter, ClientCha enemy, float reach) =>
        fighter.IsMainPlayer() ? PlaceByTall(fighter, enemy, reach)
        : ObjManager.Instance.PlayerCha.Lives(out var player) && Hides(fighter, PlaceOf(fighter), player) ? PlaceBeside(fighter, player, enemy, reach) : null;

    /// <summary>Returns a position on the camera's side of a tall enemy, which would hide a player behind it.</summary>
    static Vector3? PlaceByTall(ClientCha player, ClientCha enemy, float reach)
    {
        if (enemy.GetHeight() < Tall || !(GameManager.gameManager.ActiveScene?.MainCamera).Lives(out var camera)) return null;
        var centre = enemy.Transform.Position;
        Vector3 off = TMathUtils.Vector3ZeroY(player.Transform.Position - centre), towards = -TMathUtils.Vector3ZeroY(camera.Transform.Forward).Normalised;
        float angle = Vector3.Angle(towards, off), distance = off.Length, nearest = enemy.GetRadius() + player.GetRadius();
        // Use a smaller angle while the player is moving so that they do not stop halfway.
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

    /// <summary>
    /// Returns a position where the monster does not hide the player from the camera. For monsters controlled by the server, the server does the
    /// same.
    /// </summary>
    static Vector3? PlaceBeside(ClientCha monster, ClientCha player, ClientCha enemy, float reach)
    {
        var centre = enemy.Transform.Position;
        return (FindPosition(mayCrowd: false) ?? FindPosition(mayCrowd: true)) is { } free ? At(free) : null;

        Flat? FindPosition(bool mayCrowd) => Melee.FindPosition(PlaceOf(monster), PlaceOf(enemy), monster.GetRadius() + enemy.GetRadius(), reach * 0.9f,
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

    /// <summary>Whether there is no obstacle between two positions.</summary>
    static bool IsOpen(Vector3 enemy, Vector3 place) =>
        PathFinder.GetWalkablePos(enemy, place, out var reached) && TMathUtils.GetDistance2D(reached, place) < TMathUtils.EPSILON;
}
