// Stand-in: there are no item events.
public class ItemEventMgr
{
    public void Update() { }
}
