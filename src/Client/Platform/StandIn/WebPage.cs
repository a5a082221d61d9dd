using Engine;

/// <summary>A web page inside the game. This platform has no embedded browser, so every page fails to load.</summary>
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

    /// <summary>The offsets of the page's lower left and upper right corners from those of the screen, in pixels.</summary>
    public Vector2 LowerLeft { get; set; }
    public Vector2 UpperRight { get; set; }

    public void Resize(int width, int height) { }

    /// <summary>Reports that the requested page has failed. As with a real browser, this happens in a later frame.</summary>
    public void UpdateOnce()
    {
        if (!asked) return;
        asked = false;
        FetchFailed?.Invoke(this);
    }

    public override void OnFrame() => UpdateOnce();
}
