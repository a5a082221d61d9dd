using Engine;

// Stand-in: no effects hang on models; the points only have their owner.
public class HangingPoint : Component
{
    public ModelObjWLP? ownerModelObj;
    public void MoveEffectsTo(Transform bone) { }
}
