/*
 * Supplies the events that AtOnceTests draws in random pairs and starts on a BusyHero. Some act on
 * the client, through keys, windows or clicks on characters, and others change the state of the
 * server or use the friend. An event does not clean up after itself: BusyHero.ComeToRest later
 * closes what is still open. Since an event can begin while the player is dead, offline or
 * changing scenes, the helpers do nothing if what they need is missing.
 */
using Benchmarks;
using Engine;

/// <summary>The actions and events that the tests combine. Each one starts immediately and may take a while.</summary>
static class Acts
{
    public const int Village = 101, Pass = 102, Hollow = 103;
    /// <summary>
    /// IDs of the buffs that Give puts on the player.
    /// </summary>
    const int Frozen = 7, Dazed = 8, Poisoned = 401, Rooted = 402, Cursed = 403;
    const int Arrival = 101, Beacon = 102;
    /// <summary>
    /// Long enough for a message to take effect. At 30 frames per second, BusyHero.Wait rounds 0.07
    /// s to 2 frames.
    /// </summary>
    const float Moment = 0.07f;

    /// <summary>
    /// The tests pick entries by position with a seeded random generator. Adding, removing or
    /// moving an entry therefore changes which events a seed stands for, and a failure noted by its
    /// seed can no longer be repeated.
    /// </summary>
    public static readonly (string Name, Action<BusyHero> Begin)[] All =
    [
        ("mounts", static hero => hero.Press('m')),
        ("walks", static hero => hero.Press('w', 1f)),
        ("attacks", static hero => hero.Press('j')),
        ("uses a skill", static hero => hero.Press('3')),
        ("uses the finisher", static hero => hero.Press('k')),
        ("blocks", static hero => hero.Press('f', 1f)),
        ("dodges", static hero => hero.Press(' ')),
        ("sits down", static hero => hero.Press('r')),
        ("returns home", static hero => hero.Press('h')),
        ("opens the bag", static hero => hero.Press('b')),
        ("presses Escape", static hero => hero.Press(Keys.Escape)),
        ("presses Enter", static hero => hero.Press(Keys.Enter)),
        ("starts auto-combat", static hero => StartAutoCombat(hero)),
        ("takes a photo", static _ => UIManager.ShowUI(UIInfo.CameraUI)),
        ("opens the mounts", static _ => UIManager.ShowUI(UIInfo.MountUI)),
        ("opens the settings", static _ => UIManager.ShowUI(UIInfo.SystemSetting)),
        ("opens the missions", static _ => UIManager.ShowUI(UIInfo.MissionList)),
        ("opens the mail", static _ => UIManager.ShowUI(UIInfo.MailMenu)),
        ("opens the cards", static _ => UIManager.ShowUI(UIInfo.CardMainUI)),
        ("opens the forge", static _ => UIManager.ShowUI(UIInfo.ForgeMenu)),
        ("opens the skills", static _ => UIManager.ShowUI(UIInfo.SkillLearnUIRoot)),
        ("talks to a villager", static _ => Click("Lamplighter Oda", "Watcher Sanu")),
        ("talks to the ferryman", static _ => Click("Ferryman Bo")),
        ("gathers a herb", static _ => Gather()),
        ("is invited to a team", static hero => hero.Friend.Ask(CG_Group.TYPE.Invite, hero.Id)),
        ("follows a friend", static hero => Follow(hero)),
        ("sees a friend leave for the pass", static hero => hero.Friend.GoTo(Pass)),
        ("sees a friend leave for the village", static hero => hero.Friend.GoTo(Village)),
        ("is attacked by a friend", static hero => GetAttacked(hero)),
        ("is called to a world boss", static hero => hero.Server.SpawnsWorldBoss = true),
        ("watches a cutscene", static _ => WatchCutscene()),
        ("is frozen", static hero => Give(hero, Frozen)),
        ("is stunned", static hero => Give(hero, Dazed)),
        ("is rooted", static hero => Give(hero, Rooted)),
        ("is cursed", static hero => Give(hero, Cursed)),
        ("dies", static hero => Die(hero)),
        ("leaps", static hero => hero.GoTo(Dock)),
        ("goes through the gate", static hero => hero.GoTo(Gate)),
        ("changes the weapon", static hero => hero.Player?.Wear(0, 2)),
        ("equips a sword", static hero => hero.Player?.Wear(0, 1)),
        ("loses the connection", static hero => hero.Player?.Session.Link?.Close()),
        ("puts the game in the background", static hero => PauseInBackground(hero)),
        ("is idle for a long time", static _ => Sleep.OnUserNoTouch()),
        ("enlarges the window", static hero => hero.Run.Resize(1920, 1080)),
        ("shrinks the window", static hero => hero.Run.Resize(1024, 768)),
        ("returns to the character selection", static hero => hero.LogInAgain(GameManager.gameManager.ReChooseRole)),
        ("logs in again", static hero => hero.LogInAgain(GameManager.gameManager.ReLogin)),
        ("goes to the village", static _ => GoTo(Village)),
        ("goes to the pass", static _ => GoTo(Pass)),
    ];

