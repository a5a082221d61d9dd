using Engine;

namespace AreaTOD;

// Stand-in: lightmaps don't change.
public class DLSSystem : Component
{
    public void switchDLS(bool enable) { }
}
