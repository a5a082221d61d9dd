using Benchmarks;
using Connection;
using Engine;
using GCGame.Table;
using NewbieLogicScripts;
using Server.Net;

/// <summary>Plays the tutorial with all its content. A new player completes it and arrives in the village in the normal state.</summary>
public sealed class WholeNightTests : IDisposable
{
    const int Night = 14, Village = 101;
    const float Frame = 1f / 30f, Limit = 720f, ServerPause = 30f;

    readonly Play play = new(draws: false);
    bool isHolding;

    public void Dispose() => play.Dispose();

    static int Scene => GameManager.gameManager.RunningScene;
    static int Step => NewbieLogic.instance.Lives(out var night) && night.mainGroup is LogicGroup group ? group.currentLogicIndex + 1 : 0;

    void Begin(int role, int step = 1)
    {
        Assert.Equal(LoginResult.Success, LogIn());
        play.Step();
        GameStart.BeginsWithFirstNight = true;
        GameManager.gameManager.PlayerDataPool.SetCreateRoleInfo(role, "ada", 1, 0);
        ClientNetMng.SendCreateChar(0, 1, role, LegacyPackets.Gbk.GetBytes("ada"));
        play.Until("the first night", () => Scene == Night && Step >= step && (Step > 0 || DramaAnimManager.isPlayingCutscene));
    }

    static int LogIn() => ClientNetMng.SendLoginALL("", "", "ada", "", "", "", "memory", 3100);
    static int LogIn(ConnectionLibrary elsewhere) => elsewhere.LoginAll("", "", "ada", "", "", "", new byte[64], new byte[64], new byte[16], new byte[1024], "memory", 3100, 1, "device", 8);

    /// <summary>Plays until the given step has started. Returns the time that it took, in seconds.</summary>
    /// <param name="step">The number of the step, starting at 1. If it is null, plays until the player is in the village.</param>
    /// <param name="hasPause">Whether the server pauses for a while.</param>
    float PlayTo(int? step, bool hasPause = false)
    {
        var time = 0f;
        var last = (Step: 0, Since: 0f);
        for (; Scene == Night && (step == null || Step < step) && time < Limit; time += Frame)
        {
            if (!hasPause || time is < 100f or > 100f + ServerPause) play.StepServer();
            play.Run.Step(Frame);
            if (Step != last.Step) last = (Step, time);
            else if (time - last.Since > 200f) Assert.Fail($"The night stays at step {Step}: {string.Join(", ", ObjManager.Instance.allClientChaIdInScene.Values.Select(static cha => cha.objAttrID))}.");
            if (Play.Self.Lives(out var self)) Act(self);
        }
        return time;
    }

    /// <summary>Does what the current step requires, such as walking somewhere or fighting.</summary>
    void Act(ClientCha self)
    {
        var data = ClientCI.GetClientCI()!;
        switch (Step)
        {
            case 11 or 17 when !self.IsMoving:
                AutoSearchManager.MainPlayerRunToPos(new Vector3(93.5f, 0f, Step == 11 ? 69f : 77f));
                break;
            case 23 when !isHolding:
                // The player keeps the attack button pressed, regardless of the target.
                NewBieSkillBarLogic.Instance!.OnPressBegin();
                isHolding = true;
                break;
            case >= 24 and <= 38 when !data.isAutoFighting && !DramaAnimManager.isPlayingCutscene:
                data.BeginAutoFight(null);
                break;
        }
    }

    /// <param name="role">1 fights with a sword, 4 with a bow.</param>
    /// <param name="hasPause">Whether the server pauses for half a minute during the tutorial.</param>
    [Theory]
    [InlineData(1, true)]
    [InlineData(4, false)]
    public void A_new_player_can_complete_the_night_and_reach_the_village(int role, bool hasPause)
    {
        Begin(role);
        // New players have not unlocked the bag yet.
        LuaManager.GetInstance().DoString("Functions.IsOpen = function(kind) return kind ~= Functions.Bag end");
        var time = PlayTo(null, hasPause);
        Assert.InRange(time, 100f, Limit - 1f);
        AssertVillage();
        var things = SceneObject.Find("JoyStickRoot(Clone)/Corner/FirstChild")!.Transform;
        Assert.Equal((false, true, true), (things.Find("Bag")!.Object.Active, things.Find("Ride")!.Object.Active, things.Find("Pause")!.Object.Active));
        // Features that are available from the start are not announced.
        Assert.Equal(0, LuaManager.GetInstance().DoString<int>("return #Functions.news"));
    }

    /// <summary>If something that the script refers to is missing, the script waits forever.</summary>
    [Fact]
    public void The_content_has_everything_that_the_tutorial_refers_to()
    {
        Begin(1);
        Assert.Equal([], Missing());
    }

