/// <summary>The system's temporary files lie in a folder of the test's own meanwhile: the sources themselves may lie in the usual one.</summary>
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
