/// <summary>A test that is skipped if ffmpeg is not installed. The game does not require it either.</summary>
public sealed class FilmFactAttribute : FactAttribute
{
    static readonly bool hasProgram = (Environment.GetEnvironmentVariable("PATH") ?? "").Split(Path.PathSeparator).Any(static folder => File.Exists(Path.Combine(folder, "ffmpeg")));

    public FilmFactAttribute()
    {
        if (!hasProgram) Skip = "ffmpeg is not installed";
    }
}
