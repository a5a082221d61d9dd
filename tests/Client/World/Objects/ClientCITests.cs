using ClientTests.Net;
using Connection;
using Engine;
using static GlobalDefine;

/// <summary>Tests for the data of the logged-in player.</summary>
public sealed class ClientCITests : IDisposable
{
    readonly VillageWorld world = new VillageWorld().Open();

    public void Dispose() => world.Dispose();

    static ClientCI Data => ClientCI.GetClientCI()!;

    [Fact]
    public void Values_outside_the_arrays_are_ignored()
    {
        // The positive indexes are the first ones past the end of each array. Writing there must
        // change nothing, and reading gives 0.
        Data.SetAtb(160, 5, 5);
        Data.SetFlag(8192, 1);
        Data.SetFlag(-1, 1);
        Data.SetBigtAtb(10, 1);
        Data.SetWorldFlag(10240, 1);
        Assert.Equal((0, 0, 0, 0L, 0), (Data.GetAtb(160), Data.GetAtb(-1), Data.GetFlag(8192), Data.GetBigtAtb(10), Data.GetWorldFlag(-1)));
        for (var i = 8189; i < 8192; i++) Data.SetFlag(i, (byte)(i - 8188));
        // The flags hold 1, 2 and 3 and are joined with the first one in the lowest byte, which
        // gives 0x030201. A range that runs past the end gives 0 as a whole, even if it begins
        // with valid flags as at 8190. Adding 4 to int.MaxValue would overflow, so this case must
        // not slip through the range check.
        Assert.Equal((0x030201, 0, 0, 0), (Data.GetFlags(8189, 3), Data.GetFlags(8190, 3), Data.GetFlags(0, 5), Data.GetFlags(int.MaxValue, 4)));
        Assert.False(Data.IsMyself(0));
    }

    [Theory]
    [InlineData("ClientCI.GetClientCI():Update(1e12)")]
    [InlineData("ClientCI.GetClientCI():Update(0/0)")]
    [InlineData("ObjManager.Instance.PlayerCha:ShadowMove(2147483647)")]
    public void Scripts_cannot_request_an_endless_number_of_steps(string call)
    {
        VillageWorld.CreateSelf();
        // The numbers are huge or, with 0/0, not a number at all. They must be refused before a
        // loop over steps begins.
        Assert.Contains("ArgumentOutOfRange", Assert.Throws<Scripting.ScriptException>(() => LuaManager.GetInstance().DoString(call)).Text);
    }

    // The sin value before and after a change, and whether the change causes a warning.
    [Theory]
    [InlineData(12, 12, true)]
    [InlineData(12, 11, false)]
    [InlineData(5, 9, false)]
    [InlineData(9, 10, true)]
    public void A_high_sin_value_that_does_not_fall_causes_a_warning(int before, int after, bool warned)
    {
        SetRows("StrDictionary", """[{ "Id": 5322, "StrDictionary": "Mend your ways" }]""");
        LuaManager.GetInstance().DoString("UICenterNoticeLogic = { AddStrNotice = function(self, text) seen = text end }");
        Data.SetAtb((int)CharAtb.ChgAtb_Sin, before, -1);
        // Setting the first value can already cause a warning, for example with 12, so the text is
        // cleared before the change under test.
        LuaManager.GetInstance().DoString("seen = ''");
        // The rows place the limit between 9 and 10: rising to 9 is silent, while reaching 10 or
        // staying at 12 warns.
        Data.SetAtb((int)CharAtb.ChgAtb_Sin, after, -1);
        Assert.Equal(warned ? "Mend your ways" : "", LuaManager.GetInstance().DoString<string>("return seen"));
    }

