/*
 * Checks how sounds and music are chosen, loaded, limited, cached and faded. Fill installs the
 * rows and the clips, then a test starts sounds through the manager and lets time pass with Wait.
 * Loading takes some frames, so results are read only after a wait, from the playing sources or
 * from the clip pool. Music has a source of its own, which State describes by name and volume.
 * PlaySoundEffect returns an ID for stopping the sound, or 0 if nothing is played.
 */
using Engine;

public sealed class SoundManagerTests : IDisposable
{
    const float Second = 1f;

    readonly GameFixture game = new();

    public void Dispose() => game.Dispose();

    static SoundManager Manager => GameManager.gameManager.SoundManager;

    void Fill(params string[] rows)
    {
        // There are clips for 70 IDs, whether or not a row uses them. They last ten seconds,
        // longer than the waits of a test, so an effect missing from the list was stopped and did
        // not simply end.
        SoundBox.Fill(game, 10f, Enumerable.Range(1, 70), rows);
        game.Step();
    }

    /// <summary>
    /// Steps of 0.05 seconds make 0.3 seconds six frames. Rounding prevents an inexact product from
    /// losing one.
    /// </summary>
    void Wait(float seconds) => game.Step((int)MathF.Round(seconds * 20f), 0.05f);

    /// <summary>Plays a sound and waits until it has loaded.</summary>
    uint Play(int id)
    {
        var play = Manager.PlaySoundEffect(id);
        Wait(0.3f);
        return play;
    }

    // The weights and probabilities of two variants, and how often silence, the first variant and the second variant are chosen, in percent.
    [Theory]
    [InlineData("[7]", "[100]", "[100]", 0, 100, 0)]
    [InlineData("[7]", "[100]", "[0]", 100, 0, 0)]
    [InlineData("[7, 8]", "[100]", "[100, 100]", 100, 0, 0)]
    [InlineData("[7, 8]", "[30, 30]", "[100, 100]", 39, 30, 30)]
    [InlineData("[7, 8]", "[50, 50]", "[100, 50]", 25, 50, 25)]
    [InlineData("[7, 8]", "[50, 50]", "[100]", 50, 50, 0)]
    [InlineData("[]", "[]", "[]", 100, 0, 0)]
    public void A_variant_is_chosen_by_its_weight_and_played_with_its_probability(string group, string weights, string chances, int none, int first, int second)
    {
        // Weights are percentages of all draws, so 30 and 30 leave about 40 for silence. A variant
        // with weight 50 and probability 50 sounds in 25% of the draws and adds the other 25% to
        // the silence. Too few weights silence the whole group, but a missing probability silences
        // only its own variant.
        Fill($$"""{ "Id": 1, "SoundGroup": {{group}}, "ShowProbability": {{weights}}, "PlayProbability": {{chances}} }""");
        var chosen = Enumerable.Range(0, 10000).Select(static _ => SoundTool.GetChildSoundId(1)).ToLookup(static id => id);
        // Of 10000 draws, a hundred make one percent. Two points of tolerance are at least four
        // standard deviations, so chance hardly ever fails the test.
        Assert.Equal([none, first, second], new[] { 0, 7, 8 }.Select(id => chosen[id].Count() / 100).ToArray(), static (a, b) => Math.Abs(a - b) <= 2);
    }

    [Theory]
    [InlineData("[]", "[]", 1f, 1f)]
    [InlineData("[120]", "[]", 1.2f, 1.2f)]
    [InlineData("[90, 110]", "[100]", 0.9f, 1.09f)]
    [InlineData("[90, 110]", "[0, 100]", 1f, 1f)]
    public void The_pitch_is_within_the_chosen_interval(string pitch, string weights, float least, float most)
    {
        // Pitches are percentages, and two of them bound one interval. Its upper end is excluded,
        // so 90 to 110 gives at most 1.09. The weights [0, 100] choose a second interval, which
        // does not exist, so the pitch stays 1.
        Fill(SoundBox.Row(1, $"\"Pitch\": {pitch}, \"PitchProbability\": {weights}"));
        // With 2000 draws from 20 possible values, both ends practically always occur, so they can
        // be compared exactly.
        var drawn = Enumerable.Range(0, 2000).Select(static _ => SoundTool.GetRandPitch(1)).ToArray();
        Assert.Equal((least, most), (drawn.Min(), drawn.Max()));
    }

