using Engine;

// Stand-in: the HUD doesn't open.
public class MainUILogic : Component
{
}
