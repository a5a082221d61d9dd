using Benchmarks;
using Engine;

/// <summary>All that a hero does or meets. Each begins at once, and may go on for a while.</summary>
static class Acts
{
    public const int Village = 101, Pass = 102;
    const int Frozen = 7, Dazed = 8, Poisoned = 401, Rooted = 402, Cursed = 403;
    const int Arrival = 101, Beacon = 102;

    public static readonly (string Name, Action<BusyHero> Begin)[] All =
    [
        ("calls his mount", static hero => hero.Press('m')),
        ("walks", static hero => hero.Press('w', 1f)),
        ("strikes", static hero => hero.Press('j')),
        ("uses a skill", static hero => hero.Press('3')),
        ("steps aside", static hero => hero.Press(' ')),
        ("sits down", static hero => hero.Press('r')),
        ("goes home", static hero => hero.Press('h')),
        ("opens his bag", static hero => hero.Press('b')),
        ("wants to leave the game", static hero => hero.Press(Keys.Escape)),
        ("fights by himself", static hero => hero.FightByHimself()),
        ("takes a photo", static _ => UIManager.ShowUI(UIInfo.CameraUI)),
        ("looks at his mounts", static _ => UIManager.ShowUI(UIInfo.MountUI)),
        ("changes settings", static _ => UIManager.ShowUI(UIInfo.SystemSetting)),
        ("speaks to somebody", static _ => BusyHero.Click("Lamplighter Oda", "Watcher Sanu")),
        ("speaks to the ferryman", static _ => BusyHero.Click("Ferryman Bo")),
        ("is asked into a team", static hero => hero.AskIntoTeam()),
        ("is told a story", static _ =>
        {
            // Nobody tells the dead anything. While it is told he is at a place like the one where he was.
            if (Play.Self is { isDie: false }) DramaAnimManager.Instance!.StartPlayCutScene(GameManager.gameManager.RunningScene % 1000 == Pass ? Beacon : Arrival, -1);
        }),
        ("freezes", static hero => hero.Give(Frozen)),
        ("is dazed", static hero => hero.Give(Dazed)),
        ("is rooted", static hero => hero.Give(Rooted)),
        ("is cursed", static hero => hero.Give(Cursed)),
        ("dies", static hero =>
        {
            if (hero.Fighter is { } fighter) fighter.Atbs[Rules.Atb.Health] = 1;
            hero.Give(Poisoned);
        }),
        ("leaps", static hero => hero.Leap()),
        ("goes to the village", static _ => ClientCI.GetClientCI()!.SendChangeScene(CG_ChangeScene.TYPE.ChangSceneOrLine, Village, 0, 0, true)),
        ("goes to the pass", static _ => ClientCI.GetClientCI()!.SendChangeScene(CG_ChangeScene.TYPE.ChangSceneOrLine, Pass, 0, 0, true)),
    ];
}
