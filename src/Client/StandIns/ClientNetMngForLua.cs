using Engine;

// Stand-in: scripts send nothing.
public class ClientNetMngForLua : Component;
