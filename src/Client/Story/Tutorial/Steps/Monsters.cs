using System.Collections;
using Engine;
using static NewbieLogicScripts.Environment_Sensor;

namespace NewbieLogicScripts;

// Steps that control monsters and other characters.

public class Guide_GenYunShi : ShortStep
{
    const int Falls = 67;

    public int roleAttrId, aiGroup;
    public Vector3 pos;
    public Quaternion rotation;

    protected override void Do()
    {
        if (MonsterGenerator.Instance.Lives(out var monsters)) monsters.GenMonster(new GenMonsterInfo(roleAttrId, pos, rotation, aiGroup, false, false));
        if (StepTools.Find(roleAttrId).Lives(out var cha)) cha.buffManager?.AddBuff(BuffFactory.CreateBuff(Falls, cha));
    }
}

public class Guide_RemoveCha : ShortStep
{
    public int roleAttrId;

    protected override void Do()
    {
        foreach (var cha in StepTools.Everybody)
            if (cha.objAttrID == roleAttrId) ObjManager.Instance.RemoveObj(cha.objID, 0f);
    }
}

public class Guide_AddFrezzBuff : ShortStep
{
    public int exceptAttrId, buffId;

    protected override void Do()
    {
        if (!NewbieLogic.Player.Lives(out var player)) return;
        foreach (var cha in StepTools.Everybody)
        {
            if (cha.objAttrID == exceptAttrId) continue;
            cha.stateManager?.ChangeState(GlobalDefine.RoleState.STATE_IDLE, 0f, false);
            cha.buffManager?.AddBuff(BuffFactory.CreateBuff(buffId, player, -1f));
        }
    }
}

public class Guide_RemoveFrezzBuff : ShortStep
{
    public int exceptAttrId, buffId;

    protected override void Do()
    {
        foreach (var cha in StepTools.Everybody)
            if (cha.objAttrID != exceptAttrId) cha.buffManager?.RemoveBuff(buffId, true);
    }
}

public class Guide_SlowDownAnimationSpeed : ShortStep
{
    public int BossAttrId;
    public float slowDownPercent;

    protected override void Do()
    {
        if (StepTools.Find(BossAttrId) is { animationController: { currAnimationState: { } playing } }) playing.Speed = slowDownPercent;
    }
}

/// <summary>Ends when at most the given number of characters are left, including the player.</summary>
public class Guide_WaitAllMonsterToDie : ILogicImpl
{
    public int aliveCount = 1;
    public ILogicImpl? logicImpl;
    public Action<int, Guide_WaitAllMonsterToDie>? TickMonsterNum;
    TaskHandle? tickCoroutine;

    public override bool Excute(ILogicOwner logicOwner, DataContext? dataContext)
    {
        logicImpl?.Excute(logicOwner, dataContext);
        StopCounting();
        tickCoroutine = NewbieLogic.instance!.StartTask(IsHappen(logicOwner));
        return true;
    }

    IEnumerator IsHappen(ILogicOwner owner)
    {
        while (ObjManager.Instance.allClientChaIdInScene.Count is var count && count > aliveCount)
        {
            TickMonsterNum?.Invoke(count, this);
            yield return Wait.Frame;
        }
        owner.PopCurrentLogicImplAndExcuteNextImpl();
    }

    void StopCounting()
    {
        if (NewbieLogic.instance.Lives(out var night)) night.StopTask(tickCoroutine);
    }

    public override void OnEvent(ILogicOwner logicOwner, Environment_Sensor_Type sensor_type) => logicImpl?.OnEvent(logicOwner, sensor_type);

    public override void Release(ILogicOwner logicOwner)
    {
        logicImpl?.Release(logicOwner);
        StopCounting();
    }
}

public class Guide_WatchHP : ILogicImpl
{
    public int attrId;
    public float hpPercent;
    ClientCha? targetCha;

    public override bool Excute(ILogicOwner logicOwner, DataContext? dataContext)
    {
        targetCha = StepTools.Find(attrId);
        NewbieLogic.instance!.StartTask(Watch(logicOwner));
        return true;
    }

    IEnumerator Watch(ILogicOwner owner)
    {
        while (targetCha.Lives(out var cha) && cha.hitPoint / cha.maxHitPoint > hpPercent) yield return Wait.Frame;
        owner.PopCurrentLogicImplAndExcuteNextImpl();
    }
}

public class WaitForMainPlayerToCreateOk : ILogicImpl
{
    public override bool Excute(ILogicOwner logicOwner, DataContext? dataContext)
    {
        NewbieLogic.instance!.StartTask(Watch(logicOwner));
        return true;
    }

    static IEnumerator Watch(ILogicOwner owner)
    {
        while (NewbieLogic.Player is not { visualManager: { isMainModelBoneLoadFinish: true } }) yield return Wait.Frame;
        owner.PopCurrentLogicImplAndExcuteNextImpl();
    }
}
