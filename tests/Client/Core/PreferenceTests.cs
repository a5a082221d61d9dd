/*
 * Checks the stored options, the keys they are stored under, the saved password and the role data
 * used at login. Options go through PlayerPreferenceData, which adds limits, caches and composed
 * keys on top of Preferences. The tests write to Preferences directly to imitate values from
 * elsewhere and then read them back through the properties.
 */
using Engine;

public sealed class PreferenceTests : IDisposable
{
    readonly GameFixture world = new();

    public void Dispose() => world.Dispose();

    [Fact]
    public void Options_respect_their_limits_and_caches()
    {
        // The setter keeps the value between 1 and 50, so 0 is stored as 1 and 80 becomes 50.
        PlayerPreferenceData.MaxPlayerNum = 0;
        Assert.Equal(1, Preferences.GetInt("MaxPlayerNum"));
        PlayerPreferenceData.MaxPlayerNum = 80;
        Assert.Equal(50, PlayerPreferenceData.MaxPlayerNum);
        // A direct write bypasses the cached value, so the property still returns 50 until it is
        // refreshed. The refresh takes the stored 80 as it is, because the limit belongs to the
        // setter.
        Preferences.Set("MaxPlayerNum", 80);
        Assert.Equal(50, PlayerPreferenceData.MaxPlayerNum);
        PlayerPreferenceData.RefreshMaxPlayerNum();
        Assert.Equal(80, PlayerPreferenceData.MaxPlayerNum);

        // This value only overrides what the property returns. Once it is dropped the option is
        // false again, and nothing was ever stored.
        PlayerPreferenceData.SetCloseBGMCacheValue(true);
        Assert.True(PlayerPreferenceData.CloseBGMSound);
        PlayerPreferenceData.ValidCloseBGMCacheValue();
        Assert.False(PlayerPreferenceData.CloseBGMSound);
        Assert.False(Preferences.Has("CloseBGMSound"));

        // Switches are stored as numbers: 2 reads as true for this one and -1 as false for the
        // next.
        Preferences.Set("HideSelfEffect", 2);
        Preferences.Set("ClickFindPath", -1);
        PlayerPreferenceData.SkipNewBieCopyScene = false;
        Assert.Equal((true, false, true), (PlayerPreferenceData.HideSelfEffect, PlayerPreferenceData.ClickFindPath, PlayerPreferenceData.SkipNewBieCopyScene));
    }

    [Fact]
    public void Keys_depend_on_account_role_server_and_character()
    {
        Assert.Equal("keyHasGuideFlag_0", PlayerPreferenceData.keyHasGuideFlag);
        PlayerPreferenceData.LastAccount = "ada";
        // The largest ulong does not fit into a signed number, so this shows that the id survives
        // storage and appears in full in the key.
        PlayerPreferenceData.LastRoleGUID = ulong.MaxValue;
        Assert.Equal("keyHasGuideFlagada_18446744073709551615", PlayerPreferenceData.keyHasGuideFlag);
        // Text that is not an unsigned number yields 0 instead of an exception.
        foreach (var text in (string[])["abc", "-1", ""])
        {
            Preferences.Set("LastRoleID", text);
            Assert.Equal(0ul, PlayerPreferenceData.LastRoleGUID);
        }
        // The key ends in the number of the chosen server, which is -1 as long as none has been
        // chosen.
        Assert.Equal("ShowHouGongGaoOnceInDay-1", PlayerPreferenceData.keyShowHouGongGaoOnceInDay);

        PlayerPreferenceData.Rename = false;
        Assert.Equal((false, 1), (PlayerPreferenceData.Rename, PlayerPreferenceData.OffLineTime));
        // The option is stored per character. The false set before belongs to another key, so this
        // character starts with true.
        ClientNetMng.GetInstance().CreateMainClientCI().nCharID = 123456;
        Assert.True(PlayerPreferenceData.Rename);
        // Here 2 means false, unlike for HideSelfEffect, so the two options cannot share one way
        // of reading numbers.
        Preferences.Set("123456_KeyRename", 2);
        Assert.False(PlayerPreferenceData.Rename);
    }