    [Theory]
    [InlineData(5, false, true, 14)]
    [InlineData(5, true, true, 37)]
    [InlineData(6, false, false, 10)]
    public void Attributes_add_to_the_combat_power(int attribute, bool anyUse, bool counts, long strength)
    {
        // The attribute changes by 3, starting from a sum of 10. Without anyUse only the row
        // marked with IsRoleCount applies: 3 * 1.5 = 4.5, and the sum becomes 14 without the
        // fraction. With anyUse the first row applies alone: 3 * 9 = 27 gives 37. Attribute 6 has
        // no row, so the sum is unchanged and the result is false.
        SetRows("CombatStrength", """[{ "Id": 1, "AtbId": 5, "ConverRatio": 9 }, { "Id": 2, "AtbId": 5, "IsRoleCount": 1, "ConverRatio": 1.5 }]""");
        var sum = 10L;
        Assert.Equal(counts, ClientCI.CalcComBatStrengthByAtbChange(attribute, 3, ref sum, anyUse));
        Assert.Equal(strength, sum);
    }

    void SetRows(string table, string rows)
    {
        world.Game.Tables[table] = rows;
        GCGame.Table.TableManager.Reset();
    }

    [Fact]
    public void In_peace_mode_the_player_remembers_attackers()
    {
        // Without a character for the player, nothing is remembered.
        Data.AddHatred(5);
        Assert.False(Data.IsInHatredList(5));
        var self = VillageWorld.CreateSelf();
        Data.AddHatred(5);
        self.GetPKMode = g_iPKMode_Peace + 1;
        Data.AddHatred(6);
        // Attacker 6 came after the change of mode and is ignored, but the change does not erase
        // attacker 5.
        Assert.Equal((true, false), (Data.IsInHatredList(5), Data.IsInHatredList(6)));
        Data.RemoveHatred(5);
        Assert.False(Data.IsInHatredList(5));
    }

    /// <summary>Flag 1224 contains the activity points. Every 20 points earn a bonus, and the flags after it record which bonuses have been claimed.</summary>
    [Theory]
    [InlineData(45, 1, 1, false)]
    [InlineData(45, 1, 0, true)]
    [InlineData(19, 0, 0, false)]
    public void An_unclaimed_bonus_shows_a_red_dot(byte points, byte first, byte second, bool shown)
    {
        LuaManager.GetInstance().DoString("FunctionRootLogic = { OnChangeActiveBonusRedPoint = function(on) seen = on end }");
        Data.SetFlag(1225, first);
        Data.SetFlag(1226, second);
        // The points are set last, so that the dot is decided with both claims in place. With 45
        // points, two bonuses are earned and an open second one shows the dot. With 19, none is
        // earned, so there is nothing to claim.
        Data.SetFlag(1224, points);
        Assert.Equal(shown, LuaManager.GetInstance().DoString<bool>("return seen"));
    }

    // The points lead from the destination back to the player, as in the results of the path finder.
    [Theory]
    [InlineData(new float[] { 60, 0, 0, 0 }, new float[] { 0, 25, 50, 60 })]
    [InlineData(new float[] { 10, 0, 0, 0 }, new float[] { 0, 10 })]
    [InlineData(new float[] { 40, 0, 30, 0, 20, 0, 10, 0, 0, 0 }, new float[] { 0, 25, 40 })]
    [InlineData(new float[] { 5, 5 }, new float[] { 5 })]
    public void A_long_path_is_sent_in_sections(float[] path, float[] sections)
    {
        // Each pair of numbers is an x and a z. The result starts at the player and has a point
        // after every 25 units, then the destination. These points need not be corners of the
        // path: in the third case, 25 lies between the corners at 20 and 30.
        Data.MakePathSection([.. path.Chunk(2).Select(static p => new Vector3(p[0], 3f, p[1]))]);
        Assert.Equal(sections, Data.SectionPoints.Select(static p => MathF.Round(p.x, 3)));
    }

