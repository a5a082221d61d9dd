/*
 * Lets the first film run to its end and skips the second with a tap, checking the sound and the
 * login window around both. In between, the player enters the village at fast forward, which is
 * switched off before ReLogin so that the second film runs at normal speed.
 */
using Engine;
using Server;

namespace Tour;

/// <summary>The intro video before login, for new and returning players.</summary>
public sealed class IntroStation() : Station(new ServerSettings(), static accounts => accounts.AddHero(Account, Password, Village, 100f, 60f, 1, 2))
{
    const double Every = 2;

    static bool LoginStands => Desk.Seen("ServerChooseController/ServerTop") != null;

    [FilmFact]
    public void A_video_plays_before_each_login()
    {
        GameWindow.FilmProgram = "ffmpeg";
        Preferences.Set("MusicLoudness", 40);
        Desk.Until("the intro video", static () => Film.Covers && Sounds.Playing.Count > 0);
        // The loudness of 40 must arrive as a volume of 0.4, and Single fails if a second sound is
        // playing.
        Assert.Equal(0.4f, Assert.Single(Sounds.Playing).Volume);
        // The picture is taken after each wait, at about 2, 4 and 6 seconds, so one more follows
        // if the film ends during a wait.
        for (var begun = Desk.Time; Film.Covers; Desk.Shoot($"film-{Desk.Time - begun:00}")) Desk.Wait(Every);
        Desk.Until("the login", static () => LoginStands);
        Desk.Wait(1);
        Desk.Shoot("login");

        Desk.IsFastForward = true;
        LogIn(Password);
        Desk.Until("the character", static () => RoleChooseController.Instance() is { IsLoadModelFinish: true });
        Desk.Tap("RoleChoosenew/Panel/Bottom/Enter");
        Desk.Until("the world", static () => IsIn(Village));
        Desk.IsFastForward = false;
        GameManager.gameManager.ReLogin();
        Desk.Until("the second intro video", static () => Film.Covers && Sounds.Playing.Count > 0);
        Desk.Wait(Every);
        Assert.Equal("film", Assert.Single(Sounds.Playing).Object.Name);
        Desk.TapAt(new Vector2(640f, 60f));
        Desk.Until("the login again", static () => LoginStands && !Film.Covers, timeout: 10);
        Desk.Wait(1);
        Desk.Shoot("skipped");
        Assert.Contains(Sounds.Playing, static source => source.Object.Name == "AudioSourceObjBGM");
    }
}
