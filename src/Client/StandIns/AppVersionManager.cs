using Engine;

// Stand-in: versions are not compared.
public class AppVersionManager : Component
{
    public int GetServerVersion() => 0;
}
