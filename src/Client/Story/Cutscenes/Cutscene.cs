using Engine;

// Stand-in: no cutscene plays.
public class Cutscene : Component
{
    public void Optimize() { }
}