    [Fact]
    public void A_sound_plays_once_per_frame_and_within_its_own_limit()
    {
        // The limit is the only 9 in this row, so the replacement lowers it to two.
        Fill(SoundBox.Row(1).Replace("9", "2"));
        var first = Manager.PlaySoundEffect(1);
        // The second call in the same frame and the unknown ID -1 both return 0.
        Assert.Equal((1u, 0u, 0u), (first, Manager.PlaySoundEffect(1), Manager.PlaySoundEffectAtPos(-1, default)));
        Wait(0.3f);
        Play(1);
        // Two are already playing, so this third one is refused.
        Play(1);
        Assert.Equal("1 1", SoundBox.Heard);

        var channel = Sounds.Playing[0];
        Manager.StopSoundEffectByGlobalID(first);
        Play(1);
        Assert.Equal("1 1", SoundBox.Heard);
        // Stopping the first sound frees a place under the limit. The new sound takes over the
        // same source and is now the youngest.
        Assert.Same(channel, Sounds.Playing[1]);
    }

    [Fact]
    public void When_all_channels_are_in_use_the_least_important_sound_stops()
    {
        // A higher number means less important, so sounds 20 and 30 are the first candidates to
        // give way.
        Fill([.. Enumerable.Range(1, 63).Select(static id => SoundBox.Row(id, $"\"Priority\": {(id is 20 or 30 ? 200 : 100)}"))]);
        // The IDs differ, so all 62 may start in the same frame.
        for (var id = 1; id <= 62; id++) Manager.PlaySoundEffect(id);
        Wait(1f);
        Assert.Equal(62, Sounds.Playing.Count);
        Play(63);
        // Of the two least important sounds, the one that started earlier, 20, makes room for 63.
        Assert.Equal((62, false, true, true), (Sounds.Playing.Count, Manager.IsSoundPlaying(20), Manager.IsSoundPlaying(30), Manager.IsSoundPlaying(63)));
    }

    [Fact]
    public void A_sound_stopped_while_loading_is_neither_played_nor_cached()
    {
        Fill(SoundBox.Row(1), SoundBox.Row(2));
        // The music shows that loading works in general, so the absence of sound 1 is due to the
        // stop.
        Manager.PlayBGMusic(2, 0f, 0f);
        Manager.StopSoundEffectByGlobalID(Manager.PlaySoundEffect(1));
        // The ID 0 stands for no sound, so it must not stop the music.
        Manager.StopSoundEffectByGlobalID(0);
        Wait(0.5f);
        Assert.Equal("2", SoundBox.Heard);
        Assert.Equal([2], Manager.m_SoundClipPools.m_SoundClipMap.Keys);
        Assert.Null(Bundle.Find("Sounds/Test/1"));
    }

    [Fact]
    public void Old_sounds_are_removed_from_the_cache_but_the_music_is_not()
    {
        Fill([.. Enumerable.Range(1, 6).Select(static id => SoundBox.Row(id))]);
        // This number limits the cached clips, not the sounds playing at once. Besides the music,
        // only the two used last remain, 4 and 5.
        SoundManager.m_SFXChannelsCount = 2;
        Manager.PlayBGMusic(1, 0f, 0f);
        Wait(0.3f);
        foreach (var id in (int[])[2, 3, 2, 4, 5]) Play(id);
        Assert.Equal([1, 4, 5], Manager.m_SoundClipPools.m_SoundClipMap.Keys.Order());
        // Unloading the bundle does not stop a sound that is already playing. To play the sound again, the bundle is loaded again.
        Play(2);
        // Seven are the music, the five sounds of the loop and this one.
        Assert.Equal(7, Sounds.Playing.Count);
        // The same applies if something else has unloaded the bundle.
        BundleManager.ReleaseCachedBundle("Sounds/Test/2");
        Play(2);
        Assert.Equal(8, Sounds.Playing.Count);
    }

