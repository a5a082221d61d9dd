/*
 * Checks which bodies an attack area touches, who counts as an enemy and when a monster hides a
 * player. Bodies are circles, so most cases sit just inside or outside a limit that is widened by
 * the body's radius, such as 1 + 0.5 for a box two units wide.
 */
using System.Numerics;
using Rules;

public class ReachTests
{
    [Theory]
    [InlineData(1.4f, 0f, true)]
    [InlineData(0f, 2.5f, true)]
    [InlineData(1.6f, 0f, false)]
    public void A_box_hits_bodies_that_touch_it(float x, float z, bool reached) =>
        Assert.Equal(reached, Reach.Box(Vector2.Zero, 2f, 4f, 0f, new Vector2(x, z), 0.5f));

    [Fact]
    public void A_box_is_rotated_with_the_attacker()
    {
        // An angle of 0 points along positive Z and grows towards positive X. The cases at 45
        // degrees would notice a rotation in the wrong direction.
        Assert.True(Reach.Box(Vector2.Zero, 2f, 8f, 90f, new Vector2(4f, 0f), 0.1f));
        Assert.False(Reach.Box(Vector2.Zero, 2f, 8f, 90f, new Vector2(0f, 4f), 0.1f));
        Assert.True(Reach.Box(Vector2.Zero, 1f, 8f, 45f, new Vector2(2.5f, 2.5f), 0.1f));
        Assert.False(Reach.Box(Vector2.Zero, 1f, 8f, 45f, new Vector2(-2.5f, 2.5f), 0.1f));
    }

    [Theory]
    [InlineData(3f, 2f, false)]
    [InlineData(3f, 4f, true)]
    [InlineData(3f, 5.6f, false)]
    [InlineData(0.5f, 0f, true)] // The hole is no wider than the body.
    public void A_ring_does_not_hit_its_centre(float hole, float distance, bool reached) =>
        Assert.Equal(reached, Reach.Ring(Vector2.Zero, 5f, hole, new Vector2(0f, distance), 0.5f));

    /// <summary>
    /// At (3, 2.2) the centre is outside the 45 degree edge, but only 0.8 / √2 = 0.57 away from it,
    /// less than the radius of 1. At (3, 0.5) the distance is 1.77.
    /// </summary>
    [Theory]
    [InlineData(0f, 5.9f, true)]
    [InlineData(0f, 6.1f, false)]
    [InlineData(3f, 2.2f, true)] // Outside the sector, but the body overlaps its edge.
    [InlineData(-3f, 2.2f, true)]
    [InlineData(3f, 0.5f, false)]
    [InlineData(0f, 0f, true)]
    [InlineData(0f, -1.1f, false)]
    public void A_sector_hits_bodies_that_touch_its_edges(float x, float z, bool reached) =>
        Assert.Equal(reached, Reach.Sector(Vector2.Zero, 5f, 90f, 0f, new Vector2(x, z), 1f));

    [Theory]
    [InlineData(2, 2, false)]
    [InlineData(3, 4, true)]
    [InlineData(2, 20, true)]
    [InlineData(7, 3, false)]
    [InlineData(7, 8, true)]
    [InlineData(10, 3, false)]
    public void Camps_decide_who_is_an_enemy(int camp, int other, bool enemies)
    {
        Assert.Equal(enemies, Hostility.AreEnemies(camp, other));
        // Hostility must be mutual, so the pair is also asked in reverse.
        Assert.Equal(enemies, Hostility.AreEnemies(other, camp));
    }

    /// <summary>
    /// South is negative Z. Sideways the limit is the sum of the radii, 1.5.
    /// </summary>
    [Theory]
    [InlineData(0f, -3f, true)]
    [InlineData(0f, -5f, false)]
    [InlineData(1.4f, -3f, true)]
    [InlineData(1.6f, -3f, false)]
    [InlineData(0f, 2f, false)]
    [InlineData(0f, 0.9f, true)] // The bodies overlap.
    public void Monsters_just_south_of_players_hide_them(float x, float z, bool isHidden) =>
        Assert.Equal(isHidden, Melee.Hides(new Vector2(x, z), 1f, Vector2.Zero, 0.5f));
}
