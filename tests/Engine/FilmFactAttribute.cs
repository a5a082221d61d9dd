/// <summary>Films are an extra: where ffmpeg is missing, the game does without them, and so do the tests.</summary>
public sealed class FilmFactAttribute : FactAttribute
{
    static readonly bool hasProgram = (Environment.GetEnvironmentVariable("PATH") ?? "").Split(Path.PathSeparator).Any(static folder => File.Exists(Path.Combine(folder, "ffmpeg")));

    public FilmFactAttribute()
    {
        if (!hasProgram) Skip = "ffmpeg isn't installed";
    }
}
