using Engine;
using WidgetKit;

namespace WidgetKitTests;

/// <summary>Notes what the gallery's controls tell their window.</summary>
public sealed class GalleryWindow : Component
{
    public int Counted, Closed;
    public float Volume;

    public void Count(int by) => Counted += by;
    public void ShowVolume() => Volume = ProgressBar.Current!.Value;

    /// <summary>Destroys the window inside its own click.</summary>
    public void Close()
    {
        Closed++;
        DestroyNow(Object);
    }
}
