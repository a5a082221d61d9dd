/*
 * Opens windows on a ContentStage and checks them from outside. One test goes through the prefab
 * files and gathers the errors of each window, so that a single run names all the faulty ones. The
 * other fills the list of servers and chooses from it.
 */
using Engine;

/// <summary>Every window of the content, opened in the real client as the game opens it.</summary>
public class WindowTemplateTests
{
    [Fact]
    public void Every_window_opens_without_a_complaint()
    {
        using var stage = new ContentStage();
        UpdateNoticeDataHodler.UpdateNotice = """{ "title": "Evening", "content": "The lanterns are lit." }""";
        var faults = new List<string>();
        string folder = Path.Combine(Path.GetDirectoryName(ScriptFiles.Folder)!, "ui", "prefab");
        // Sorting makes the order the same on every file system.
        foreach (string file in Directory.EnumerateFiles(folder, "*.json", SearchOption.AllDirectories).Order())
        {
            string name = Path.GetFileNameWithoutExtension(file);
            // The pattern fails for a prefab without path data and for a type below TYPE_BASE;
            // both are skipped.
            if (UIPathData.GetUIPathDataByPrefabStr(name) is not { uiType: >= UIPathData.UIType.TYPE_BASE } path) continue;
            stage.Open(path);
            if (Environment.GetEnvironmentVariable("WINDOW_PICTURES") is not null) stage.Shoot("window-" + name);
            UIManager.CloseUI(path);
            // Errors raised while closing must be taken before the next window opens, or they
            // would be reported under its name.
            stage.Run.Step(2);
            faults.AddRange(stage.Run.TakeErrors().Select(fault => $"{name}: {fault}"));
        }
        Assert.True(faults.Count == 0, string.Join('\n', faults));
    }

    [Fact]
    public void The_login_offers_the_servers_that_are_there()
    {
        using var stage = new ContentStage();
        string[] names = ["Lantern Quay", "Maple Pass"];
        for (int i = 0; i < names.Length; i++)
            LoginData.serverListData.Add(new($"{i}", names[i], $"127.0.0.{i + 1}", "3100", "2", "1", $"{i}", "", ""));
        stage.Open(UIInfo.ServerChoose);
        ServerTopWindow window = ServerTopWindow.Instance()!;
        Assert.Equal(names, window.m_ServerPopList!.items);
        Assert.Equal("127.0.0.1", window.CurServerIp);
        // Setting the value acts as the player's choice, so the address and the label must follow.
        window.m_ServerPopList.Value = "Maple Pass";
        Assert.Equal(("127.0.0.2", "Maple Pass"), (window.CurServerIp, window.labelCurServer!.Text));
    }
}
