/*
 * Checks when the triggers of a skill step fire and how a facing direction is packed into a
 * message number and unpacked again.
 */
using Rules;

public class TimetableTests
{
    /// <summary>What fires in a step of one second that is updated so many times.</summary>
    [Theory]
    [InlineData(0, 10, 5, 3, 3)]
    [InlineData(0, 10, 0, 11, 11)]
    [InlineData(20, 40, 5, 5, 2)] // the step ends before
    [InlineData(3, 3, 1, 1, 1)]
    public void Triggers_fire_on_their_frames(int first, int last, int interval, int times, int fired)
    {
        Assert.Equal(times, Timetable.Times(first, last, interval));
        var count = 0;
        for (var frame = 0; frame <= 25; frame++)
            if (Timetable.IsDue(first, last, interval, count, frame * 0.04f, 1f)) count++;
        Assert.Equal(fired, count);
    }

    [Theory]
    [InlineData(0f, 10000u)]
    [InlineData(90f, 11570u)]
    [InlineData(359.9f, 16281u)]
    public void Messages_carry_the_way_somebody_faces(float yaw, uint value)
    {
        Assert.Equal(value, Heading.ToMessage(yaw));
        // Packing loses up to a thousandth of a radian, so the angle is compared with a tolerance.
        Assert.Equal(yaw, Heading.FromMessage(value), 0.06f);
    }
}
