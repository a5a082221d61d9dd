/*
 * Tests the login and the life of ClientNetMng without a server. The RecordedLibrary in NetWorld
 * writes down each request as text and returns whatever Answer holds, so a test sets Answer before
 * the call or step that should see it. Calling world.Step drives what the manager does over time,
 * such as repeating a queued login and reading delivered packets.
 */
using Connection;
using Engine;

namespace ClientTests.Net;

public sealed class LoginTests : IDisposable
{
    readonly NetWorld world = new();

    public void Dispose() => world.Dispose();

    [Fact]
    public void A_queued_login_is_repeated_and_then_forgotten()
    {
        world.Library.Answer = LoginResult.Queued;
        // Before the first login there is nothing to repeat and no place in a queue.
        Assert.Equal(-1, ClientNetMng.TryLoginWhenWait());
        Assert.Equal(-1, ClientNetMng.GetConnectionWaitPosition());
        ClientNetMng.SendLogin("ada", "secret", "host", 3100, 7);
        Assert.Equal(4, ClientNetMng.GetConnectionWaitPosition());

        // The login is repeated on the 300th step: 299 steps leave a single call, and the answer
        // is changed just before the next one.
        for (var i = 0; i < 299; i++) world.Step();
        Assert.Single(world.Library.Calls);
        world.Library.Answer = LoginResult.Success;
        world.Step();
        Assert.Equal(["Login ada secret host 3100 7", "Login ada secret host 3100 7"], world.Library.Calls);

        // The library would still report position 4, so the client itself must know that it no
        // longer waits.
        Assert.Equal(-1, ClientNetMng.GetConnectionWaitPosition());
        // Looks at all private static strings, so the password is found under whatever field name
        // it might be kept.
        var secrets = typeof(ClientNetMng).GetFields(System.Reflection.BindingFlags.Static | System.Reflection.BindingFlags.NonPublic)
            .Select(field => field.GetValue(null)).OfType<string>();
        Assert.DoesNotContain("secret", secrets);
    }

    [Fact]
    public void Without_an_address_no_login_is_attempted()
    {
        PlayerPreferenceData.LastServerIP = "";
        Assert.Equal(-1, ClientNetMng.SendLogin("ada", "secret", "", 3100, 7));
        Assert.Empty(world.Library.Calls);
        PlayerPreferenceData.LastServerIP = "last";
        ClientNetMng.SendLogin("ada", "secret", "", 3100, 7);
        Assert.Equal(["Login ada secret last 3100 7"], world.Library.Calls);
        PlayerPreferenceData.LastServerIP = "";
    }

    [Fact]
    public void The_connection_library_is_notified_of_pauses_and_of_the_end()
    {
        world.Net.OnPause(true);
        world.Net.OnPause(false);
        world.Net.OnQuit();
        // The order matters as well: the game is left before the network is released.
        Assert.Equal(["SetClientToBack 1 301000", "SetClientToBack 0 0", "LeaveGame", "ReleaseNetWork"], world.Library.Calls);
    }

    [Fact]
    public void A_second_network_manager_is_removed()
    {
        var second = new SceneObject("second").Add<ClientNetMng>();
        // Add still returns the second manager, but its object is already marked for removal.
        Assert.True(second.Object.IsDoomed);
        Assert.Same(world.Net, ClientNetMng.GetInstance());
    }

    [Fact]
    public void Each_login_creates_new_player_data()
    {
        // After four header bytes comes a protobuf body: 8, 2 sets field 1 to 2 and 16, 42 sets
        // field 2 to 42.
        world.Library.Deliver([0xFB, 0, 32, 0, 8, 2, 16, 42]);
        world.Step();
        var first = world.Net.clientCI!;
        Assert.Equal((2, 42L), (first.iAtbModelID, first.nCharID));
        // 3432 is the character ID 42 as ASCII digits in hexadecimal, followed by its length of 2.
        Assert.Equal("Talk_CharID 3432 2", world.Library.Calls.Single());

        // This packet leaves out the character ID, so a reused object would still show 42.
        world.Library.Deliver([0xFB, 0, 32, 0, 8, 2]);
        world.Step();
        Assert.NotSame(first, world.Net.clientCI);
        Assert.Equal(0, world.Net.clientCI!.nCharID);
    }
}
