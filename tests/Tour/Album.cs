/*
 * Numbers the pictures of a station in the order in which they are taken, after deleting those of
 * its last run.
 */
using Engine;

namespace Tour;

/// <summary>Saves the numbered screenshots of one station in artifacts/tour.</summary>
sealed class Album
{
    readonly string start;
    int shots;

    public Album(string station)
    {
        // The search climbs from the program's folder to the nearest folder with an .slnx file.
        var root = AppContext.BaseDirectory;
        while (Directory.GetFiles(root, "*.slnx").Length == 0) root = Path.GetDirectoryName(root)!;
        var folder = Directory.CreateDirectory(Path.Combine(root, "artifacts", "tour")).FullName;
        foreach (var old in Directory.GetFiles(folder, station + "-*.png")) File.Delete(old);
        start = Path.Combine(folder, station);
    }

    public void SaveScreenshot(string name)
    {
        var picture = new Picture();
        picture.ReadScreen(new Rect(0f, 0f, GameWindow.Width, GameWindow.Height));
        // The first picture gets 01.
        File.WriteAllBytes($"{start}-{++shots:00}-{name}.png", picture.ToPng());
        EngineObject.DestroyNow(picture);
    }
}
