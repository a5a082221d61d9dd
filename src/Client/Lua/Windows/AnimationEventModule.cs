using Engine;

namespace LuaFramework;

/// <summary>Tells the scripts of events that animation clips carry.</summary>
public class AnimationEventModule : Component
{
    public string ModuleName = "";

    public void SendAnimationEvent(int type)
    {
        var lua = LuaManager.GetInstance();
        if (lua != null)
            lua.SendEvent("AnimationEvent", ModuleName, type);
    }
}
