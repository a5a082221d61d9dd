using Engine;
using GCGame.Table;
using static GlobalDefine;

// Updates the player's data every frame and connects it to the character in each scene.
public partial class ClientCI
{
    const float HistorySeconds = 60f, LagSeconds = 30f, LongestUpdate = 3600f;
    const float PlayerSearchDistance = 20f;

    float m_delayTime, m_delayTimeHalf, delayTimeOneSecond, delayTimeHalfSecond;

    /// <summary>The character IDs of the players who attacked the main player. Each ID is both the key and the value.</summary>
    public readonly Dictionary<long, long> hatredInfoList = [];

    public void Update(float deltaTime)
    {
        if (deltaTime is not (>= 0f and <= LongestUpdate)) throw new ArgumentOutOfRangeException(nameof(deltaTime), deltaTime, $"The frame time must be from 0 to {LongestUpdate} seconds.");
        UpdateFastUse(deltaTime);
        SkillManager.Update(deltaTime);
        UpdateItemCDLogic(deltaTime);
        m_delayTime += deltaTime;
        m_delayTimeHalf += deltaTime;
        if (m_delayTimeHalf > LagSeconds && clientCha != null)
        {
            m_delayTimeHalf -= LagSeconds;
            clientCha.SetMainPlayerNetSpeed();
        }
        if (m_delayTime > HistorySeconds)
        {
            m_delayTime -= HistorySeconds;
            Scripts.Call("RelationDataManager.SaveChatHistory", GetClientCICharIDForLua());
        }
        Games.KRReward.RewardOnlieItemManager.Instance.OnlineTimes += Clock.Delta;
        for (delayTimeOneSecond += deltaTime; delayTimeOneSecond >= 1f; delayTimeOneSecond--) UpdateOneSecond();
        for (delayTimeHalfSecond += deltaTime; delayTimeHalfSecond >= 0.5f; delayTimeHalfSecond -= 0.5f) UpdateHalfSecond();
        UpdateUnitPosision();
        if (clientCha != null && clientCha.PathFinderIns is { } path && !path.IsAutoPath()) clientCha.ResetShadow();
    }

    void UpdateOneSecond() => cardManager.UpdateOneSecond();
    static void UpdateHalfSecond() => GameManager.gameManager.ItemEventMgr?.Update();

    /// <summary>Connects the data to the character that has just been created in the current scene.</summary>
    public void SetClientCha(ClientCha cha)
    {
        const int TreasureHunt = 97, HuntActivity = 33, Camp = 13, SwordScene = 196, SwordGuide = 57, Unlocked = 2;
        clientCha = cha;
        OnMainChaReady();
        int from = LoadingWindow.oldSceneID, to = LoadingWindow.NextSceneID;
        if (from == TreasureHunt && GlobalFunction.IsActivityBegin(HuntActivity)) ClientGroupManager.Instance.PlayerQuitGroup();
        if (to == Camp) cha.SetChaRotation(new Vector3(0f, 30f, 0f), true, false);
        if (from == SwordScene && TableManager.GetGreenWeaponUnlockStoryByID(1, 0) is { } story && GetFlag(story.UnlockFlag) == Unlocked)
            NewBieGuideManager.Instance.StartGuideGroup(SwordGuide);
        LoadingWindow.oldSceneID = to;
        Scripts.Call("ClientCI.OnMainChaReady", GameManager.gameManager.RunningScene);
    }

    public void OnMainChaReady()
    {
        if (!clientCha.Lives(out var cha)) return;
        if (SceneMng.Instance.bLocalCopyScn)
        {
            cha.ResetAtbs(iAtb);
            if (MonsterGenerator.Instance.Lives(out var monsters)) monsters.OnMainPlayerReady();
        }
        cha.InitScnOK();
        cha.SearchEnemDistance = PlayerSearchDistance;
        if (AutoSearchManager.instance.Lives(out var search)) search.OnMainPlayerReady();
        if (isAutoFighting) StopAutoFight();
        if (isAutoMining) StopAutoMining();
        EngineEffectsInterface.MainPlayerTrans = cha.cachedTransform;
    }

    /// <summary>Adds a player who attacked the main player in peace mode. The main player can then attack them without leaving that mode.</summary>
    public void AddHatred(long id)
    {
        if (clientCha != null && clientCha.GetPKMode == g_iPKMode_Peace) hatredInfoList.TryAdd(id, id);
    }

    public void RemoveHatred(long id) => hatredInfoList.Remove(id);
    public bool IsInHatredList(long id) => hatredInfoList.ContainsKey(id);

    /// <summary>Reports the start of the game to the platform, once.</summary>
    public void SendGameStartEvent()
    {
        var game = GameManager.gameManager;
        if (game.isSDKGameStart || !clientCha.Lives(out var cha)) return;
        game.isSDKGameStart = true;
        SDKCallback.Instance().GameStarted(GetClientCICharIDForLua(), cha.Name, cha.chaLevel, cha.TongInfo.tongName,
            (int)GetBigtAtb(CharBigAtb.ChgBigAtb_YuanBao), GetFlag(WlpFlag.VipLevel), nCreateTime);
    }
}
