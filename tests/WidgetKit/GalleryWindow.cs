using Engine;
using WidgetKit;

namespace WidgetKitTests;

/// <summary>Records the calls from the gallery's controls.</summary>
public sealed class GalleryWindow : Component
{
    public int Counted, Closed;
    public float Volume;

    public void Count(int by) => Counted += by;
    public void ShowVolume() => Volume = ProgressBar.Current!.Value;

    /// <summary>Destroys the window while its own click is being handled.</summary>
    public void Close()
    {
        Closed++;
        DestroyNow(Object);
    }
}
