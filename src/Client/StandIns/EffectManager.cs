using Engine;

// Stand-in: no effects are pooled.
public class EffectManager : Component
{
    public void RemoveAllEffectFromPool(bool notMainPlayer) { }
}