    public static bool IsAtThePass => GameManager.gameManager.RunningScene == Pass;

    /// <summary>The position where a leap starts.</summary>
    static Vector3 Dock => IsAtThePass ? new Vector3(61f, 0f, 83f) : new Vector3(81.5f, 0f, 80f);
    static Vector3 Gate => IsAtThePass ? new Vector3(108f, 0f, 61f) : new Vector3(108f, 0f, 146f);
    static Vector3 Foes => IsAtThePass ? new Vector3(69f, 0f, 90f) : new Vector3(105f, 0f, 103f);

    /// <summary>Gets the component that saves power while the player is idle.</summary>
    public static PowerSavingWatcher Sleep => SceneObject.FindAll<PowerSavingWatcher>()[0];

    /// <summary>
    /// Only sends the request. The scene changes in later frames, which the caller has to step.
    /// </summary>
    static void GoTo(int scene) => ClientCI.GetClientCI()!.SendChangeScene(CG_ChangeScene.TYPE.ChangSceneOrLine, scene, 0, 0, true);

    static void StartAutoCombat(BusyHero hero)
    {
        // An idle player is put 4 units away from the monsters and runs the rest, while any other
        // player runs all the way. Combat starts without waiting for the arrival.
        hero.GoTo(Foes);
        ClientCI.GetClientCI()!.BeginAutoFight(null);
    }

    /// <summary>Clicks one of the characters with the given names.</summary>
    static void Click(params string[] names) =>
        Click(ObjManager.Instance.allClientChaIdInScene.Values.OfType<ClientCha>().FirstOrDefault(cha => cha != null && names.Contains(cha.Name)));

    /// <summary>
    /// Chooses the herb closest to the square where the player rests. Without any herbs, MinBy
    /// returns null and Click does nothing.
    /// </summary>
    static void Gather() => Click(ObjManager.Instance.allCollectObjIdInScene.Values.OfType<ClientCollectObj>().Where(static herb => herb != null)
        .MinBy(static herb => GlobalFunction.GetDistance2D(herb.Transform.Position, BusyHero.Square)));

    static void Click(Component? target)
    {
        if (target != null) UIEventDefaultHandler.Instance!.HandleClickOnObj(target.Object);
    }

    /// <summary>Joins the friend's team and follows her.</summary>
    static void Follow(BusyHero hero)
    {
        ClientGroupManager.Request(CG_Group.TYPE.Apply, hero.Friend.Id);
        // The server must know the request before the friend can accept it, and the player must be
        // in the team before following.
        hero.Wait(Moment);
        hero.Friend.Ask(CG_Group.TYPE.Accept, hero.Id);
        hero.Wait(Moment);
        ClientGroupManager.Request(CG_Group.TYPE.GroupFollow);
    }

    /// <summary>Makes the friend attack the player. This is only allowed in the mountain pass.</summary>
    static void GetAttacked(BusyHero hero)
    {
        if (!IsAtThePass) return;
        hero.Friend.GoTo(Pass);
        hero.Wait(Moment);
        // The player may have lost the figure during the wait, and then there is nobody to strike.
        if (hero.Player is { Figure: { } figure }) hero.Friend.Strike(figure);
    }

    /// <summary>
    /// Plays a cutscene, unless the player is dead. If another cutscene is already playing, the ID of the current scene is 1000 higher than usual.
    /// </summary>
    static void WatchCutscene()
    {
        // The remainder removes the extra 1000: both 102 and 1102 give 102 and thus the cutscene
        // of the pass. Other scenes use the one of the village. The pattern also fails if there is
        // no player.
        if (Play.Self is { isDie: false }) DramaAnimManager.Instance!.StartPlayCutScene(GameManager.gameManager.RunningScene % 1000 == Pass ? Beacon : Arrival, -1);
    }

    static void Give(BusyHero hero, int buff)
    {
        // Works on the server's battle, with the player as both target and source of the buff.
        // Nothing happens while the player has no fighter or the scene has no battle.
        if (hero.Player is { Figure.Fighter: { } fighter, Scene.Battle: { } battle }) battle.Give(fighter, buff, fighter);
    }

    static void Die(BusyHero hero)
    {
        // Leaves one point of health, so that the death comes from the poison in the course of the
        // battle and not from this assignment.
        if (hero.Player is { Figure.Fighter: { } fighter }) fighter.Atbs[Rules.Atb.Health] = 1;
        Give(hero, Poisoned);
    }

    static void PauseInBackground(BusyHero hero)
    {
        hero.Run.SetPaused(true);
        // These 3 seconds, or 90 frames, pass inside the event. If it is the first of a pair, the
        // second one begins only after the game has resumed.
        hero.Wait(3f);
        hero.Run.SetPaused(false);
    }
}
