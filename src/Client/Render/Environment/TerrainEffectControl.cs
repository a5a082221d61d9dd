using Engine;

// Stand-in: the ground stays dry.
public class TerrainEffectControl : Component
{
    public bool m_bEnabled;
    public void SetWetTerrainEffectEnable(bool enable) => m_bEnabled = enable;
}
