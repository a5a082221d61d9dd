using LuaFramework;

/// <summary>A bar that shows the health of the selected target. A script controls its appearance.</summary>
public interface ITargetFrameLogic
{
    void ChangeTarget(ClientCha targetObj);
    void TargetClientChaHasDied(ClientCha target);
    bool IsSameTarget(ClientCha target);
    void ChangeHP(int nCurHP, int nMaxHP);
    void ChangePZ(int nCurPZ, int nMaxPZ);
    void CancelTarget();
}

/// <param name="scriptModule">The script module that is notified of the target's health and poise.</param>
public abstract class TargetBarModule(string scriptModule) : UIModule, ITargetFrameLogic
{
    readonly string isSameTarget = scriptModule + ".IsSameTarget", changeHP = scriptModule + ".ChangeHP", changePZ = scriptModule + ".ChangePZ";

    public void ChangeTarget(ClientCha targetObj) => Scripts.RaiseUIEvent(ModuleName, "ChangeTarget", targetObj);
    public bool IsSameTarget(ClientCha target) => Scripts.Call(isSameTarget, target) is [true, ..];
    public void ChangeHP(int nCurHP, int nMaxHP) => Scripts.Call(changeHP, nCurHP, nMaxHP);
    public void ChangePZ(int nCurPZ, int nMaxPZ) => Scripts.Call(changePZ, nCurPZ, nMaxPZ);
    public void TargetClientChaHasDied(ClientCha target) { }
    public void CancelTarget() { }
}

/// <summary>A target bar that has a single instance.</summary>
public abstract class TargetBarModule<T>(string scriptModule) : TargetBarModule(scriptModule) where T : TargetBarModule<T>
{
    protected static T? m_Instance;

    public override void OnWake()
    {
        m_Instance = (T)this;
        base.OnWake();
    }

    public override void OnDestroyed()
    {
        // Keep the instance if the next window of this type has already replaced this one.
        if (ReferenceEquals(m_Instance, this)) m_Instance = null;
        base.OnDestroyed();
    }
}

/// <summary>The frame for normal targets.</summary>
public class OneBloodBarLogic() : TargetBarModule<OneBloodBarLogic>("TargetFrameLogic")
{
    public static OneBloodBarLogic? Instance() => m_Instance;
}

/// <summary>The health bar for strong enemies, which has several layers.</summary>
public class MultiBloodBarLogic() : TargetBarModule<MultiBloodBarLogic>("MultiBloodBarLogic")
{
    public static MultiBloodBarLogic? Instance() => m_Instance;
}
