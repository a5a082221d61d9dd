using Engine;

namespace Games.Scene;

// Stand-in: there are no roots and no selection circle.
public class ActiveScene
{
    public SceneObject? ChaRoot { get; set; }
    public void Update() { }
}
