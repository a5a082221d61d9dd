/// <summary>Tests for the members that scripts can use on objects and classes.</summary>
public sealed class MemberTests : IDisposable
{
    /// <summary>
    /// Two rows are enough for GetReinforceNextLevlData: a new item takes its next level from row 1
    /// and so reads 0.5.
    /// </summary>
    readonly VillageWorld world = new(null, ("ItemReinfoce", """[{ "Id": 0 }, { "Id": 1, "Percentage": 0.5 }]"""));

    public MemberTests()
    {
        world.Open();
        // The two characters are what the enumerator case in Members_can_be_read_and_written
        // counts: key times objID gives 1 * 1 + 2 * 2 = 5.
        VillageWorld.CreateSelf();
        VillageWorld.Create(2);
        // The names without local are globals, because every later Run is a chunk of its own and
        // could not see locals. The screen is inactive while FunctionRootLogic is added and
        // becomes active only once its button is set. The point hangs below that button, where
        // ShowRedPoint has to find it.
        Run("""
            local function add(class) return SceneObject.New("a part"):Add(typeof(class)) end
            scenes, player, search = Singleton_SceneMng.Instance, ObjManager.Instance.PlayerCha, add(AutoSearchManager)
            drama, monsters, gems, help = add(DramaAnimManager), add(MonsterGenerator), add(GemInfoGridManager), add(HelpUILogic)
            cutscene, camera, item = add(Cutscene), MainCameraControl.Instance(), SItemUnitClient.New()
            local screen, button = SceneObject.New("a screen"), SceneObject.New("a button")
            point = SceneObject.New("redPoint")
            point.Transform:SetParent(button.Transform, false)
            screen.Active = false
            buttons = screen:Add(typeof(FunctionRootLogic))
            buttons.m_BtnOpenDetail = button
            screen.Active = true
            """);
    }

    public void Dispose() => world.Dispose();

    /// <summary>
    /// Needs world.Open() to have run, since it uses the manager's single instance.
    /// </summary>
    static string? Run(string text) => LuaManager.GetInstance().DoString<string>(text);

    [Fact]
    public void Static_methods_can_be_called_on_objects_too()
    {
        // Every call is made in three ways: thing:call, thing.call and Type.call. With a colon,
        // Lua passes the object as an additional first argument, which must not shift the
        // arguments of a static method. The last entry of results is compared, so
        // "ShowRedPoint(false), point.Active" checks the state after the call. Both sides of the
        // comparison contain the call, so a failure shows which one it was.
        foreach (var (thing, type, call, expected) in new[]
        {
            ("scenes", "SceneMng", "IsTongScene(nil, 100)", "true"),
            ("scenes", "SceneMng", "IsCopyScene(nil, 0)", "false"),
            ("scenes", "SceneMng", "IsDuelScn(nil)", "false"),
            ("scenes", "SceneMng", "IsCutsceneScn(1101)", "true"),
            ("scenes", "SceneMng", "IsPrisonFuben(30)", "true"),
            ("player", "ClientCha", "CaculateDamage(100, 30, 0, 50, 0)", "60"),
            ("drama", "DramaAnimManager", "IsDuelSceneAnim(6)", "true"),
            ("gems", "GemInfoGridManager", "ItemCmpFunc(nil, item)", "-1"),
            ("help", "HelpUILogic", "SplitStrBrackets('<title>a')[0].Value", "a"),
            ("buttons", "FunctionRootLogic", "ShowRedPoint(false), point.Active", "false"),
            ("buttons", "FunctionRootLogic", "ShowRedPoint(true), point.Active", "true"),
            ("search", "AutoSearchManager", "MainPlayerRunToPos(Vector3.New(60, 0, 60)), player.IsMoving", "true"),
        })
            foreach (var on in new[] { thing + ":", thing + ".", type + "." })
                Assert.Equal((on + call, expected), (on + call, Run($"local results = {{ {on}{call} }} return tostring(results[#results])")));
    }

    [Fact]
    public void Members_can_be_read_and_written()
    {
        // tostring gets only the first result, so the pcall cases check that assigning nil is
        // refused. Static members are written through an object and read through the class, or the
        // other way round, and HideWayPointerDistance is set back to 10 because its value outlives
        // the case. The black screen goes from 0.35 to 0.35 + 0.4 * 1 = 0.75: the time left
        // counts, not the 2 passed in. The table { 7 } becomes a list whose first index is 0, not
        // 1 as in Lua.
        foreach (var (text, expected) in new[]
        {
            ("drama.isPlayingCutscene = true return DramaAnimManager.isPlayingCutscene", "true"),
            ("DramaAnimManager.isPlayingCutscene = false return drama.isPlayingCutscene", "false"),
            ("monsters.HideWayPointerDistance = 4 local read = MonsterGenerator.HideWayPointerDistance monsters.HideWayPointerDistance = 10 return read", "4"),
            ("local all, found = ObjManager.Instance:GetEnumeratorByType(0), 0 while all:MoveNext() do found = found + all.Current.Key * all.Current.Value.objID end return found", "5"),
            ("return item:GetReinforceNextLevlData().Percentage", "0.5"),
            ("local pair = help:SplitStrBrackets('<title>a')[0] return pair.Key .. pair.Value", "titlea"),
            ("camera.blackScreenCurrAlpha = 0.5 camera.blackScreenSpeed = -1 camera.blackScreenCurrTime = 9 camera.blackScreenStarted = true return camera.blackScreenCurrAlpha", "0.5"),
            ("camera.blackScreenSpeed = 0.4 camera.blackScreenCurrTime = 1 camera.blackScreenCurrAlpha = 0.35 camera.blackScreenStarted = true camera:UpdateBlackScreen(2) return camera.blackScreenCurrAlpha", "0.75"),
            ("local calls = '' cutscene.CutsceneFinished = function() calls = calls .. 'a' end cutscene.CutsceneFinished = cutscene.CutsceneFinished + function() calls = calls .. 'b' end cutscene:Stop() return calls", "ab"),
            ("local list = player.changeModelList player.changeModelList = {} return player.changeModelList ~= list", "true"),
            ("return pcall(function() player.changeModelList = nil end)", "false"),
            ("player.changeModelList:Add(nil) return player:GetObjModelIDIncludeChangeModel() == player.objModelID", "true"),
            ("return pcall(function() DramaAnimManager.Instance = nil end)", "false"),
            ("return pcall(function() GCGame.Utils.skillMoveKeyList = nil end)", "false"),
            ("GCGame.Utils.skillMoveKeyList = { 7 } return GCGame.Utils.skillMoveKeyList[0]", "7"),
            ("return tostring(LocalPushNotification.New())", "LocalPushNotification"),
        })
            Assert.Equal((text, expected), (text, Run($"return tostring((function() {text} end)())")));
    }
}
