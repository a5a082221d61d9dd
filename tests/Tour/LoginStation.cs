/*
 * Walks through two sessions of one account, with the first ending in a regular quit and the
 * second checking that the player returns to the same place. Each helper leaves the program where
 * the next one begins: Patch at the login window, LogInAtLast past the queue and EnterTheVillage
 * in the world. Publish must run before Patch, which expects the file to have arrived already.
 */
using System.Security.Cryptography;
using Engine;
using Server;

namespace Tour;

/// <summary>The complete path from starting the program to the village and back, including a patch, a wrong password and the queue.</summary>
public sealed class LoginStation() : Station(new ServerSettings { MaxPlayers = 2, HasStory = false })
{
    [Fact]
    public void A_player_logs_in_plays_quits_and_returns()
    {
        Publish("Texture/greeting.txt", "New lanterns on the quay");
        // The account enters once beforehand, and SeeTheHero later waits for a character to be
        // shown.
        new SecondPlayer(Address, Account, Password).Enter().Leave();

        Patch();
        LogInAtLast();
        EnterTheVillage();
        Desk.Press(Keys.Escape);
        Desk.Tap("MessageBoxRoot/Body/OK");
        Desk.Until("the game ends", static () => App.QuitRequested);
        // Joining the errors makes a failure show their full text.
        Assert.Equal("", string.Join('\n', Desk.TakeErrors()));
        // Remembered before Reopen, to be compared with the position in the second session.
        var left = Self!.Transform.Position;

        Reopen();
        LogIn(Password);
        SeeTheHero();
        Desk.Shoot("roles-again");
        Desk.Tap("RoleChoosenew/Panel/Bottom/Enter");
        Desk.Until("the village again", static () => IsIn(Village));
        Assert.InRange(Vector3.Distance(left, Self!.Transform.Position), 0f, 1f);
        Desk.Wait(2);
        Desk.Shoot("village-again");
    }

    void Patch()
    {
        Desk.Until("the login window", static () => Desk.Seen("ServerChooseController/ServerTop/Box/Login") != null);
        // Compares the client's local copy with the published text, which proves the download; the
        // version suffix is gone from the name here.
        Assert.Equal("New lanterns on the quay", File.ReadAllText(Folders.Persistent + "/ResData/Texture/greeting.txt"));
        Desk.Wait(1);
        Desk.Shoot("login");
    }

    /// <summary>Tries a wrong password first, and then waits in the queue, because other players fill the server.</summary>
    void LogInAtLast()
    {
        // MaxPlayers is 2, so these two take all the places and the right password leads into the
        // queue.
        SecondPlayer[] others = [new SecondPlayer(Address, "bea").Enter(), new SecondPlayer(Address, "carl").Enter()];
        LogIn("wrong");
        Desk.Until("the message about the wrong password", static () => Desk.Seen("MessageBoxRoot") != null);
        Desk.Wait(0.5);
        Desk.Shoot("wrong-password");
        Desk.Tap("MessageBoxRoot/Body/OK");

        LogIn(Password);
        Desk.Until("the queue", static () => Desk.Seen("QueueUpMessage") != null);
        Desk.Wait(0.5);
        Desk.Shoot("queue");
        // Both places become free, so the player can move up from the queue.
        foreach (var other in others) other.Leave();
    }

    void EnterTheVillage()
    {
        SeeTheHero();
        Desk.Shoot("roles");
        // The existing hero is only looked at; the player enters with a newly created character.
        Desk.Tap("RoleChoosenew/Panel/Left/1/Board/Create");
        Desk.Until("the character creation", static () => Desk.Seen("RoleCreate") != null);
        Desk.Wait(2);
        Desk.Shoot("create");
        Desk.Type("RoleCreate/Bottom/Name/Input", "Ada");
        Desk.Tap("RoleCreate/Bottom/Create");
        Desk.Until("the village", static () => IsIn(Village));
        Desk.Until("the news", static () => Desk.Seen("HouGongGao") != null);
        Desk.Wait(1);
        Desk.Shoot("news");
        ReadNews();
        Desk.Shoot("village");
    }

    void SeeTheHero()
    {
        Desk.Until("the character selection", static () => Desk.Seen("RoleChoosenew") != null);
        // The controller may not exist yet, so Lives tests it before the flag is read.
        Desk.Until("the character is shown", static () => RoleChooseController.Instance().Lives(out var roles) && roles.IsLoadModelFinish);
        Desk.Wait(0.5);
    }

    /// <summary>Publishes a patch of one file on the server.</summary>
    void Publish(string path, string text)
    {
        // The suffix goes on the file and on update.info alike, giving for example
        // greeting.txt.10000.5.
        const string Version = ".10000.5";
        string folder = Patches + "/lanternlake_android", file = $"{folder}/StreamingAssets/{path}{Version}";
        Directory.CreateDirectory(Path.GetDirectoryName(file)!);
        File.WriteAllText(file, text);
        var md5 = Convert.ToHexString(MD5.HashData(File.ReadAllBytes(file)));
        // The size is the number of characters, which equals the UTF-8 bytes only for plain ASCII,
        // as with the 24 characters of the greeting.
        File.WriteAllText($"{folder}/update.info{Version}", $$"""{ "FileList": [ { "path": "{{path}}", "hash": "1", "md5": "{{md5}}", "size": {{text.Length}} } ] }""");
        File.WriteAllText(folder + "/ResVersion.txt", "1.0.0\n5.7\n");
    }
}
