using Engine;

/// <summary>A page of the web inside the game. This platform has no browser for it: every page fails.</summary>
public class WebPage : Component
{
    string address = "";
    bool asked;

    public Action<object?>? FetchFailed;

    public string Url
    {
        get => address;
        set => (address, asked) = (value, true);
    }

    /// <summary>The page's corners, in pixels from those of the screen.</summary>
    public Vector2 LowerLeft { get; set; }
    public Vector2 UpperRight { get; set; }

    public void Resize(int width, int height) { }

    /// <summary>Tells of a page that was asked for, as a browser does after a while.</summary>
    public void UpdateOnce()
    {
        if (!asked) return;
        asked = false;
        FetchFailed?.Invoke(this);
    }

    public override void OnFrame() => UpdateOnce();
}
