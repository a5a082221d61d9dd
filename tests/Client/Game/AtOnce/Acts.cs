using Benchmarks;
using Engine;

/// <summary>The things that a player does or that happen to a player. Each one starts at once and may take a while.</summary>
static class Acts
{
    public const int Village = 101, Pass = 102, Hollow = 103;
    const int Frozen = 7, Dazed = 8, Poisoned = 401, Rooted = 402, Cursed = 403;
    const int Arrival = 101, Beacon = 102;
    const float Moment = 0.07f;

    public static readonly (string Name, Action<BusyHero> Begin)[] All =
    [
        ("calls his mount", static hero => hero.Press('m')),
        ("walks", static hero => hero.Press('w', 1f)),
        ("strikes", static hero => hero.Press('j')),
        ("uses a skill", static hero => hero.Press('3')),
        ("finishes", static hero => hero.Press('k')),
        ("guards himself", static hero => hero.Press('f', 1f)),
        ("steps aside", static hero => hero.Press(' ')),
        ("sits down", static hero => hero.Press('r')),
        ("goes home", static hero => hero.Press('h')),
        ("opens his bag", static hero => hero.Press('b')),
        ("wants to leave the game", static hero => hero.Press(Keys.Escape)),
        ("agrees", static hero => hero.Press(Keys.Enter)),
        ("fights by himself", static hero => FightAlone(hero)),
        ("takes a photo", static _ => UIManager.ShowUI(UIInfo.CameraUI)),
        ("looks at his mounts", static _ => UIManager.ShowUI(UIInfo.MountUI)),
        ("changes settings", static _ => UIManager.ShowUI(UIInfo.SystemSetting)),
        ("reads his missions", static _ => UIManager.ShowUI(UIInfo.MissionList)),
        ("reads his letters", static _ => UIManager.ShowUI(UIInfo.MailMenu)),
        ("plays with his cards", static _ => UIManager.ShowUI(UIInfo.CardMainUI)),
        ("mends his sword", static _ => UIManager.ShowUI(UIInfo.ForgeMenu)),
        ("learns skills", static _ => UIManager.ShowUI(UIInfo.SkillLearnUIRoot)),
        ("speaks to somebody", static _ => Click("Lamplighter Oda", "Watcher Sanu")),
        ("speaks to the ferryman", static _ => Click("Ferryman Bo")),
        ("gathers a herb", static _ => Gather()),
        ("is asked into a team", static hero => hero.Friend.Ask(CG_Group.TYPE.Invite, hero.Id)),
        ("follows his friend", static hero => Follow(hero)),
        ("hears that his friend has gone to the pass", static hero => hero.Friend.GoTo(Pass)),
        ("hears that his friend has gone to the village", static hero => hero.Friend.GoTo(Village)),
        ("is struck by his friend", static hero => BeStruck(hero)),
        ("is called by the beast", static hero => hero.Server.SpawnsWorldBoss = true),
        ("is told a story", static _ => HearStory()),
        ("freezes", static hero => Give(hero, Frozen)),
        ("is dazed", static hero => Give(hero, Dazed)),
        ("is rooted", static hero => Give(hero, Rooted)),
        ("is cursed", static hero => Give(hero, Cursed)),
        ("dies", static hero => Die(hero)),
        ("leaps", static hero => hero.GoTo(Dock)),
        ("goes through the gate", static hero => hero.GoTo(Gate)),
        ("gets another weapon", static hero => hero.Player?.Wear(0, 2)),
        ("gets a sword", static hero => hero.Player?.Wear(0, 1)),
        ("loses his link", static hero => hero.Player?.Session.Link?.Close()),
        ("looks away", static hero => LookAway(hero)),
        ("is away for long", static _ => Sleep.OnUserNoTouch()),
        ("makes the window large", static hero => hero.Run.Resize(1920, 1080)),
        ("makes the window narrow", static hero => hero.Run.Resize(1024, 768)),
        ("chooses a hero", static hero => hero.LogInAgain(GameManager.gameManager.ReChooseRole)),
        ("logs in again", static hero => hero.LogInAgain(GameManager.gameManager.ReLogin)),
        ("goes to the village", static _ => GoTo(Village)),
        ("goes to the pass", static _ => GoTo(Pass)),
    ];

