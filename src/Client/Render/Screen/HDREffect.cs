using Engine;

// Stand-in: bright places don't glow.
public class HDREffect : Component;
