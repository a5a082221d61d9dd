using Engine;

// Stand-in: nothing happens where the wolves wait.
public class FBCSLWAnimationTrigger : Component
{
    public float Distance { get; private set; }
    public Vector3 Point { get; private set; }

    public void Set(float distance, Vector3 point) => (Distance, Point) = (distance, point);
}
