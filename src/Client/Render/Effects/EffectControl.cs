using Engine;
using GCGame.Table;

// Stand-in: an effect ends at once and is never used again.
public class EffectControl : Component
{
    public Tab_Effects? effectsTab;
    public HangingPoint? onwerHangingPoint;

    public void Stop(bool forceDestroy = false)
    {
        if (onwerHangingPoint != null) onwerHangingPoint.RemoveEffect(this);
        onwerHangingPoint = null;
        Destroy(Object);
    }
}
