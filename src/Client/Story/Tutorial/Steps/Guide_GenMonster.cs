using System.Collections;
using Engine;
using static GlobalDefine;
using static UserBehaviorDefine;

namespace NewbieLogicScripts;

/// <summary>Creates the next characters that the player meets. The last ones are a boss and its second form.</summary>
public class Guide_GenMonster : ILogicImpl
{
    public enum GenMonsterType { CaiHua = 0, SecondWave = 1, ThirdWave = 2, FourthWave = 3, FiveWave = 4, RealBoss = 5 }
    public enum BossUseSkillStep { BiggerThanPercent = 0, EqualPercent = 1 }

    const int Entry = 287, SecondEntry = 439, Change = 50;
    const float ChangeSeconds = 0.2f;
    internal const int Caller = 4609;
    internal static readonly Vector3 cameraPlace = new(93.7f, 98.7f, 139.5f);
    internal static readonly Quaternion cameraTurn = Quaternion.FromEuler(14.10002f, 0.3f, 0f);
    static readonly Quaternion southward = Quaternion.FromEuler(0f, -180f, 0f), northward = Quaternion.FromEuler(0f, 0f, 0f);

    public GenMonsterType genMonsterType;
    public int[] skillInBigger50 = [282, 283];
    public float percentNum = 0.6f;
    public int FirstBossAttrID = 2368, SecondBossAttrID = 4595;
    BossUseSkillStep TickBossHpStep;
    ClientCha? bossCha;
    bool bHasFaNu;

    public override bool Excute(ILogicOwner logicOwner, DataContext? dataContext)
    {
        foreach (var milestone in Milestones) NewbieLogic.Report(milestone);
        if (!MonsterGenerator.Instance.Lives(out var monsters) || !monsters.GenHeap((int)genMonsterType)) DebugLogger.LogError($"The tutorial has no characters for the step '{genMonsterType}'.");
        if (genMonsterType != GenMonsterType.FiveWave)
        {
            logicOwner.PopCurrentLogicImplAndExcuteNextImpl();
            return true;
        }
        NewbieLogic.Report(EnumIndex.MainPlayerFightWithBoss);
        NewbieLogic.instance!.StartTask(TickToSecondShowBoss(logicOwner));
        return true;
    }

    EnumIndex[] Milestones => genMonsterType switch
    {
        GenMonsterType.SecondWave => [EnumIndex.GenerateFirstWaveMonster],
        GenMonsterType.ThirdWave => [EnumIndex.GenerateSecondWaveMosnter],
        GenMonsterType.FourthWave => [EnumIndex.GenerateThirdWave, EnumIndex.WaitThirdWaveToDie],
        _ => []
    };

    /// <summary>Waits until the boss has loaded, and then plays its entrance.</summary>
    IEnumerator TickToSecondShowBoss(ILogicOwner owner)
    {
        bossCha = FindBoss(FirstBossAttrID);
        if (bossCha == null)
        {
            owner.PopCurrentLogicImplAndExcuteNextImpl();
            yield break;
        }
        bossCha.SetChaRotation(southward, true, false);
        NewbieLogic.instance!.StartTask(TickToUseSkill());
        TickBossHpStep = BossUseSkillStep.BiggerThanPercent;
        bossCha.XinShouGuan_UserCheckCanUseSkill = TickBossUseSkill;
        while (bossCha != null && bossCha.visualManager is not { isMainModelBoneLoadFinish: true }) yield return Wait.Frame;
        if (bossCha != null) StepTools.UseSkill(bossCha, Entry, northward);
        owner.PopCurrentLogicImplAndExcuteNextImpl();
    }

    static ClientCha? FindBoss(int role)
    {
        var boss = StepTools.Find(role);
        if (boss == null) DebugLogger.LogError($"The tutorial's boss {role} is missing.");
        return boss;
    }

    /// <summary>
    /// Whether the boss can use a skill. While its health is high, it only uses two of its skills. Once its health is low, it stops using skills and
    /// changes its form.
    /// </summary>
    bool TickBossUseSkill(int skillId)
    {
        if (TickBossHpStep != BossUseSkillStep.BiggerThanPercent || !bossCha.Lives(out var boss)) return false;
        if (boss.hitPoint / boss.maxHitPoint > percentNum) return Array.IndexOf(skillInBigger50, skillId) >= 0;
        bHasFaNu = true;
        boss.XinShouGuan_UserCheckCanUseSkill = null;
        return false;
    }

    /// <summary>Replaces the boss with its second form while a cutscene is playing.</summary>
    IEnumerator TickToUseSkill()
    {
        while (!bHasFaNu)
        {
            if (bossCha == null) yield break;
            yield return Wait.Frame;
        }
        if (!bossCha.Lives(out var first)) yield break;
        var (oldGroup, hp) = (first.GetGroup, (int)first.hitPoint);
        first.XinShouGuan_UserCheckCanUseSkill = static _ => false;
        SceneObjHolder.Show(3, false);
        if (DramaAnimManager.Instance.Lives(out var stories))
        {
            stories.StartPlayCutScene(Change, -1);
            stories.OnCutSceneEnded = () => BeginAgain(hp, oldGroup);
        }
        if (MonsterGenerator.Instance.Lives(out var monsters)) monsters.GenHeap((int)GenMonsterType.RealBoss);
        if (FindBoss(SecondBossAttrID).Lives(out var second))
        {
            if (NewbieLogic.Player.Lives(out var player)) second.GetGroup = player.GetGroup;
            second.SetChaRotation(southward, true, false);
            second.XinShouGuan_UserCheckCanUseSkill = static _ => false;
        }
        ShowCaller(false);
        yield return Wait.Seconds(ChangeSeconds);
        if (first != null) ObjManager.Instance.RemoveObj(first.objID, 0f);
    }

    void BeginAgain(int hp, int oldGroup)
    {
        // The cutscene also ends when the scene is unloaded. In that case, the tutorial no longer exists.
        if (!NewbieLogic.instance.Lives(out var night)) return;
        night.secondGroupStart = true;
        if (StepTools.Find(SecondBossAttrID).Lives(out var boss))
        {
            boss.SetChaAtb((int)CharAtb.ChgAtb_HP, hp, false);
            boss.GetGroup = oldGroup;
            boss.XinShouGuan_UserCheckCanUseSkill = null;
            StepTools.UseSkill(boss, SecondEntry, northward);
        }
        SceneObjHolder.Show(1, false);
        SceneObjHolder.Show(2, true);
        if (SceneObjHolder.Get(2).Lives(out var burning)) burning.SetLayer(Layers.Number("CityCha"), wholeTree: true);
        SceneObjHolder.Show(3, true);
        if (MainCameraControl.Instance().Lives(out var control)) control.SetCameraTransformFixed(cameraPlace, cameraTurn);
        ShowCaller(true);
    }

    static void ShowCaller(bool isShown)
    {
        if (StepTools.Find(Caller).Lives(out var caller)) caller.Object.Active = isShown;
    }
}
