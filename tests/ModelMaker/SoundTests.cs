using ModelMaker;

namespace ModelMakerTests;

public class SoundTests
{
    [Fact]
    public void No_sound_clicks_or_is_cut_off()
    {
        foreach (var file in SoundStudio.Make())
        {
            int channels = BitConverter.ToInt16(file.Bytes, 22);
            float[] heard = [.. Enumerable.Range(0, (file.Bytes.Length - 44) / 2).Select(i => BitConverter.ToInt16(file.Bytes, 44 + i * 2) / 32768f)];
            float Step(int i) => MathF.Abs(heard[i] - heard[(i + heard.Length - channels) % heard.Length]);
            var average = MathF.Sqrt(Enumerable.Range(channels, heard.Length - channels).Average(i => Step(i) * Step(i)));

            Assert.InRange(heard.Max(MathF.Abs), 0.1f, 0.9f);
            // Compare the last sample with the first. A loop must not have an audible jump where it restarts, and other sounds must be silent at both
            // ends.
            for (var c = 0; c < channels; c++) Assert.True(Step(c) < 4 * average, $"{file.Path} has a step of {Step(c)} where others are {average}");
            // A sound that is played once must have faded out before its last few milliseconds.
            if (file.Path.StartsWith("sounds/effect/", StringComparison.Ordinal) || file.Path.StartsWith("sounds/UI/", StringComparison.Ordinal))
                Assert.True(heard[^300..^200].Max(MathF.Abs) < 0.0316f, $"{file.Path} is cut off at {heard[^300..^200].Max(MathF.Abs)}");
        }
    }
}
