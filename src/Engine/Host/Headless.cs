namespace Engine;

/// <summary>Runs everything without a display, sound or waiting: whoever holds it steps the clock by hand.</summary>
public sealed class Headless : IDisposable
{
    private Headless() { }

    public static Headless Create()
    {
        MainThread.Claim();
        Rendering.Join();
        return new Headless();
    }

    /// <summary>Runs exactly one frame.</summary>
    public void Step(float seconds = 1f / 30f) => FrameLoop.Step(seconds);

    public void Step(int frames, float seconds = 1f / 30f)
    {
        for (var i = 0; i < frames; i++) Step(seconds);
    }

    public void Dispose()
    {
        FrameLoop.End();
        Rendering.Forget();
        MainThread.Clear();
        PhoneCalls.Clear();
    }
}
