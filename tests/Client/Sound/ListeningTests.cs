/*
 * Takes the game from its start through login, role creation and the village into another scene,
 * and listens to the mixed output at each station. Hear lets the game run through Ear, then checks
 * the names of the clips and the peak level. The test is one sequence in which each station needs
 * the state left by the one before.
 */
using Engine;

/// <summary>Tests for the music and sounds from the login to the first scenes.</summary>
public sealed class ListeningTests : IDisposable
{
    readonly LaunchWorld world = new();
    /// <summary>
    /// The ear needs the running game, so it is created after the start. It is still null in
    /// Dispose if the start fails.
    /// </summary>
    Ear ear = null!;

    public void Dispose()
    {
        ear?.Dispose();
        world.Dispose();
    }

    /// <summary>Asserts that all these sounds are played within the given time, without clipping.</summary>
    float[] Hear(float seconds, params string[] sounds)
    {
        var heard = ear.Listen(seconds);
        // Further sounds are allowed, only missing ones fail. Taking the names also clears them,
        // so each call judges its own period.
        Assert.Empty(sounds.Except(ear.TakeNames()));
        Assert.InRange(Ear.Peak(heard), 0f, 0.95f);
        return heard;
    }

    [Fact]
    public void Every_station_sounds_as_it_should()
    {
        world.Start();
        ear = new Ear(world.Run);
        Assert.True(world.Until(static () => ServerTopWindow.Instance() is { isCGPlayOver: true }));
        Hear(3f, "dusk", "shore", "open");
        world.LogIn("Willow");
        Hear(3f, "heroes", "spell");
        world.Tap(GlobalFunction.FindChildByName(RoleCreateController.Instance()!.Transform, "Dice", true)!.Object);
        Hear(1f, "click");
        world.EnterVillage("Willow");
        Hear(5f, "lake", "shore");

        MessageBoxLogic.OpenOKBox("Listen", "", null, MessageBoxLogic.PASSWORD.SERVER);
        Hear(1f, "open");
        MessageBoxLogic.CloseBox();
        Hear(1f, "close");

        // Music and ambient sounds leave headroom for other sounds, and steps are quieter.
        var still = Hear(20f);
        Assert.InRange(Ear.Decibels(still), -30f, -20f);
        InputFeed.KeyDown('w');
        // Walking is compared with the twenty seconds of standing still, so the limits are
        // differences in decibels.
        Assert.InRange(Ear.Decibels(Hear(5f, "step", "step_other")) - Ear.Decibels(still), -4f, 4f);
        InputFeed.KeyUp('w');

        var gate = SceneObject.FindAll<KRTelePortPoint>().First();
        // The server is told the position of the gate before the player is moved there, so both
        // agree on it.
        world.TellServer(gate.Transform.Position);
        ObjManager.Instance.PlayerCha.Transform.Position = gate.Transform.Position;
        Hear(0.5f, "spell");
        Assert.True(world.Until(() =>
        {
            // Noticing at every check keeps short sounds from the scene change, which the next
            // Hear then finds.
            ear.Notice();
            return GameManager.gameManager.RunningScene == 102 && ObjManager.Instance.PlayerCha != null;
        }));
        Hear(6f, "pass", "stream", "journey", "spell");

        (PlayerPreferenceData.CloseBGMSound, PlayerPreferenceData.CloseEffectSound) = (true, true);
        ConfigGameSetting.OnPlayerPreferenceDataChange(PlayerPreferenceData.keyCloseBGMSound);
        ConfigGameSetting.OnPlayerPreferenceDataChange(PlayerPreferenceData.keyCloseEffectSound);
        // These three seconds let the sounds die away. Only the next three have to be silent.
        Hear(3f);
        Assert.Equal(0f, Ear.Peak(Hear(3f)), 0.001f);
        Assert.Empty(world.Run.TakeErrors());
    }
}
