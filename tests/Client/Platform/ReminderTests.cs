using System.Globalization;
using Engine;

public sealed class ReminderTests : IDisposable
{
    readonly GameFixture world = new(start: false);

    public void Dispose() => world.Dispose();

    [Fact]
    public void A_reminder_appears_when_it_is_due_and_the_game_is_active()
    {
        PhoneCalls.Recorder = new PhoneRecorder();
        LocalPushNotification.NotificationMessage(7, "Lake", "Late", "", DateTime.Now.AddSeconds(-1));
        Assert.Empty(((PhoneRecorder)PhoneCalls.Recorder).Calls);
        LocalPushNotification.NotificationMessage(7, "Lake", "The lanterns", "", DateTime.Now.AddMinutes(1));
        LocalPushNotification.NotificationMessage(8, "Lake", "Never", "", DateTime.Now.AddMinutes(1));
        LocalPushNotification.CleanNotification(8);
        // This reminder is not due yet when the player returns, so it is removed.
        LocalPushNotification.NotificationMessage(9, "Lake", "Come back", "", DateTime.Now.AddSeconds(128));
        Assert.Contains("604800000, 1, 1, 1, , icon, 16729156", ((PhoneRecorder)PhoneCalls.Recorder).Calls[0]);
        world.Step(50, 1f);
        Assert.Equal("", GameWindow.Toast);
        world.Run.SetPaused(true);
        world.Step(20, 1f);
        Assert.Equal("", GameWindow.Toast);
        world.Run.SetPaused(false);
        world.Step();
        Assert.Equal("Lake: The lanterns", GameWindow.Toast);
        world.Step(60, 1f);
        Assert.Equal("", GameWindow.Toast);
    }

    /// <param name="next">The expected time, or <c>null</c> for never. The current time is Wednesday, 1 July 2026, 12:00.</param>
    [Theory]
    [InlineData(12_312_359, 0, "2026-12-31 23:59")]
    [InlineData(7_011_200, 0, null)]
    [InlineData(13_010_000, 0, null)]
    [InlineData(1159, 1, "2026-07-02 11:59")]
    [InlineData(1201, 1, "2026-07-01 12:01")]
    [InlineData(10_900, 2, "2026-07-06 09:00")]
    [InlineData(31_800, 2, "2026-07-01 18:00")]
    [InlineData(31_200, 2, "2026-07-08 12:00")]
    [InlineData(31_200, 3, null)]
    public void Packed_dates_return_their_next_occurrence(int packed, int repeat, string? next) =>
        Assert.Equal(next, PushNotification.Next(packed, repeat, new DateTime(2026, 7, 1, 12, 0, 0))?.ToString("yyyy-MM-dd HH:mm", CultureInfo.InvariantCulture));
}
