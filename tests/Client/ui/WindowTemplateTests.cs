using Engine;

/// <summary>Every window of the content, opened in the real client as the game opens it.</summary>
public class WindowTemplateTests
{
    [Fact]
    public void Every_window_opens_without_a_complaint()
    {
        using var stage = new ContentStage();
        var faults = new List<string>();
        string folder = Path.Combine(Path.GetDirectoryName(ScriptFiles.Folder)!, "ui", "prefab");
        foreach (string file in Directory.EnumerateFiles(folder, "*.json", SearchOption.AllDirectories).Order())
        {
            string name = Path.GetFileNameWithoutExtension(file);
            if (UIPathData.GetUIPathDataByPrefabStr(name) is not { uiType: >= UIPathData.UIType.TYPE_BASE } path) continue;
            stage.Open(path);
            if (Environment.GetEnvironmentVariable("WINDOW_PICTURES") is not null) stage.Shoot("window-" + name);
            UIManager.CloseUI(path);
            stage.Run.Step(2);
            faults.AddRange(stage.Run.TakeErrors().Select(fault => $"{name}: {fault}"));
        }
        Assert.True(faults.Count == 0, string.Join('\n', faults));
    }
}