    static IEnumerable<string> Missing()
    {
        for (var entry = 0; entry < 6; entry++)
            if (SceneObjHolder.Get(entry) == null) yield return $"object {entry} of the scene";
        var (lantern, eye) = (Environment_Handler.TaggedClips(Guide_Shijian.tagName), Environment_Handler.TaggedClips(Guide_Camera.tagName));
        foreach (var clip in (string[])[Guide_Shijian.animation01, Guide_Shijian.animation01_01, Guide_Shijian.animation01_02, Guide_Shijian.animation01_03])
            if (lantern == null || lantern[clip] == null) yield return $"the lantern's clip {clip}";
        foreach (var clip in (string[])[Guide_Camera.animation1, Guide_Camera.animation2, Guide_Camera.animation3])
            if (eye == null || eye[clip] is not { Wrap: WrapMode.Default or WrapMode.Once }) yield return $"the camera's clip {clip}, played once";
        // The camera does not move during the last fight, so every position that the player can reach must be in view.
        var halfHeight = MathF.Tan(20f * Maths.DegToRad);
        for (var z = 131; z < 165; z++)
            for (var x = 75; x < 112; x++)
                if (SceneMng.Instance.IsPass(x, z) && Guide_GenMonster.cameraTurn.Inverse * (new Vector3(x + 0.5f, PathFinder.GetHeight(x, z) + 1f, z + 0.5f) - Guide_GenMonster.cameraPlace) is var seen
                    && (MathF.Abs(seen.y) > seen.z * halfHeight || MathF.Abs(seen.x) > seen.z * halfHeight * 16f / 9f)) yield return $"{x}, {z} in the view of the last fight";
        if (SceneMng.Instance.portalList is not [{ gpPos.y: < 68 }, ..]) yield return "an entry south of the first line";

        var waves = MonsterGenerator.Instance!.heapDataCollection;
        for (var wave = 0; wave < 6; wave++)
            foreach (var role in (int[])(wave switch { 0 => [1505], 4 => [2368, 4609], 5 => [4595], _ => [762] }))
                if (waves.ElementAtOrDefault(wave)?.monsters.Exists(monster => monster.attrID == role) != true) yield return $"{role} in wave {wave}";
        foreach (var skill in (int[])[279, 282, 283, 287, 439, 495])
            if (GameManager.gameManager.MethodManager.GetModelMethodGroupByID(skill) == null) yield return $"skill {skill}";
        foreach (var story in (int[])[111, 112, 113])
            if (TableManager.GetClientStoryTableByID(story, 0) is not { MissionID: -1 }) yield return $"story {story}, without a mission";
        foreach (var (kind, ids, isThere) in ((string, int[], Func<int, bool>)[])
                 [
                     ("cutscene", [30, 35, 36, 37, 38, 50], static id => TableManager.GetCutScenePathByID(id, 0) != null), ("effect", [234, 235, 236, 237, 276], static id => TableManager.GetEffectsByID(id, 0) != null),
                     ("sound", [522, 529, 853], static id => TableManager.GetSoundsByID(id, 0) != null), ("buff", [66], static id => TableManager.GetBuffTableByID(id, 0) != null),
                     ("hero of profession", [.. Enumerable.Range(1, 14)], static id => TableManager.GetNewbieRoleConfigByID(id, 0) is { } role && new[] { role.Attack, role.Flat }.Concat(role.Skill).Distinct().Count() == 6),
                 ])
            foreach (var id in ids)
                if (!isThere(id)) yield return $"{kind} {id}";
    }

    /// <summary>Leaves the tutorial in each of its six phases.</summary>
    /// <param name="step">The step in which the player leaves. 0 is the opening.</param>
    /// <param name="isCutOff">Whether the player is disconnected by another login first.</param>
    [Theory]
    [InlineData(0, false)]
    [InlineData(6, true)]
    [InlineData(13, false)]
    [InlineData(23, false)]
    [InlineData(38, true)]
    [InlineData(45, false)]
    public void Players_who_leave_early_find_the_village_in_its_normal_state(int step, bool isCutOff)
    {
        Begin(1, step: Math.Min(step, 1));
        PlayTo(step);
        Assert.Equal(step, Step);
        if (isCutOff)
        {
            Assert.Equal(LoginResult.Success, LogIn(new ConnectionLibrary(new MemoryTransport(play.Server))));
            for (var i = 0; i < 90; i++) play.Step();
        }
        GameManager.gameManager.ReChooseRole();
        LogIn();
        play.Until("the character selection", static () => Scene != Night && LoginData.loginRoleList.Count > 0);
        ClientNetMng.SendSelectChar(0);
        AssertVillage();
    }

    void AssertVillage()
    {
        play.Until("the village", static () => Scene == Village && Play.Self.Lives(out var self) && self.GetIsModelShow());
        for (var i = 0; i < 30; i++) play.Step();
        var (self, data) = (Play.Self!, ClientCI.GetClientCI()!);
        Assert.Equal((1f, GlobalDefine.ClientNetConnectType.OnLine), (Clock.Scale, GameManager.gameManager.ClientNetType));
        Assert.True(MainCameraControl.Instance()!.isCameraFollow);
        Assert.False(UIManager.Instance!.IsHideLayer(UIPathData.UIType.TYPE_BASE));
        Assert.False(UIManager.Instance.IsUIShow(UIInfo.NewBieSkillBarRoot));
        Assert.True(UIManager.Instance.IsUIShow(UIInfo.SkillBarRoot));
        Assert.Equal((1, "ada"), (data.GetAtb(GlobalDefine.CharAtb.ChgAtb_Level), self.Name));
        Assert.False(self.buffManager!.HasBuff(NewbieLogic.FreezeBuff));
        // The player only has these skills during the tutorial.
        Assert.All((int[])[2, 3, 4, 5, 22, 23, 24, 25], skill => Assert.False(data.SkillManager.IsSkillLearn(skill)));
    }
}