    [Theory]
    [InlineData(0f, 1f, 1f)]
    [InlineData(2f, 0.5f, 0.668f)]
    [InlineData(4f, 0f, 0.334f)]
    [InlineData(6f, 0f, 0f)]
    public void A_sound_fades_with_the_horizontal_distance(float away, float volume, float further)
    {
        // The height of 50 must not count. The first method is at half volume after 2 units and
        // silent from 4; the second reaches further and is silent at 6.
        Fill(SoundBox.Row(1), SoundBox.Row(2));
        Manager.PlaySoundEffectAtPos(1, new Vector3(away, 50f, 0f), Vector3.Zero);
        Manager.PlaySoundEffectAtPos2(2, new Vector3(away, 50f, 0f), Vector3.Zero);
        Wait(0.3f);
        // Summing gives 0 if a sound out of reach has no playing source at all.
        Assert.Equal([volume, further], ((string[])["1", "2"]).Select(static name => Sounds.Playing.Where(s => s.Clip!.Name == name).Sum(static s => s.Volume)),
            static (a, b) => MathF.Abs(a - b) < 0.001f);
    }

    static AudioSource Music => Manager.Transform.Find("AudioSourceObjBGM")!.Object.Get<AudioSource>()!;

    /// <summary>Gets the name of the current music and its volume in tenths.</summary>
    static string State => Music.Playing ? $"{Music.Clip!.Name} {MathF.Round(Music.Volume * 10f)}" : "silence";

    [Fact]
    public void Music_fades_into_the_next_piece_from_its_current_volume()
    {
        Fill(SoundBox.Row(1), SoundBox.Row(2).Replace("\"Volume\": 1", "\"Volume\": 0.6"), SoundBox.Row(3));
        // The second argument is the time for fading out the old piece, the third the time for
        // fading in the new one. With nothing to fade out, one of two seconds gives half the
        // volume.
        Manager.PlayBGMusic(1, 2f, 2f);
        // The fade begins with playback, so the loading time must not count towards the wait.
        Assert.True(game.StepUntil(static () => Music.Playing));
        Wait(Second);
        Assert.Equal("1 5", State);
        Wait(1.2f);
        Assert.Equal("1 10", State);

        Manager.PlayBGMusic(2, 2f, 1f);
        Wait(1.2f);
        var during = Music.Volume;
        // After 1.2 of the 2 seconds of fading out, about 0.4 of the volume is left.
        Assert.InRange(during, 0.3f, 0.6f);
        // A third piece is requested during the fade. The fade restarts, but the volume must not rise.
        Manager.PlayBGMusic(3, 2f, 0f);
        Manager.PlayBGMusic(2, 2f, 1f);
        Manager.PlayBGMusic(3, 2f, 0f);
        Wait(0.4f);
        // The clip changes only when the old piece has faded out. Until then the requests merely
        // replace each other, and the last one counts.
        Assert.Equal("1", Music.Clip!.Name);
        Assert.True(Music.Volume <= during);
        Wait(2.2f);
        Assert.Equal("3 10", State);
        // Neither the finished piece nor piece 2, which was requested but never played, may stay
        // in the pool.
        Assert.Equal([3], Manager.m_SoundClipPools.m_SoundClipMap.Keys);
        // A piece that was requested earlier but takes longer to load must not start.
        Manager.PlayBGMusic(1, 0f, 0f);
        Manager.m_bgmVolume = 0.5f;
        Manager.PlayBGMusic(3, 0f, 0.2f);
        Wait(0.6f);
        Assert.Equal("3 5", State);
        // The greatest possible time keeps a clip from ever being the oldest in the cache. Only
        // the current piece may have it, or abandoned music would never be removed.
        Assert.Equal([3], Manager.m_SoundClipPools.m_SoundClipMap.Where(static clip => clip.Value.m_LastActiveTime == float.MaxValue).Select(static clip => clip.Key));
    }