    [Fact]
    public void Only_one_kind_of_auto_play_runs_at_a_time()
    {
        // Automatic fighting needs a character, so this call has no effect.
        Data.BeginAutoFight(null);
        Assert.False(Data.isDoingAI);
        var self = VillageWorld.CreateSelf();
        Data.BeginAutoFight(null);
        Assert.Equal((true, true), (Data.isAutoFighting, self.IsDoingAI));
        Data.BeginAutoMining();
        Assert.Equal((false, true), (Data.isAutoFighting, Data.isAutoMining));
        Data.BeginAutoFollow();
        Assert.Equal((false, true, true), (Data.isAutoMining, Data.isAutoFollowing, Data.isDoingAI));
        // Fighting cannot start while the player follows someone. Fighting and mining, in
        // contrast, gave way to the kind started after them.
        Data.BeginAutoFight(null);
        Assert.False(Data.isAutoFighting);
        Data.BeginHalfFollow();
        Assert.False(Data.isDoingAI);
        Data.StopAutoFollow();
        Assert.Equal((false, false), (Data.isAutoFollowing, self.IsDoingAI));
    }

    // The requested scene and line, whether the request is accepted, and the scene and line sent to the server (0 if nothing is sent).
    [Theory]
    [InlineData(CG_ChangeScene.TYPE.ChangSceneOrLine, 0, 5, true, 101, 5)]
    [InlineData(CG_ChangeScene.TYPE.ChangSceneOrLine, 102, 0, true, 102, 0)]
    [InlineData(CG_ChangeScene.TYPE.ChangSceneOrLine, 101, 0, true, 0, 0)]
    [InlineData(CG_ChangeScene.TYPE.ExitFB, 101, 0, true, 101, 0)]
    [InlineData(CG_ChangeScene.TYPE.ChangSceneOrLine, 0, 0, false, 0, 0)]
    public void Changing_scene_or_line_sends_a_request_to_the_server(CG_ChangeScene.TYPE type, int scene, int line, bool accepted, int sentScene, int sentLine)
    {
        var sent = new RecordedLibrary();
        ConnectionLibrary.Current = sent;
        // The player is in scene 101, which is filled in if only a line is given. Asking for 101
        // without a line is accepted but sends nothing, except when leaving with ExitFB. A request
        // with neither scene nor line is refused.
        Assert.Equal(accepted, Data.SendChangeScene(type, scene, line, 0, true));
        Assert.Equal(sentScene > 0 ? 1 : 0, sent.Frames.Count);
        if (sentScene == 0) return;
        // The frames are recorded as hexadecimal text. The first eight digits, or four bytes, are
        // the header and do not belong to the message.
        var request = (CG_ChangeScene)new CG_ChangeScene().ParseFrom(Convert.FromHexString(sent.Frames[0][8..]));
        Assert.Equal((sentScene, sentLine), (request.NSceneID, request.NLineUniqID));
    }

    [Fact]
    public void A_screen_flash_cancelled_while_loading_never_appears()
    {
        Pack("FlashTexturePlane");
        Data.ShowScreenFlash(255, 0, 0, 255);
        Data.ShowScreenFlash(0, 255, 0, 255);
        Assert.True(world.Game.StepUntil(static () => Planes() > 0));
        // The second request came while the first was loading. These steps give a surplus flash
        // time to appear before the planes are counted.
        world.Game.Step(10);
        Assert.Equal(1, Planes());
        Data.DestroyScreenFlash();
        world.Game.Step();
        Assert.Equal(0, Planes());

        Data.ShowScreenFlash(255, 0, 0, 255);
        Data.DestroyScreenFlash();
        // The flash was cancelled before its first step, so the test waits long enough for a late
        // load to show itself.
        world.Game.Step(20);
        Assert.Equal(0, Planes());

        static int Planes() => Camera.Main!.Object.GetAllInTree<Transform>().Count(static t => t.Name.StartsWith("flash"));
    }

    /// <summary>
    /// Installs an effect whose object is called "flash", the name that the count of planes looks
    /// for below the camera.
    /// </summary>
    static void Pack(string effect) =>
        InstalledBundle.Write(BundleManager.PathEffectPrefab, effect, InstalledBundle.Template(effect, """{ "name": "flash" }"""));
}
