using ModelMaker;

namespace ModelMakerTests;

public class SoundTests
{
    [Fact]
    public void NothingClicksOrIsCutOff()
    {
        foreach (var file in SoundStudio.Make())
        {
            int channels = BitConverter.ToInt16(file.Bytes, 22);
            float[] heard = [.. Enumerable.Range(0, (file.Bytes.Length - 44) / 2).Select(i => BitConverter.ToInt16(file.Bytes, 44 + i * 2) / 32768f)];
            float Step(int i) => MathF.Abs(heard[i] - heard[(i + heard.Length - channels) % heard.Length]);
            var usual = MathF.Sqrt(Enumerable.Range(channels, heard.Length - channels).Average(i => Step(i) * Step(i)));

            Assert.InRange(heard.Max(MathF.Abs), 0.1f, 0.9f);
            // From the last sample to the first: the seam of what loops, and silence at both ends of the rest.
            for (var c = 0; c < channels; c++) Assert.True(Step(c) < 4 * usual, $"{file.Path} has a step of {Step(c)} where others are {usual}");
            // What plays once has died away before its end fades in some milliseconds.
            if (file.Path.StartsWith("sounds/effect/", StringComparison.Ordinal) || file.Path.StartsWith("sounds/UI/", StringComparison.Ordinal))
                Assert.True(heard[^300..^200].Max(MathF.Abs) < 0.0316f, $"{file.Path} is cut off at {heard[^300..^200].Max(MathF.Abs)}");
        }
    }
}
