/*
 * Ignores registrations and reports each character as outside the water, and not shallow.
 */
using Engine;

// Stand-in: nobody stands in water.
public class WaterArea : Component
{
    public void RegisterCharacter(Transform cha) { }
    public void UnRegisterCharacter(Transform cha) { }
    public virtual bool IsCharactorIn(Transform cha, out bool isShallow) => isShallow = false;
}