    [Fact]
    public void The_password_is_never_stored_in_plain_text()
    {
        PlayerPreferenceData.LastPsw = "秘密";
        var stored = Preferences.GetText("UserPsw");
        Assert.DoesNotContain("秘密", stored);
        Assert.Equal("秘密", PlayerPreferenceData.LastPsw);

        // Changing the last six characters makes the stored text impossible to decrypt, and the
        // property then returns no password instead of throwing.
        Preferences.Set("UserPsw", stored[..^6] + "AAAAAA");
        Assert.Equal("", PlayerPreferenceData.LastPsw);
        Preferences.Set("UserPsw", "plain");
        // A password stored as plain text is still accepted. Reading it also stores it again in
        // encrypted form, so this read has to come before the next check.
        Assert.Equal("plain", PlayerPreferenceData.LastPsw);
        Assert.DoesNotContain("plain", Preferences.GetText("UserPsw"));
        Assert.Equal("plain", PlayerPreferenceData.LastPsw);
        PlayerPreferenceData.LastPsw = "";
        Assert.Equal("", Preferences.GetText("UserPsw"));
    }

    [Fact]
    public void A_password_that_cannot_be_encrypted_is_not_stored()
    {
        // A folder with this name prevents the file from being written. The password is then given
        // up with an error message and is not stored unencrypted.
        Directory.CreateDirectory(Folders.Persistent + "/secrets.json.new");
        PlayerPreferenceData.LastPsw = "secret";
        Assert.Equal("", Preferences.GetText("UserPsw"));
        Assert.StartsWith("Cannot save the password", Assert.Single(world.TakeErrors()));
    }

    [Fact]
    public void Defaults_are_applied_in_order()
    {
        // Starts from the opposite of the default, so that the reset can be seen.
        PlayerPreferenceData.CloseBGMSound = true;
        ConfigGameSetting.SetDefaultSetting();
        Assert.False(PlayerPreferenceData.CloseBGMSound);
        Assert.Equal(0, PlayerPreferenceData.GameQualityLevel);
        // The default number of players shown depends on the quality level.
        Assert.Equal(EngineEffectsInterface.GetSingleEffectQualityConf(SingleEffectQualityConf.ShowActorCountEnable), PlayerPreferenceData.MaxPlayerNum);
        // An unknown name must be ignored without an exception.
        ConfigGameSetting.OnPlayerPreferenceDataChange("unknown");
    }

    [Fact]
    public void The_role_chosen_at_login_is_filled_in()
    {
        var data = new PlayerData();
        Assert.Equal(("-1", -1, -1, "", 1), (data.GetCurrentServerID(), data.CreateRoleSlot, data.CreateRoleHeadIcon, data.RoleName, data.currentRoleData.level));
        data.SetCreateRoleInfo(3, "Fay", 4, 2);
        // The -1 arguments leave the earlier values in place, so head icon 4 and slot 2 remain
        // while the name changes.
        data.SetCreateRoleInfo(2, "May", -1, -1);
        Assert.Equal((4, 2), (data.CreateRoleHeadIcon, data.CreateRoleSlot));
        var listed = new LoginData.PlayerRoleData(9, 0, "", 5, 0, [], 0, 0, 0, 0);
        data.currentRoleData = listed;
        // The name entered at creation still applies after a role from the login list has been
        // assigned.
        Assert.Equal(("May", 1), (data.RoleName, data.Profession));
        Assert.Equal(2, listed.ModelVisualID);

        data.SetCurrentServerID("5");
        var cache = data.EnterSceneCache;
        // Clearing the data keeps the chosen server but creates a new scene cache, so a reference
        // to the old cache must not be kept.
        data.CleanUp();
        Assert.Equal(("5", ""), (data.GetCurrentServerID(), data.RoleName));
        Assert.NotSame(cache, data.EnterSceneCache);
    }
}
