using Engine;

/// <summary>Records the sound output of the game.</summary>
sealed class SoundRecorder : IDisposable
{
    public const int Rate = 48000;
    const int FrameRate = 30;

    readonly OpenAlDevice device = OpenAlDevice.Open(toMemory: true)!;
    readonly Headless run;
    readonly float[] frame = new float[Rate / FrameRate * 2];
    readonly HashSet<string> names = [];

    public SoundRecorder(Headless run)
    {
        this.run = run;
        Sounds.Device = device;
    }

    /// <summary>Runs the game for the given time and returns the output, in which samples of the left and right channel alternate.</summary>
    public float[] Listen(float seconds)
    {
        var heard = new List<float>();
        for (var i = 0; i < seconds * FrameRate; i++)
        {
            run.Step(1f / FrameRate);
            // The game runs faster than real time here, so wait until new sounds have been decoded.
            SpinWait.SpinUntil(static () => !Sounds.Playing.Any(static source => source.Sound!.IsDecoding), 10000);
            Notice();
            device.Render(frame);
            heard.AddRange(frame);
        }
        return [.. heard];
    }

    /// <summary>Records the names of the sounds that are playing. <see cref="Listen"/> calls this every frame.</summary>
    public void Notice() =>
        names.UnionWith(Sounds.Playing.Where(static source => source.Voice is not null && source.Clip != null).Select(static source => source.Clip!.Name));

    /// <summary>Returns the names recorded since the last call.</summary>
    public string[] TakeNames()
    {
        string[] taken = [.. names];
        names.Clear();
        return taken;
    }

    public static float Peak(float[] heard) => heard.Max(MathF.Abs);

    /// <summary>Returns the mean loudness in decibels, where 0 is the maximum.</summary>
    public static float Decibels(float[] heard) => 10f * MathF.Log10(heard.Sum(static s => s * s) / heard.Length + 1e-12f);

    public void Dispose() => Sounds.Device = null;
}
