using LuaFramework;

/// <summary>A bar that shows the health of the selected target. What it looks like is its script's business.</summary>
public interface ITargetFrameLogic
{
    void ChangeTarget(ClientCha targetObj);
    void TargetClientChaHasDied(ClientCha target);
    bool IsSameTarget(ClientCha target);
    void ChangeHP(int nCurHP, int nMaxHP);
    void ChangePZ(int nCurPZ, int nMaxPZ);
    void CancelTarget();
}

/// <param name="scriptModule">The script module that is told of the target's health and poise.</param>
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

/// <summary>One window of its kind is live.</summary>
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
        // The next window of this kind may stand already.
        if (ReferenceEquals(m_Instance, this)) m_Instance = null;
        base.OnDestroyed();
    }
}

/// <summary>The frame of an ordinary target.</summary>
public class OneBloodBarLogic() : TargetBarModule<OneBloodBarLogic>("TargetFrameLogic")
{
    public static OneBloodBarLogic? Instance() => m_Instance;
}

/// <summary>The bar of several layers for strong enemies.</summary>
public class MultiBloodBarLogic() : TargetBarModule<MultiBloodBarLogic>("MultiBloodBarLogic")
{
    public static MultiBloodBarLogic? Instance() => m_Instance;
}
