/*
 * Checks the estimate of the server time, the conversion of server times to local time and the lag
 * that an unanswered ping adds. TimeSync is called directly, while the ping needs a NetWorld that
 * records sent frames.
 */
using AIToolkit;
using Engine;

namespace ClientTests.Net;

public class ClockTests
{
    [Fact]
    public void Each_response_narrows_the_estimate_of_the_server_time()
    {
        var sync = new TimeSync { time_elapse = -1 };
        Assert.Equal(80, sync.Sample(1080, 1000, 50_000));
        Assert.Equal((50_000, 50_080), (sync.estimate_from, sync.estimate_to));

        Assert.Equal(0, sync.Sample(1080, 1081, 1));
        // The clock has advanced by 12,020 since the first sample, which moves the old range to
        // 62,020-62,100. Its overlap with the new range 62,000-62,100 remains.
        Assert.Equal(100, sync.Sample(13_100, 13_000, 62_000));
        Assert.Equal((62_020, 62_100), (sync.estimate_from, sync.estimate_to));

        Assert.Equal(20, sync.Sample(14_100, 14_080, 63_030));
        Assert.Equal((63_030, 63_050), (sync.estimate_from, sync.estimate_to));

        // The moved range 64,030-64,050 does not overlap this one, so the new range replaces it.
        sync.Sample(15_100, 15_000, 90_000);
        Assert.Equal((90_000, 90_100), (sync.estimate_from, sync.estimate_to));
    }

    /// <summary>British clocks were one hour ahead throughout the winter of 1970, so the offset at the start of Unix time is not the normal one.</summary>
    [Theory]
    [InlineData("Europe/London", 1_673_784_000, 12)]
    [InlineData("Europe/London", 1_689_422_400, 13)]
    [InlineData("Asia/Shanghai", 1_673_784_000, 20)]
    public void Server_times_use_the_offset_of_their_own_day(string zone, ulong time, int hour)
    {
        // The given times are noon UTC, so the hour is 12 plus the offset.
        var former = Device.Zone;
        Device.Zone = TimeZoneInfo.FindSystemTimeZoneById(zone);
        Assert.Equal(hour, GlobalFunction.LinuxTimeToDataTime(time).Hour);
        Device.Zone = former;
    }

    [Fact]
    public void A_ping_without_a_response_adds_to_the_lag()
    {
        using var world = new NetWorld();
        var timer = new GameTimer();
        timer.Init();
        Assert.Equal(0, timer.GetLag());
        timer.ReqTimeSync(true);
        timer.SetHaveLag();
        Assert.Equal(5000, timer.GetLag());
        Assert.StartsWith("FE0000010801", world.Library.Frames.Single());
    }
}
