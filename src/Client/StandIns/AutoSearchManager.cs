using Engine;

// Stand-in: nothing is searched.
public class AutoSearchManager : Component
{
    public void StopSearch() { }
}
