using Engine;
using WidgetKit;

/// <summary>Makes a widget slightly larger than the screen so that it covers all of it.</summary>
public class FullScreenAdapterScale : Component
{
    const int Spare = 4;

    public SceneObject? refer;

    public override void OnStart()
    {
        if (refer == null || !refer.Get<Widget>().Lives(out var widget) || KitRoot.All is not [var root, ..] || GameWindow.Height == 0) return;
        var unit = (float)root.ActiveHeight / GameWindow.Height;
        widget.Height = (int)(unit * GameWindow.Height) + Spare;
        widget.Width = (int)(unit * GameWindow.Width) + Spare;
    }
}
