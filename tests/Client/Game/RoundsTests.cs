using Engine;
using Xunit.Abstractions;

/// <summary>Tests long sessions with repeated logins and scene changes.</summary>
public sealed class RoundsTests(ITestOutputHelper output) : IDisposable
{
    const int Rounds = 20, WarmUp = 6;
    const int Village = 101, Pass = 102;

    readonly LaunchWorld world = new();

    public void Dispose() => world.Dispose();

    [Fact]
    public void Many_rounds_through_the_scenes_leak_nothing()
    {
        world.Start();
        Assert.True(world.Until(LaunchWorld.IsLoginOpen));
        LogIn();
        CreateRole();
        ResourceUsage warm = default, last = default;
        for (var round = 1; round <= Rounds; round++)
        {
            // Players return to the scene that they were in when they left.
            var (first, second) = round % 2 == 1 ? (Village, Pass) : (Pass, Village);
            Reach($"{first} from the login", () => IsIn(first));
            ClientCI.GetClientCI()!.SendChangeScene(CG_ChangeScene.TYPE.ChangSceneOrLine, second, 0, 0, true);
            Reach($"{second} from {first}", () => IsIn(second));
            GameManager.gameManager.ReLogin();
            Reach($"the login from {second}", static () => SceneObject.Find("DengLuRoot") != null);
            Assert.True(world.Until(LaunchWorld.IsLoginOpen));
            if (round == WarmUp) warm = ResourceUsage.Now();
            if (round == Rounds) last = ResourceUsage.Now();
            LogIn();
            ChooseRole();
        }
        output.WriteLine($"{warm}\n{last}");
        Compare(warm, last);
    }

    static void Compare(ResourceUsage before, ResourceUsage after)
    {
        // Small differences are normal, for example because of images that are still loading. A leak would grow with every round.
        const int Few = Rounds - WarmUp - 1;
        Check("scene objects", before.Objects, after.Objects, Few);
        Check("open bundles", before.Bundles, after.Bundles, Few);
        Check("assets", before.Assets, after.Assets, Few);
        Check("textures", before.Textures, after.Textures, Few);
        Check("objects held by scripts", before.ScriptObjects, after.ScriptObjects, Few);
        Check("kilobytes of scripts", before.ScriptKilobytes, after.ScriptKilobytes, 20);
        // Some growth is normal here too, because the runtime keeps large arrays for each thread, and more of them on a busy machine.
        Check("megabytes of managed memory", before.Managed / 1e6, after.Managed / 1e6, Few);
        // The value reported by the operating system varies by tens of megabytes.
        Check("megabytes in all", before.Resident / 1e6, after.Resident / 1e6, 120);

        static void Check(string what, double before, double after, double more) =>
            Assert.True(after <= before + more, $"{what}: {before:F1} after {WarmUp} rounds, {after:F1} after {Rounds}.");
    }

    static bool IsIn(int scene) => GameManager.gameManager.RunningScene == scene && ObjManager.Instance.PlayerCha != null;

    // Code that uses windows is in separate methods. A reference left on the stack would keep a closed window alive.
    static void LogIn()
    {
        var login = ServerTopWindow.Instance()!;
        login.UserName!.Value = login.UserPassword!.Value = "Willow";
        login.OnBtnOkClick();
    }

    void CreateRole()
    {
        Assert.True(world.Until(static () => RoleCreateController.Instance() is { m_ChooseIndex: >= 0, inputName.Value.Length: > 0 }));
        RoleCreateController.Instance()!.inputName!.Value = "Willow";
        RoleCreateController.Instance()!.OnNameOkClick();
    }

    void ChooseRole()
    {
        Assert.True(world.Until(static () => RoleChooseController.Instance() is { IsLoadModelFinish: true }));
        RoleChooseController.Instance()!.OnEnterClick();
    }

    void Reach(string place, Func<bool> isThere)
    {
        Assert.True(world.Until(isThere), $"{place}: the scene does not open.");
        // Include what the scene loads after it has opened.
        world.Run.Step(10);
    }
}
