/*
 * Takes two photos in photo mode, shares one, lets a second player share copies of both, and
 * deletes the player's own entry from the feed. The same session then triggers a reminder and
 * leaves the game during photo mode to see that the main screen and the feed survive it. Later
 * counts depend on earlier steps: Shown goes from 1 to 3 and then to 2, and must still be 2 after
 * returning.
 */
using System.Net.Http.Headers;
using System.Text;
using Connection;
using Engine;

namespace Tour;

/// <summary>Taking and sharing photos, and a reminder.</summary>
public sealed class PhotoStation() : Station(Village, x: 106, z: 52, level: 5)
{
    const string Feed = "PhotoFeed", Camera = "CameraUI";

    [Fact]
    public void A_photo_can_be_taken_and_shared()
    {
        Desk.Tap("PlayerFrameRoot/Corner/FirstChild/Head");
        Desk.Wait(0.8);
        Desk.Tap("KRMenuBar/Bottom/FirstChild/Grid/btn_Photos");
        Desk.Tap(Feed + "/All/Take");
        Desk.Until("photo mode", static () => GameManager.Photographer.inPose);
        Desk.Wait(1);
        Desk.Shoot("plain");
        // Keep leads back to the camera, whose controls are used next. Show, further down, leads
        // to the panel where the words are typed.
        Take("Keep");
        Desk.Tap(Camera + "/Controls/Left/Board/Villagers");
        Desk.Tap(Camera + "/Controls/Bottom/Moon");
        Desk.Wait(1);
        Desk.Shoot("moonlight");
        Take("Show");

        Desk.Type(Feed + "/Compose/Words", "The well at night");
        Desk.Shoot("words");
        Desk.Tap(Feed + "/Compose/Send");
        Desk.Until("the new photo", static () => Shown == 1);
        // Bea shares each image file in the client's folder. Both photos taken above are there, so
        // the feed grows from 1 to 1 + 2 = 3.
        LetBeaShowHers();
        Desk.Tap(Feed + "/Close");
        Desk.Tap("KRMenuBar/Bottom/FirstChild/Grid/btn_Photos");
        Desk.Until("three photos", static () => Shown == 3);
        Desk.Wait(0.3);
        Desk.Shoot("feed");

        // The newest photo comes first, and players can only delete their own.
        Assert.Null(Desk.Seen(Feed + "/All/Card0/Delete"));
        // Card2 is the oldest of the three, which is the player's own photo. Card0 and Card1 are
        // bea's.
        Desk.Tap(Feed + "/All/Card2/Delete");
        Desk.Tap("MessageBoxRoot/Body/OK");
        Desk.Until("the photo is deleted", static () => Shown == 2);
        Desk.Tap(Feed + "/Close");

        // 0.03 minutes are 1.8 seconds, so the test does not have to wait long. The value must be
        // set before the notifications are loaded.
        LuaManager.GetInstance().DoString("Reminders.minutes = 0.03");
        Scripts.Call("LoadPushNotifications");
        Desk.Until("the reminder", static () => GameWindow.Toast.Length > 0);
        Desk.Shoot("reminder");

        // Leaving during photo mode must restore the main screen.
        Desk.Tap("KRMenuBar/Bottom/FirstChild/Grid/btn_Photos");
        Desk.Tap(Feed + "/All/Take");
        Desk.Until("photo mode", static () => GameManager.Photographer.inPose);
        Desk.Wait(0.5);
        GameManager.gameManager.ReChooseRole();
        Desk.Until("the character selection", static () => RoleChooseController.Instance() is { IsLoadModelFinish: true });
        Assert.False(GameManager.Photographer.inPose);
        Desk.Tap("RoleChoosenew/Panel/Bottom/Enter");
        Desk.Until("the main screen", static () => IsIn(Village) && Desk.Seen("SkillBarRoot") != null && Desk.Seen("MiniMap") != null);
        Desk.Wait(2);
        Desk.Shoot("back");
        ReadNews();
        Desk.Tap("PlayerFrameRoot/Corner/FirstChild/Head");
        Desk.Wait(0.8);
        Desk.Tap("KRMenuBar/Bottom/FirstChild/Grid/btn_Photos");
        Desk.Until("the photos are still shown", static () => Shown == 2);
        // The shift binds tighter than the &, so this tests the single bit of the UIBase layer. It
        // is set only if the UI camera draws that layer again after photo mode.
        Assert.NotEqual(0, UIManager.Instance!.UICamera!.Camera.CullingMask & 1 << Layers.Number("UIBase"));
        // The only expected error is the log entry with the name of the file returned by the photo picker.
        Assert.DoesNotContain(Desk.TakeErrors(), static error => !error.Contains("ileName:"));
    }

    /// <summary>
    /// Counts the cards 0 to 5 whose picture already has a texture, so waiting for a number also
    /// waits for the images to load. The result cannot exceed 6.
    /// </summary>
    static int Shown =>
        Enumerable.Range(0, 6).Count(static i => Desk.Seen($"{Feed}/All/Card{i}/Picture").Lives(out var picture) && picture.Get<WidgetKit.TextureWidget>()!.Texture != null);

    /// <summary>
    /// Takes a photo and taps the button named by the argument in the result view. Photo mode must
    /// be open.
    /// </summary>
    void Take(string then)
    {
        Desk.Tap(Camera + "/Controls/Right/Take");
        Desk.Until("the photo", static () => Desk.Seen(Camera + "/Result") != null);
        Desk.Wait(0.5);
        Desk.Shoot("taken");
        Desk.Tap($"{Camera}/Result/{then}");
    }

    /// <summary>Waits for the other player on this thread, because the game can only run on this thread.</summary>
    void LetBeaShowHers() => Task.Run(ShowByBea).GetAwaiter().GetResult();

    /// <summary>Logs in as another player, who shares the same photos.</summary>
    async Task ShowByBea()
    {
        // LoginAll writes the token into this buffer as text. Unused bytes stay zero and are
        // trimmed off before the token goes into the header.
        var token = new byte[256];
        var library = new ConnectionLibrary(new TcpTransport());
        Assert.Equal(LoginResult.Success, library.LoginAll("bea", "secret", null, null, null, null, new byte[64], new byte[64], new byte[64], token, Address, 3100, 1, "", 8));
        using var http = new HttpClient { BaseAddress = new Uri($"http://{Address}:3180") };
        http.DefaultRequestHeaders.Authorization = new AuthenticationHeaderValue("Bearer", Encoding.UTF8.GetString(token).Trim('\0'));
        foreach (var photo in Directory.GetFiles(Folders.Persistent, "image*.png"))
        {
            // The response to the upload is the name of the stored photo. The feed entry refers to
            // it, so the upload has to finish first.
            var name = await (await http.PostAsync("/photos/", new ByteArrayContent(File.ReadAllBytes(photo)))).Content.ReadAsStringAsync();
            await http.PostAsync("/feed", new StringContent($$"""{"action": "show", "photo": "{{name}}", "text": "[b]I was here too[/b]"}"""));
        }
        library.ReleaseNetWork();
    }
}
