/*
 * Covers the timing of skill triggers, the reactions of victims, the scatter of projectiles and
 * the encoding of directions. The tests are independent of each other and call the rules directly
 * with plain values, without a running game.
 */
using System.Numerics;
using Rules;

public class SkillTests
{
    /// <summary>The step lasts one second and is updated every frame.</summary>
    [Theory]
    [InlineData(0, 10, 5, 3, 3)]
    [InlineData(0, 10, 0, 11, 11)]
    [InlineData(20, 40, 5, 5, 2)] // The step ends before the last frame.
    [InlineData(3, 3, 1, 1, 1)]
    public void Triggers_fire_on_their_frames(int first, int last, int interval, int times, int fired)
    {
        Assert.Equal(times, Timetable.Times(first, last, interval));
        var count = 0;
        // Frames are 0.04 seconds apart, so frame 25 is the end of the step. The caller keeps the
        // count and passes it back in, which tells IsDue which trigger is next. Of the frames 20,
        // 25, 30, 35 and 40, the first two are reached.
        for (var frame = 0; frame <= 25; frame++)
            if (Timetable.IsDue(first, last, interval, count, frame * 0.04f, 1f)) count++;
        Assert.Equal(fired, count);
    }

    /// <summary>Hit types: 0 normal, 1 launches (firm victims only if off balance), 2 knocks down, 3 knocks down if off balance, 4 launches.</summary>
    [Theory]
    [InlineData(0, "", Reaction.Flinches)]
    [InlineData(0, "off balance", Reaction.Reels)]
    [InlineData(1, "", Reaction.Flies)]
    [InlineData(1, "firm", Reaction.Flinches)]
    [InlineData(1, "firm, off balance", Reaction.Flies)]
    [InlineData(2, "firm", Reaction.Falls)]
    [InlineData(2, "rooted, off balance", Reaction.Reels)]
    [InlineData(3, "firm", Reaction.Flinches)]
    [InlineData(3, "off balance", Reaction.Falls)]
    [InlineData(4, "firm", Reaction.Flies)]
    [InlineData(4, "rooted", Reaction.Flinches)]
    [InlineData(0, "firm, flying", Reaction.None)]
    [InlineData(0, "flying", Reaction.Flies)]
    [InlineData(4, "firm, flying", Reaction.Flies)]
    [InlineData(9, "", Reaction.None)]
    public void Reactions_depend_on_the_hit_and_the_state_of_the_victim(int hitType, string how, Reaction expected)
    {
        // The text is searched for key words, so they can be combined in any order. Being rooted
        // switches off both of the last two arguments of Stance.
        var isRooted = how.Contains("rooted");
        Assert.Equal(expected, new Stance(how.Contains("firm"), how.Contains("off balance"), how.Contains("flying"), !isRooted, !isRooted).To(hitType));
    }

    [Fact]
    public void Scattered_projectiles_cover_their_area_evenly()
    {
        var drops = Enumerable.Range(0, 1000).Select(static i => Rain.Drop(7, i, 10f, 5f)).ToList();
        Assert.All(drops, static drop => Assert.True(new Vector2(drop.X, drop.Z).Length() <= 10f && drop.Y is >= 0f and <= 5f));
        // A quarter of the area is within half the radius, and a quarter is in each quadrant.
        Assert.InRange(drops.Count(static drop => new Vector2(drop.X, drop.Z).Length() < 5f), 200, 300);
        // About 250 of 1000 drops are expected here, and about 500 in the lower half of the
        // height. The bounds leave room for chance.
        Assert.InRange(drops.Count(static drop => drop is { X: > 0f, Z: > 0f }), 200, 300);
        Assert.InRange(drops.Count(static drop => drop.Y < 2.5f), 430, 570);
        // Another first argument has to give another pattern.
        Assert.NotEqual(drops[0], Rain.Drop(8, 0, 10f, 5f));
    }

    [Theory]
    [InlineData(0f, 10000u)]
    [InlineData(90f, 11570u)]
    [InlineData(359.9f, 16281u)]
    public void Directions_can_be_converted_for_messages_and_back(float yaw, uint value)
    {
        // The values fit 10000 plus the angle in thousandths of a radian, rounded down: 90 degrees
        // are 1.5708, which gives 11570. One such unit is 0.0573 degrees, hence the tolerance of
        // 0.06 on the way back.
        Assert.Equal(value, Heading.ToMessage(yaw));
        Assert.Equal(yaw, Heading.FromMessage(value), 0.06f);
    }
}
