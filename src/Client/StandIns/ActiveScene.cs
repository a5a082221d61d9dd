using Engine;

namespace Games.Scene;

// Stand-in: there are no roots and no selection circle.
public class ActiveScene
{
    public SceneObject ClientChaRoot { get; set; } = null!;
    public void Update() { }
}
