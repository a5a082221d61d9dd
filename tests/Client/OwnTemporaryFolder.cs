/// <summary>Sets a separate folder for temporary files during a test. The default folder may contain the source code.</summary>
sealed class OwnTemporaryFolder : IDisposable
{
    const string Variable = "TMPDIR";
    readonly string? former = Environment.GetEnvironmentVariable(Variable);
    readonly string folder = Directory.CreateTempSubdirectory("own-").FullName;

    public OwnTemporaryFolder() => Environment.SetEnvironmentVariable(Variable, folder);

    public void Dispose()
    {
        Environment.SetEnvironmentVariable(Variable, former);
        Directory.Delete(folder, recursive: true);
    }
}
