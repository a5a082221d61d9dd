using Engine;

// Stand-in: materials don't take their light from it.
public class ETA_DirectionalLight : Component;
