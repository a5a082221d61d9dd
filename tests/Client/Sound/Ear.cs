using Engine;

/// <summary>Hears what would come out of the loudspeakers.</summary>
sealed class Ear : IDisposable
{
    public const int Rate = 48000;
    const int FrameRate = 30;

    readonly OpenAlDevice device = OpenAlDevice.Open(toMemory: true)!;
    readonly Headless run;
    readonly float[] frame = new float[Rate / FrameRate * 2];
    readonly HashSet<string> names = [];

    public Ear(Headless run)
    {
        this.run = run;
        Sounds.Device = device;
    }

    /// <summary>Lets the game go on for some seconds; left and right take turns.</summary>
    public float[] Listen(float seconds)
    {
        var heard = new List<float>();
        for (var i = 0; i < seconds * FrameRate; i++)
        {
            run.Step(1f / FrameRate);
            // Here a second lasts much less than one, and a worker unpacks what is new.
            SpinWait.SpinUntil(static () => !Sounds.Playing.Any(static source => source.Sound!.IsDecoding), 10000);
            Notice();
            device.Render(frame);
            heard.AddRange(frame);
        }
        return [.. heard];
    }

    /// <summary>Takes down what sounds now; listening does so by itself.</summary>
    public void Notice() =>
        names.UnionWith(Sounds.Playing.Where(static source => source.Voice is not null && source.Clip != null).Select(static source => source.Clip!.Name));

    /// <summary>What was noticed since the last question.</summary>
    public string[] TakeNames()
    {
        string[] taken = [.. names];
        names.Clear();
        return taken;
    }

    public static float Peak(float[] heard) => heard.Max(MathF.Abs);

    /// <summary>Mean loudness; 0 is as loud as can be.</summary>
    public static float Decibels(float[] heard) => 10f * MathF.Log10(heard.Sum(static s => s * s) / heard.Length + 1e-12f);

    public void Dispose() => Sounds.Device = null;
}
