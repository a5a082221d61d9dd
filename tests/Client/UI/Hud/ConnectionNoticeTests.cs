/*
 * Feeds a sequence of network statuses to SceneUILogic, one per frame, and records each change of
 * the state that it leaves in ClientCI, which must match what the notice label shows.
 */
using ClientTests.Net;
using Engine;
using WidgetKit;

public class ConnectionNoticeTests
{
    /// <summary>The status of the connection in each frame, and the expected changes of state.</summary>
    [Theory]
    [InlineData("0 50 50 30", "NetBreak NetConnect")]
    [InlineData("0 50 120 30", "NetBreak NetInterrupt")]
    [InlineData("0 75 0 120", "")]
    public void A_connection_problem_and_its_end_are_each_reported_once(string statuses, string states)
    {
        using var world = new NetWorld();
        var label = new SceneObject("Notice").Add<NetConnectUILogic>();
        label.lb_connect = label.Object.Add<Label>();
        label.OnStart();
        var watch = new SceneObject("SceneNotice").Add<SceneUILogic>();
        // The state is static, so it is cleared before the first frame.
        ClientCI.bNetConnectState = default;
        ClientCI.ClearNetBreak();
        var told = new List<NetConnectState>();
        foreach (var status in statuses.Split(' '))
        {
            world.Library.Status = int.Parse(status);
            watch.OnFrame();
            var state = ClientCI.bNetConnectState;
            // Repeated states are skipped: "0 50 50 30" gives one NetBreak. After NetInterrupt a
            // status of 30 reports nothing new, and 120 without a preceding break reports nothing
            // at all.
            if (state == default || told.Count > 0 && told[^1] == state) continue;
            told.Add(state);
            Assert.Equal(state == NetConnectState.NetBreak ? 1f : 0f, label.lb_connect.Alpha);
            Assert.True(ClientCI.bWaitingServerPosition);
        }
        Assert.Equal(states, string.Join(' ', told));
    }
}
