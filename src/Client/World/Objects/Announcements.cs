using Engine;

namespace SPacket.SocketInstance;

/// <summary>Checks the objects that a server adds to a scene.</summary>
static class Announcements
{
    const int FaultsPerFrame = 20;

    static int faultFrame, faults;

    static Announcements() => GameStatics.EndWithGame(static () => faultFrame = faults = 0);

    static SceneMng Map => SceneMng.Instance;

    /// <summary>
    /// Whether the server may use an object ID. The scene's limit applies to the IDs and therefore also to the number of objects. Higher IDs are
    /// reserved for the client.
    /// </summary>
    public static bool Allows(int id)
    {
        if (id >= 0 && (Map.iScnMaxObjNum <= 0 || id <= Map.iScnMaxObjNum)) return true;
        LogFault($"The server sent object {id}, but the highest ID in this scene is {Map.iScnMaxObjNum}.");
        return false;
    }

    /// <summary>Moves a position outside the map back into it, because characters cannot walk there.</summary>
    public static void KeepInMap(int id, ref float x, ref float z)
    {
        if (Map.MapWidth < 1 || x >= 0f && z >= 0f && x < Map.MapWidth && z < Map.MapDepth) return;
        LogFault($"The server placed object {id} at ({x}, {z}), which is outside the map.");
        x = Maths.Clamp(x, 1f, Map.MapWidth - 1);
        z = Maths.Clamp(z, 1f, Map.MapDepth - 1);
        Navigation.FindNearestPassablePos(ref x, ref z);
    }

    /// <summary>Logs an error if an object could not be created.</summary>
    public static void Check(bool made, int id, int kind)
    {
        if (!made) LogFault($"Cannot create object {id} of type {kind} from the server.");
    }

    /// <summary>
    /// Logs an error, up to a maximum number per frame. Logging is slower than creating objects, so a flood of invalid ones would block the game.
    /// </summary>
    public static void LogFault(string fault)
    {
        if (faultFrame != Clock.Frame) (faultFrame, faults) = (Clock.Frame, 0);
        if (++faults <= FaultsPerFrame) DebugLogger.LogError(fault);
    }
}
