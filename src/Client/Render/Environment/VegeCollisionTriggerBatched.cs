using Engine;

namespace VegetationCollision;

// Stand-in: grass bends for nobody.
public class VegeCollisionTriggerBatched : Component
{
    public bool CollisionEnable = true, MainPlayerOnly;
}
