/// <summary>The system's temporary files lie in a folder of the test's own meanwhile: the sources themselves may lie in the usual one.</summary>
internal sealed class OwnTemporaryFolder : IDisposable
{
    private const string Variable = "TMPDIR";
    private readonly string? former = Environment.GetEnvironmentVariable(Variable);
    private readonly string folder = Directory.CreateTempSubdirectory("own-").FullName;

    public OwnTemporaryFolder() => Environment.SetEnvironmentVariable(Variable, folder);

    public void Dispose()
    {
        Environment.SetEnvironmentVariable(Variable, former);
        Directory.Delete(folder, recursive: true);
    }
}
