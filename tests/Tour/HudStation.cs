using Engine;

namespace Tour;

/// <summary>The main screen in the village, at the screens that people have.</summary>
public sealed class HudStation() : Station(Village, x: 108, z: 60, level: 32, experience: 5490)
{
    static readonly (int, int)[] screens = [(1024, 768), (2560, 1080), (1280, 720)];

    [Fact]
    public void Everything_is_seen_on_each_screen()
    {
        Desk.Wait(3);
        ShootAll("village");
        foreach (var kind in (int[])[2, 7, 8, 401, 402, 403, 65, 404, 405, 401])
        {
            var buff = BuffFactory.CreateBuff(kind, Self!, 20f + kind);
            buff.buffAddType = GlobalDefine.BuffAddType.Independent;
            Self!.buffManager!.AddBuff(buff);
        }
        var other = Find("Lamplighter Oda")!;
        GameManager.gameManager.ActiveScene!.TargetFrameLogic.ChangeTarget(other);
        CastBarLogic.Instance!.StartCast();
        CastBarLogic.Instance!.ChangeCastTime(1.5f, 3f);
        ClientCI.GetClientCI()!.isAutoFighting = true;
        KRRollNotice.AddNotice("The lanterns of the lake are lit. Whoever is on the road finds the way.", 1, false, false);
        Self!.hitPoint = 900f;
        PlayerFrameLogic.Instance()!.ChangeHP(900, 2460);
        PlayerFrameLogic.Instance()!.ChangeMP(300, 820);
        PlayerFrameLogic.Instance()!.ChangePZ(70, 100);
        PlayerFrameLogic.Instance()!.ChangeRage(2100, 3000);
        PlayerFrameLogic.Instance()!.ChangeZhandouli(12480);
        ShootAll("target");
        UIManager.CloseUI(UIInfo.TargetFrameRoot);
        UIManager.ShowUI(UIInfo.MultiBloodBar);
        Desk.Until("the bar", static () => MultiBloodBarLogic.Instance() != null);
        MultiBloodBarLogic.Instance()!.ChangeTarget(other);
        MultiBloodBarLogic.Instance()!.ChangeHP(2000, 2600);
        Desk.Wait(0.1);
        MultiBloodBarLogic.Instance()!.ChangeHP(1500, 2600);
        Desk.Wait(0.1);
        ShootAll("boss");
        Desk.Tap("PlayerFrameRoot/Corner/FirstChild/Head");
        Desk.Wait(0.5);
        Desk.Shoot("folded");
        Desk.TapAt(new Vector2(640f, 400f));
        Desk.Wait(0.5);
        Desk.Shoot("unfolded");
    }

    void ShootAll(string name)
    {
        foreach (var (width, height) in screens)
        {
            Desk.Resize(width, height);
            Desk.Wait(0.3);
            Desk.Shoot($"{name}-{width}");
        }
    }
}