    public static bool IsAtThePass => GameManager.gameManager.RunningScene == Pass;

    /// <summary>The place where a leap starts.</summary>
    static Vector3 Dock => IsAtThePass ? new Vector3(61f, 0f, 83f) : new Vector3(81.5f, 0f, 80f);
    static Vector3 Gate => IsAtThePass ? new Vector3(108f, 0f, 61f) : new Vector3(108f, 0f, 146f);
    static Vector3 Foes => IsAtThePass ? new Vector3(69f, 0f, 90f) : new Vector3(105f, 0f, 103f);

    /// <summary>Gets the component that saves power while the player is idle.</summary>
    public static PowerSavingWatcher Sleep => SceneObject.FindAll<PowerSavingWatcher>()[0];

    static void GoTo(int scene) => ClientCI.GetClientCI()!.SendChangeScene(CG_ChangeScene.TYPE.ChangSceneOrLine, scene, 0, 0, true);

    static void FightAlone(BusyHero hero)
    {
        hero.GoTo(Foes);
        ClientCI.GetClientCI()!.BeginAutoFight(null);
    }

    /// <summary>Clicks on one of the characters with the given names.</summary>
    static void Click(params string[] names) =>
        Click(ObjManager.Instance.allClientChaIdInScene.Values.OfType<ClientCha>().FirstOrDefault(cha => cha != null && names.Contains(cha.Name)));

    static void Gather() => Click(ObjManager.Instance.allCollectObjIdInScene.Values.OfType<ClientCollectObj>().Where(static herb => herb != null)
        .MinBy(static herb => GlobalFunction.GetDistance2D(herb.Transform.Position, BusyHero.Square)));

    static void Click(Component? thing)
    {
        if (thing != null) UIEventDefaultHandler.Instance!.HandleClickOnObj(thing.Object);
    }

    /// <summary>Joins the friend's team and follows her.</summary>
    static void Follow(BusyHero hero)
    {
        ClientGroupManager.Request(CG_Group.TYPE.Apply, hero.Friend.Id);
        hero.Wait(Moment);
        hero.Friend.Ask(CG_Group.TYPE.Accept, hero.Id);
        hero.Wait(Moment);
        ClientGroupManager.Request(CG_Group.TYPE.GroupFollow);
    }

    /// <summary>Lets the friend attack the player, which is only allowed at the pass.</summary>
    static void BeStruck(BusyHero hero)
    {
        if (!IsAtThePass) return;
        hero.Friend.GoTo(Pass);
        hero.Wait(Moment);
        if (hero.Player is { Figure: { } figure }) hero.Friend.Strike(figure);
    }

    /// <summary>Plays a cutscene, unless the player is dead. During another cutscene, the ID of the current scene is 1000 higher.</summary>
    static void HearStory()
    {
        if (Play.Self is { isDie: false }) DramaAnimManager.Instance!.StartPlayCutScene(GameManager.gameManager.RunningScene % 1000 == Pass ? Beacon : Arrival, -1);
    }

    static void Give(BusyHero hero, int buff)
    {
        if (hero.Player is { Figure.Fighter: { } fighter, Scene.Battle: { } battle }) battle.Give(fighter, buff, fighter);
    }

    static void Die(BusyHero hero)
    {
        if (hero.Player is { Figure.Fighter: { } fighter }) fighter.Atbs[Rules.Atb.Health] = 1;
        Give(hero, Poisoned);
    }

    static void LookAway(BusyHero hero)
    {
        hero.Run.SetPaused(true);
        hero.Wait(3f);
        hero.Run.SetPaused(false);
    }
}
