// Stand-in: mounts and weapons have no effects.
public class RideAndWeaponEffectHandler
{
    public static List<RideAndWeaponEffectHandler> allEffectHandler = [];
    public void HandleEffect(bool state, bool hideSelf) { }
}
