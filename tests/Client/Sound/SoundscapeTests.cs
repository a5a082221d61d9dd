/*
 * Takes one client from its start through login, character creation and the village to a teleport,
 * and checks by clip name which sounds play on the way. Each step builds on the state left by the
 * one before, so their order matters. AssertPlays does the checking: it advances the game through
 * SoundRecorder.Listen, compares the names collected meanwhile and limits the peak level. As
 * TakeNames empties the collected set, a check sees just the sounds noticed since the previous
 * one.
 */
using Engine;

/// <summary>Tests for the music and sounds from the login to the first scenes.</summary>
public sealed class SoundscapeTests : IDisposable
{
    readonly LaunchWorld world = new();
    SoundRecorder recorder = null!;

    public void Dispose()
    {
        // The recorder is still null if the test fails before the client has started.
        recorder?.Dispose();
        world.Dispose();
    }

    /// <summary>Asserts that all these sounds are played within the given time, without clipping.</summary>
    float[] AssertPlays(float seconds, params string[] sounds)
    {
        var heard = recorder.Listen(seconds);
        // Except leaves the expected names that were not heard, so additional sounds are accepted;
        // without names, only the peak is checked.
        Assert.Empty(sounds.Except(recorder.TakeNames()));
        Assert.InRange(SoundRecorder.Peak(heard), 0f, 0.95f);
        return heard;
    }

    [Fact]
    public void Every_scene_has_its_music_and_sounds()
    {
        world.Start();
        recorder = new SoundRecorder(world.Run);
        Assert.True(world.Until(static () => ServerTopWindow.Instance() is { isCGPlayOver: true }));
        AssertPlays(3f, "dusk", "shore", "open");
        world.LogIn("Willow");
        AssertPlays(3f, "heroes", "spell");
        world.Tap(GlobalFunction.FindChildByName(RoleCreateController.Instance()!.Transform, "Dice", true)!.Object);
        AssertPlays(1f, "click");
        world.EnterVillage("Willow");
        AssertPlays(5f, "lake", "shore");

        MessageBoxLogic.OpenOKBox("Listen", "", null, MessageBoxLogic.PASSWORD.SERVER);
        AssertPlays(1f, "open");
        MessageBoxLogic.CloseBox();
        AssertPlays(1f, "close");

        // Music and ambient sounds must leave headroom for other sounds, and footsteps must hardly change the overall loudness.
        var still = AssertPlays(20f);
        Assert.InRange(SoundRecorder.Decibels(still), -30f, -20f);
        InputFeed.KeyDown('w');
        Assert.InRange(SoundRecorder.Decibels(AssertPlays(5f, "step", "step_other")) - SoundRecorder.Decibels(still), -4f, 4f);
        InputFeed.KeyUp('w');

        var gate = SceneObject.FindAll<KRTelePortPoint>().First();
        world.TellServer(gate.Transform.Position);
        ObjManager.Instance.PlayerCha.Transform.Position = gate.Transform.Position;
        AssertPlays(0.5f, "spell");
        Assert.True(world.Until(() =>
        {
            // This wait does not go through Listen, so sounds of the scene change would be missing
            // from the next check without this call.
            recorder.Notice();
            return GameManager.gameManager.RunningScene == 102 && ObjManager.Instance.PlayerCha != null;
        }));
        AssertPlays(6f, "pass", "stream", "journey", "spell");

        (PlayerPreferenceData.CloseBGMSound, PlayerPreferenceData.CloseEffectSound) = (true, true);
        ConfigGameSetting.OnPlayerPreferenceDataChange(PlayerPreferenceData.keyCloseBGMSound);
        ConfigGameSetting.OnPlayerPreferenceDataChange(PlayerPreferenceData.keyCloseEffectSound);
        // The first three seconds may still contain sound; silence is required only in the three
        // after them.
        AssertPlays(3f);
        Assert.Equal(0f, SoundRecorder.Peak(AssertPlays(3f)), 0.001f);
        Assert.Empty(world.Run.TakeErrors());
    }
}
