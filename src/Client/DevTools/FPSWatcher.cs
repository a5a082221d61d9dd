using Engine;

// Stand-in: frames are not counted.
public class FPSWatcher : Component;
