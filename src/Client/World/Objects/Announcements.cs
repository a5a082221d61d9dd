using Engine;

namespace SPacket.SocketInstance;

/// <summary>What a server may put into a scene, and where.</summary>
static class Announcements
{
    const int FaultsPerFrame = 20;

    static int faultFrame, faults;

    static Announcements() => GameStatics.EndWithGame(static () => faultFrame = faults = 0);

    static SceneMng Map => SceneMng.Instance;

    /// <summary>
    /// The scene's limit bounds the ids of the server, and with them how much stands in the scene; the ids above it are the client's.
    /// </summary>
    public static bool Allows(int id)
    {
        if (id >= 0 && (Map.iScnMaxObjNum <= 0 || id <= Map.iScnMaxObjNum)) return true;
        Complain($"The server announces object {id}, but this scene has {Map.iScnMaxObjNum} at most.");
        return false;
    }

    /// <summary>Nothing stands outside the map: nobody could walk from there.</summary>
    public static void KeepInMap(int id, ref float x, ref float z)
    {
        if (Map.MapWidth < 1 || x >= 0f && z >= 0f && x < Map.MapWidth && z < Map.MapDepth) return;
        Complain($"The server puts object {id} at ({x}, {z}), outside the map.");
        x = Maths.Clamp(x, 1f, Map.MapWidth - 1);
        z = Maths.Clamp(z, 1f, Map.MapDepth - 1);
        Navigation.FindNearestPassablePos(ref x, ref z);
    }

    /// <summary>Says so when an announcement came to nothing.</summary>
    public static void Check(bool made, int id, int kind)
    {
        if (!made) Complain($"The server announces object {id} of kind {kind}, which can't be made.");
    }

    /// <summary>Writing an error takes longer than making an object: of a flood only the beginning is written.</summary>
    public static void Complain(string fault)
    {
        if (faultFrame != Clock.Frame) (faultFrame, faults) = (Clock.Frame, 0);
        if (++faults <= FaultsPerFrame) DebugLogger.LogError(fault);
    }
}
