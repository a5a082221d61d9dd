using Engine;

// Stand-in: nobody flies.
public class QingGongControl : Component
{
    public string animationBegin = "", animationFly = "", animationEnd = "";
    public void Begin(ClientCha cha, Vector3 destination, float height, float time, float gravity, Vector3 addSpeed, int currID, int nextID, int direction) { }
    public void Stop() { }
}
