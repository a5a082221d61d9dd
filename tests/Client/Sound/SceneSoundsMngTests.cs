/*
 * Checks the ambient sounds of a scene: loops that depend on the player's distance and random
 * calls with pauses between them. The constructor installs silent clips of two seconds, writes the
 * scene as a bundle, creates it from there and gives the manager the player's transform.
 * HeardWithin then advances the game in tenths of a second and collects the names of the playing
 * sources. The tests move the player, change a setting or destroy the scene and compare those
 * names.
 */
using Engine;

public sealed class SceneSoundsMngTests : IDisposable
{
    /// <summary>
    /// Shore is at x = 0 and stream at x = 40, and each reaches 10 units, so they are never heard
    /// together. Bird and owl reach 100, so distance does not silence them here. The weights 100
    /// and 0 make every random choice the bird.
    /// </summary>
    const string Scene = """
        { "name": "voices", "components": [ { "type": "SceneSoundsMng", "AutoClipName": ["shore", "stream", "bird", "owl"],
            "m_RandomAudioList": ["@bird", "@owl"], "RandomGroup": [100, 0], "intervalTime": [3] } ],
          "children": [
            { "name": "shore", "components": [ { "type": "AudioSource", "playOnWake": false, "loop": true, "maxDistance": 10 } ] },
            { "name": "stream", "position": [40, 0, 0], "components": [ { "type": "AudioSource", "playOnWake": false, "loop": true, "maxDistance": 10 } ] },
            { "name": "bird", "components": [ { "type": "AudioSource", "playOnWake": false, "maxDistance": 100 } ] },
            { "name": "owl", "components": [ { "type": "AudioSource", "playOnWake": false, "maxDistance": 100 } ] } ] }
        """;

    readonly GameFixture game = new();
    readonly SceneObject player = new("player");
    readonly SceneObject voices;

    public SceneSoundsMngTests()
    {
        foreach (var name in (string[])["shore", "stream", "bird", "owl"]) SoundBox.Install(BundleManager.PathSceneSoundBg + name, 2f);
        InstalledBundle.Write("/", "place", InstalledBundle.Template("place", Scene));
        voices = SceneObject.Copy(Bundle.Open($"{BundleManager.LocalPathRoot}/place{BundleManager.m_bundleExt}")!.Read<Template>("place"))!;
        // At x = 5 the player is within reach of the shore and 35 units from the stream.
        player.Transform.Position = new Vector3(5f, 0f, 0f);
        SceneSoundsMng.Instance!.SetTrans(player.Transform);
    }

    public void Dispose() => game.Dispose();

    string HeardWithin(float seconds)
    {
        var heard = new HashSet<string>();
        for (var i = 0; i < seconds * 10f; i++)
        {
            game.Step(1, 0.1f);
            heard.UnionWith(Sounds.Playing.Select(static source => source.Name));
        }
        // Sorting makes the result independent of the order in which the sounds started.
        return string.Join(' ', heard.Order());
    }

    [Fact]
    public void Continuous_sounds_follow_the_player_and_random_ones_repeat()
    {
        Assert.Equal("bird shore", HeardWithin(4f));
        // The sound takes two seconds and the pause three. The next random choice can take up to one more second.
        var sung = 0;
        for (var i = 0; i < 600; i++)
        {
            game.Step(1, 0.1f);
            if (Sounds.Playing.Any(static source => source.Name == "bird")) sung++;
        }
        // One round takes five to six seconds, so 60 seconds hold 10 to 12 rounds. With 20 steps
        // of song in each, that makes 200 to 240; the limits allow one more round either way.
        Assert.InRange(sung, 180, 260);

        player.Transform.Position = new Vector3(35f, 0f, 0f);
        // The manager gets 1.2 seconds to react to the new position. The bird is left out below
        // because it may or may not be singing at that moment.
        game.Step(12, 0.1f);
        Assert.Equal("stream", string.Join(' ', Sounds.Playing.Select(static source => source.Name).Where(static name => name != "bird")));
    }

    [Fact]
    public void The_sound_setting_mutes_ambient_sounds_immediately_and_restores_them()
    {
        HeardWithin(3f);
        PlayerPreferenceData.CloseEffectSound = true;
        ConfigGameSetting.OnPlayerPreferenceDataChange(PlayerPreferenceData.keyCloseEffectSound);
        Assert.Empty(Sounds.Playing);
        // Eight seconds are longer than a whole round of song and pause, so a random sound that
        // still started would be noticed.
        Assert.Equal("", HeardWithin(8f));
        PlayerPreferenceData.CloseEffectSound = false;
        ConfigGameSetting.OnPlayerPreferenceDataChange(PlayerPreferenceData.keyCloseEffectSound);
        // The loop is back without a single step of the game, and no random sound starts with it.
        Assert.Equal("shore", Sounds.Playing.Single().Name);

        // Destroying the scene also has to release the manager instance and the bundles of its
        // clips.
        EngineObject.DestroyNow(voices);
        Assert.Null(SceneSoundsMng.Instance);
        Assert.Null(Bundle.Find("Sounds/SceneBG/shore"));
    }

    [Theory]
    [InlineData(0, false)]
    [InlineData(1, true)]
    public void Tagged_sounds_of_a_scene_follow_the_system_setting(int setting, bool isActive)
    {
        var source = new SceneObject("bell") { Tag = "SceneSoundEffect" };
        PlayerPreferenceData.SystemSoundEffect = setting;
        // The tagged object exists before Init, which applies the setting to it.
        GameManager.gameManager.ActiveScene.Init();
        Assert.Equal(isActive, source.Active);
    }
}
