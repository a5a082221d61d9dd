/*
 * Opens windows from the real content in a ContentStage and checks what a player would see. One
 * test goes through the prefab folder and gathers the errors of each window, and the others look
 * at close buttons, currency icons in messages and the server list. Windows and text need frames
 * to settle, so the tests step the stage between an action and its check. Data that a window reads
 * on opening, such as the notice or the servers, is set before the window is opened.
 */
using Engine;
using WidgetKit;

/// <summary>Tests that open the real windows in the client.</summary>
public class WindowTemplateTests
{
    [Fact]
    public void Every_window_opens_without_errors()
    {
        using var stage = new ContentStage();
        UpdateNoticeDataHodler.UpdateNotice = """{ "title": "Evening", "content": "The lanterns are lit." }""";
        // Errors are gathered over the whole loop, so that one run reports every faulty window and
        // not just the first.
        var faults = new List<string>();
        var folder = Path.Combine(Path.GetDirectoryName(ScriptFiles.Folder)!, "ui", "prefab");
        foreach (var file in Directory.EnumerateFiles(folder, "*.json", SearchOption.AllDirectories).Order())
        {
            var name = Path.GetFileNameWithoutExtension(file);
            // The file name is the prefab name. Prefabs without path data, or with a type below
            // TYPE_BASE, are not opened.
            if (UIPathData.GetUIPathDataByPrefabStr(name) is not { uiType: >= UIPathData.UIType.TYPE_BASE } path) continue;
            stage.Open(path);
            // Pictures are taken only if the environment variable WINDOW_PICTURES is set to some
            // value.
            if (Environment.GetEnvironmentVariable("WINDOW_PICTURES") is not null) stage.Shoot("window-" + name);
            UIManager.CloseUI(path);
            // The two frames after closing let errors from the closing itself count for this
            // window and not for the next.
            stage.Run.Step(2);
            faults.AddRange(stage.Run.TakeErrors().Select(fault => $"{name}: {fault}"));
        }
        Assert.True(faults.Count == 0, string.Join('\n', faults));
    }

    /// <summary>The aspect ratio is 5:4, the narrowest of the common screens.</summary>
    [Fact]
    public void Wide_windows_can_be_closed_on_a_narrow_screen()
    {
        using var stage = new ContentStage(1000, 800);
        ClientNetMng.GetInstance().CreateMainClientCI().InitWhenCreate();
        VillageWorld.CreateSelf();
        foreach (var path in (UIPathData[])[UIInfo.RewardUIRoot, UIInfo.Archievement, UIInfo.RankingList, UIInfo.CardMainUI, UIInfo.ForgeMenu, UIInfo.HouGongGao, UIInfo.SystemSetting])
        {
            var window = stage.Open(path);
            stage.Run.Step(10);
            var cross = window.GetAllInTree<Sprite>(false).First(static sprite => sprite.Name == "Close");
            var camera = KitCamera.ForLayer(cross.Object.Layer)!.Camera;
            // Each corner is tested, so a button that is only partly cut off fails too. The camera
            // is the one for the button's layer, as its projection decides where the button
            // appears.
            Assert.All(cross.WorldCorners, corner => Assert.True(camera.WorldToScreen(corner) is { x: >= 0f and <= 1000f, y: >= 0f and <= 800f }, $"{path.name} has its close button outside the screen."));
            UIManager.CloseUI(path);
            stage.Run.Step(2);
        }
    }

    [Fact]
    public void A_price_in_a_message_box_shows_its_currency_icon()
    {
        using var stage = new ContentStage();
        MessageBoxLogic.OpenOKBox("");
        Assert.True(stage.Run.StepUntil(static () => MessageBoxLogic.Instance() != null));
        var box = MessageBoxLogic.Instance()!;
        // Each case gives the text, the text as displayed and the names of all icons joined
        // together. A replaced code becomes a wide space. Two #q2 give two gaps but one icon name,
        // #q3 after #q1 stays as text, and a code at the very start is not replaced.
        foreach (var (text, shown, coin) in ((string, string, string)[])
        [
            ("Take 3 #q2 or 4 #q2.", "Take 3 \u3000 or 4 \u3000.", "qian2"),
            ("The ferryman and his dog take you across the lake, past the bridge, for 5 #q1 and 2 #q3 a head.",
                "The ferryman and his dog take you across the lake, past the bridge, for 5 \u3000 and 2 #q3 a head.", "qian1"),
            ("#q1 is copper.", "#q1 is copper.", ""),
        ])
        {
            // The same box is used for all cases, so the last case, which expects no icon, also
            // shows that the former icon is gone.
            MessageBoxLogic.RefreshMessageBoxContent(text);
            stage.Run.Step();
            Assert.Equal(shown, box.labelText!.Text);
            var coins = box.m_MessageInfo!.GetAllInTree<Sprite>(true);
            Assert.Equal(coin, string.Concat(coins.Select(static sprite => sprite.SpriteName)));
            if (coin == "") continue;
            // The icon must be in the gap that the text leaves for it.
            var gap = shown.IndexOf('\u3000');
            // The places of the gap and of the character after it are the left and right edges of
            // the gap, and the icon must be centred between them.
            Vector2 left = box.labelText.PlaceOf(gap), right = box.labelText.PlaceOf(gap + 1);
            var at = box.labelText.Transform.ToLocal(coins[0].Transform.Position);
            Assert.Equal((left.x + right.x) / 2f, at.x, 0.5f);
            Assert.InRange(at.y, left.y, left.y + box.labelText.FontSize);
        }
    }

    [Fact]
    public void The_login_lists_the_available_servers()
    {
        using var stage = new ContentStage();
        string[] names = ["Lantern Quay", "Maple Pass"];
        // The last part of each address is i + 1, so the address alone tells which server is
        // selected.
        for (var i = 0; i < names.Length; i++)
            LoginData.serverListData.Add(new($"{i}", names[i], $"127.0.0.{i + 1}", "3100", "2", "1", $"{i}", "", ""));
        stage.Open(UIInfo.ServerChoose);
        var window = ServerTopWindow.Instance()!;
        Assert.Equal(names, window.m_ServerPopList!.items);
        Assert.Equal("127.0.0.1", window.CurServerIp);
        // Choosing a name in the list must change both the address and the label.
        window.m_ServerPopList.Value = "Maple Pass";
        Assert.Equal(("127.0.0.2", "Maple Pass"), (window.CurServerIp, window.labelCurServer!.Text));
    }
}
