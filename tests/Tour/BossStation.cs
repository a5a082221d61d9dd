using Engine;

namespace Tour;

/// <summary>A fight against the boss in the mountain pass, with everything that the main screen can show at once.</summary>
public sealed class BossStation() : Station(Pass, x: 74, z: 97, level: 32, isSkilled: true)
{
    [Fact]
    public void The_boss_bar_is_half_empty_beside_ten_buffs()
    {
        Desk.Until("the boss appears", static () => Boss() != null);
        WalkTo(Boss()!.Transform.Position, near: 4f, static () => Boss() == null || Vector3.Distance(Boss()!.Transform.Position, Self!.Transform.Position) < 4f);
        var boss = Boss()!;
        var attack = Desk.PlaceOf(Desk.Seen("SkillBarRoot/Corner/FirstChild/AttackButton")!);
        Desk.Until("the boss has lost enough health", IsWeaker, () =>
        {
            Fighter(Account).Recover(); // At a low frame rate, the boss attacks more often than the player does.
            Desk.Hold(attack, attack, 1, IsWeaker);
        });
        foreach (var kind in (int[])[2, 8, 401, 402, 403, 65, 404, 405, 401, 401])
        {
            var buff = BuffFactory.CreateBuff(kind, Self!, kind == 65 ? 3700f : 5f + kind % 100);
            buff.buffAddType = GlobalDefine.BuffAddType.Independent;
            Self!.buffManager!.AddBuff(buff);
        }
        Desk.Wait(0.2);
        Desk.Shoot("half-empty");
        foreach (var (width, height) in ((int, int)[])[(1024, 768), (2560, 1080), (1280, 720)])
        {
            Desk.Resize(width, height);
            Desk.Wait(0.1);
            Desk.Shoot($"fight-{width}");
        }

        bool IsWeaker() => boss.hitPoint <= boss.maxHitPoint * 0.6f;
    }

    static ClientCha? Boss() => Find("Old Mossback");
}