    [Fact]
    public void Music_chosen_while_muted_starts_later_and_stopped_music_does_not()
    {
        Fill(SoundBox.Row(1), SoundBox.Row(2));
        Manager.PlayBGMusic(1, 0f, 0f);
        Wait(0.3f);
        Manager.EnableBGM = false;
        // The request is remembered although nothing can be heard.
        Manager.PlayBGMusic(2, 1f, 1f);
        Wait(0.3f);
        Assert.Equal("silence", State);
        Manager.EnableBGM = true;
        Wait(0.3f);
        // Full volume after 0.3 seconds shows that the remembered piece starts without its fade of
        // one second.
        Assert.Equal("2 10", State);

        Manager.PlayBGMusic(1, 1f, 1f);
        Wait(0.5f);
        // Piece 2 is still fading out while piece 1 waits. The stop has to cancel the waiting
        // piece too, which the three seconds of silence confirm.
        Manager.StopBGM(1f);
        Wait(0.4f);
        Assert.StartsWith("2", State);
        Wait(3f);
        Assert.Equal("silence", State);
        // New music cancels the stop.
        Manager.PlayBGMusic(1, 0f, 0f);
        Wait(0.3f);
        Manager.StopBGM(1f);
        Manager.PlayBGMusic(2, 0.2f, 0f);
        // Two seconds are longer than the fade of the stop, so a stop that was still pending would
        // have silenced the new piece.
        Wait(2f);
        Assert.Equal("2 10", State);
    }

    [Fact]
    public void The_players_sound_settings_apply_from_the_start()
    {
        Fill(SoundBox.Row(1), SoundBox.Row(2));
        (PlayerPreferenceData.CloseBGMSound, PlayerPreferenceData.CloseEffectSound) = (true, true);
        // The settings are stored before OnStart, which has to apply them without any change being
        // reported.
        Manager.OnStart();
        Manager.PlayBGMusic(1, 0f, 0f);
        Assert.Equal(0u, Manager.PlaySoundEffect(2));
        Wait(0.3f);
        Assert.Equal("", SoundBox.Heard);
        (PlayerPreferenceData.CloseBGMSound, PlayerPreferenceData.CloseEffectSound) = (false, false);
        ConfigGameSetting.OnPlayerPreferenceDataChange(PlayerPreferenceData.keyCloseBGMSound);
        ConfigGameSetting.OnPlayerPreferenceDataChange(PlayerPreferenceData.keyCloseEffectSound);
        // The music requested while muted starts by itself, but the refused effect is not
        // remembered and has to be played again.
        Play(2);
        Assert.Equal("1 2", SoundBox.Heard);
    }

    [Fact]
    public void Scripts_can_play_and_stop_sounds()
    {
        Fill(SoundBox.Row(1), SoundBox.Row(2));
        // The script collects the names of members it cannot reach, first on the instance and then
        // on the class, so an empty result means that none is missing and a failure lists them.
        // The variables first and second are global, so that a later script can stop the sound.
        Assert.Equal("", LuaManager.GetInstance().DoString<string>("""
            local manager, missing = GameManager.gameManager.SoundManager, {}
            for name in ([[GenerateGlobalID PlayBGMusic StopBGM StopSoundEffectByGlobalID SetSfxSoundVolumeByGlobalID SetBGMVolume StopAllSoundEffect IsSoundPlaying
                PlaySoundEffectAtPos PlaySoundEffect m_SoundClipPools m_sfxVolume m_bgmVolume EnableSFX EnableBGM]]):gmatch("%S+") do
              if manager[name] == nil then missing[#missing + 1] = name end
            end
            for name in ([[m_SFXChannelsCount m_EnableBGM m_EnableSFX m_uGlobalIDGenerator]]):gmatch("%S+") do
              if SoundManager[name] == nil then missing[#missing + 1] = name end
            end
            first, second = UtilsForLua.PlaySoundEffect(1), manager:PlaySoundEffectAtPos(2, Vector3(1, 0, 0), 0.5)
            return table.concat(missing, " ")
            """));
        Wait(0.3f);
        Assert.Equal(("1 2", 0.5f), (SoundBox.Heard, Sounds.Playing[1].Volume));
        LuaManager.GetInstance().DoString("UtilsForLua.StopSoundEffect(first)");
        Assert.Equal("2", SoundBox.Heard);
        LuaManager.GetInstance().DoString("UtilsForLua.SetSoundEffectActive(false)");
        // Switching effects off from a script also applies to calls from C#.
        Assert.Equal(0u, Manager.PlaySoundEffect(1));
    }
}
