using Engine;

namespace AreaTOD;

// Stand-in: no particles follow an area.
public class AreaEffect : Component;
