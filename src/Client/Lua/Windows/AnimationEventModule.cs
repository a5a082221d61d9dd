using Engine;

namespace LuaFramework;

/// <summary>Notifies the scripts of events in animation clips.</summary>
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
