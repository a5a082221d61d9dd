using System.Collections;
using Engine;
using GCGame.Table;
using static GlobalDefine;

namespace NewbieLogicScripts;

/// <summary>
/// The tutorial ("the first night"), which the client runs by itself before a new character enters the server's world. It starts with a cutscene,
/// runs its script, and ends when the server takes over the character. Everything it changes is restored when its scene is unloaded.
/// </summary>
public partial class NewbieLogic : Component
{
    const int Opening = 35, EnvironmentFrames = 10, Rain = 1, Fair = -1;
    const int Weapon = (int)EquipVisual.EQUIPVISUAL_WEAPON, Armour = (int)EquipVisual.EQUIPVISUAL_ARMOR;
    const float MinHealth = 0.2f;
    internal const int FreezeBuff = 66;

    public static NewbieLogic? instance;

    public Environment_Sensor? environment_sensor;
    public readonly Dictionary<string, SceneObject?> allTagedObjs = [];
    public ILogicOwner? mainGroup, secondGroup;
    bool _secondGroupStart, bHasInitLogicHandler;
    (LoginData.PlayerRoleData Hero, int[] Visuals)? formerClothes;

    static NewbieLogic() => GameStatics.EndWithGame(static () => instance = null);

    internal static ClientCha? Player => ObjManager.Instance.PlayerCha.Lives(out var player) ? player : null;
    static LoginData.PlayerRoleData? Hero => GameManager.gameManager.PlayerDataPool.currentRoleData;

    internal static void Report(UserBehaviorDefine.EnumIndex milestone) => SDKCallback.Instance().gameEvent(milestone);

    /// <summary>Whether the second group of steps is running. Setting this to false also ends the group's current step.</summary>
    public bool secondGroupStart
    {
        get => _secondGroupStart;
        set
        {
            _secondGroupStart = value;
            if (value) secondGroup?.StartExcute();
            else secondGroup?.PopCurrentLogicImplAndExcuteNextImpl();
        }
    }

    public override void OnWake()
    {
        Report(UserBehaviorDefine.EnumIndex.EnterNewbieCopyScene);
        ClientNetMng.GetInstance().CreateMainClientCI().InitWhenCreate();
        DressHero();
        Report(UserBehaviorDefine.EnumIndex.PlayCutSceneWalk);
        if (!DramaAnimManager.Instance.Lives(out var stories))
        {
            InitAll();
            return;
        }
        stories.StartPlayCutScene(Opening, -1);
        stories.OnCutSceneEnded = InitAll;
    }

    /// <summary>Puts on the tutorial's equipment. It is set in the stored character data, because cutscenes read it from there.</summary>
    void DressHero()
    {
        if (Hero is not { } hero) return;
        formerClothes = (hero, [.. hero.chaEquipVisual]);
        if (CreateMainPlayerLogic.RoleOf(GCGame.Utils.GetProfessionID(hero.ModelVisualID)) is not { } role) return;
        (hero.chaEquipVisual[Armour], hero.chaEquipVisual[Weapon]) = (role.EquipArmor, role.EquipWeapon);
    }

    public void InitAll()
    {
        StartTask(nameof(DisableGlobalTOD));
        instance = this;
        TakeTagged(Guide_Shijian.tagName);
        if (TakeTagged(Guide_Camera.tagName).Lives(out var flight))
        {
            if (flight.GetInTree<Camera>(true).Lives(out var eye)) eye.Enabled = true;
            flight.Active = false;
        }
        (mainGroup, secondGroup) = (new LogicGroup(), new LogicGroup());
        new CreateMainPlayerLogic().Excute();
        FreezePlayer();
        // If there is no character, end the tutorial immediately, because it cannot be played.
        mainGroup.Init("mainGrop", Player != null ? MainSteps() : [new Guide_ExitNewbieCopyScene()]);
        secondGroup.Init("secondGroup", SecondSteps());
        Environment_Handler.InitEnterScenePosition();
        GameManager.gameManager.ValidClientNetType();
        environment_sensor = new Environment_Sensor();
        mainGroup.StartExcute();
        bHasInitLogicHandler = true;
    }

    SceneObject? TakeTagged(string tag)
    {
        var found = Environment_Handler.FindObjByTag(tag);
        if (found == null) DebugLogger.LogError($"The tutorial's scene has no object with the tag '{tag}'.");
        return allTagedObjs[tag] = found;
    }

    internal static void FreezePlayer()
    {
        if (Player.Lives(out var player)) player.buffManager?.AddBuff(BuffFactory.CreateBuff(FreezeBuff, player, -1f));
    }

    internal static void FreePlayer()
    {
        if (Player.Lives(out var player)) player.buffManager?.RemoveBuff(FreezeBuff, true);
    }

    public override void OnFrame()
    {
        if (!bHasInitLogicHandler) return;
        KeepAlive();
        mainGroup!.Update();
        if (_secondGroupStart) secondGroup!.Update();
    }

    /// <summary>Restores some health when it gets low so that the player cannot die.</summary>
    static void KeepAlive()
    {
        if (Player is { maxHitPoint: > 0f } player && player.hitPoint / player.maxHitPoint < MinHealth)
            ClientCI.GetClientCI()?.SetAtb((int)CharAtb.ChgAtb_HP, (int)(player.maxHitPoint / 2f), -1);
    }

    public void OnEvent(Environment_Sensor.Environment_Sensor_Type sensor_type)
    {
        mainGroup?.OnEvent(sensor_type);
        if (_secondGroupStart) secondGroup?.OnEvent(sensor_type);
    }

    /// <summary>Keeps the weather fine until the player can move.</summary>
    public IEnumerator DisableGlobalTOD()
    {
        for (var left = EnvironmentFrames; left > 0 && EngineEffectsInterface.GetAreaTODManager() == null; left--) yield return Wait.FrameEnd;
        SwitchWeather(Fair);
    }

    public void EnableGlobalTOD()
    {
        SwitchWeather(Rain);
        StopTask(nameof(DisableGlobalTOD));
    }

    static void SwitchWeather(int to)
    {
        if (!EngineEffectsInterface.GetAreaTODManager().Lives(out var environment)) return;
        foreach (var weather in environment.m_GlobalTODs)
            if (weather != null) weather.ManualSwitch = to;
    }

    public override void OnDestroyed()
    {
        Scripts.CallModule("PlayerFrameLogic", "NewbieSceneShowUI");
        UIManager.CloseUI(UIInfo.NewBieSkillBarRoot);
        formerClothes?.Hero.UpdateChaEquipVisual(formerClothes.Value.Visuals);
        NewbiePlayEffect.ClearAllSceneEffectGroup();
        LeaveStep();
    }

    /// <summary>Restores everything that a step may have changed, because the scene can be unloaded during any step.</summary>
    void LeaveStep()
    {
        Clock.Scale = 1f;
        if (UIManager.Instance.Lives(out var windows)) windows.HandleLayerFunction(LayerFunctionType.ShowLayer, UIPathData.UIType.TYPE_BASE);
        HeadInfoManager.ShowOrHideNameBoard(true);
        if (!bHasInitLogicHandler) return;
        environment_sensor!.RemoveEvent(Environment_Sensor.Environment_Sensor_Type.Sensor_GuideGroupEnded);
        environment_sensor.RemoveEvent(Environment_Sensor.Environment_Sensor_Type.Sensor_StoryDialogEnded);
        NewBieGuideManager.Instance.StopGuideGroup();
    }
}
