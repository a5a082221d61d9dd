/*
 * Takes a character from its first use to its release and on to the next use. OnWake prepares the
 * helper objects, OnStart puts the character into the idle state at its shadow's position, and
 * InitObjAttr and InitChaRoleModel apply the table rows. OnCache and OnDestroyed both release it
 * through CleanUp. For another use, ClearDataForReuse has to run before InitClientChaForReUse: it
 * drops helpers that OnWake only creates if they are missing.
 */
using Engine;
using GCGame.Table;
using static GlobalDefine;

// Creates, reuses and releases characters.
public partial class ClientCha
{
    const float HighestStep = 0.5f, SteepestSlope = 90f;

    /// <summary>Also called when the character is reused.</summary>
    public override void OnWake()
    {
        objType = ObjType.OBJTYPE_CHA;
        // A node can be in one list at a time. The new one is in none until AutoHideChaHandler
        // adds it.
        visibleListNode = new LinkedListNode<ClientCha>(this);
        childCachedTransform = [];
        // Helpers that still exist are kept, as for a main player who enters the next scene. For
        // other characters, ResetForNextCharacter has removed them, so they get new ones.
        castManager ??= new CastManager(this);
        buffManager ??= new BuffManager(this);
        speechBubbleManager ??= new SpeechBubbleManager(this);
        if (mPathFinder == null)
        {
            mPathFinder = new PathFinder();
            mPathFinder.Init(this);
        }
        // Always replaced, because most flags count their users and old counts would carry over
        // into the next use. InitObjAttr sets its flags in the new manager, so it has to run after
        // this.
        chaStateFlagManager?.Dispose();
        chaStateFlagManager = ChaStateFlagManager.CreateChaStateFlagManager();
        InitAtb();
        AIInit();
        stateManager ??= new StateManager(this, RoleState.STATE_IDLE);
        NameStyle = TitleStyle = 0;
        isFakePlayer = false;
        clientDestroyType = ObjDestroyType.ObjDestroyType_Invalid;
        myPartner = myOwner = null;
        LastStopRunTime = Clock.Now;
    }

    void AIInit()
    {
        var at = Transform.Position;
        m_transCached = Transform;
        lastFindPathTime = 0f;
        stopTime = lastUseSkillTime = Clock.Now;
        lastUseSkillID = -1;
        fRadius = 0.4f;
        lastMovePos = lastCheckPos = at;
        // Only the ground position is taken over; the shadow keeps its own height.
        shadow.pos = new Vector3(at.x, shadow.pos.y, at.z);
    }

    /// <summary>Also called when the character is reused.</summary>
    public override void OnStart()
    {
        stateManager?.ChangeState(RoleState.STATE_IDLE, 0f, false);
        InitHeadInfo();
        if (bMainPlayer && visualManager != null && animationController != null) animationController.SetAnimationCullType(true);
        // A forced move controls the position while it lasts, so the character is not put back to
        // its shadow then.
        if (!forceMoving) SetPositionWLP(shadow.pos.x, shadow.pos.z);
    }

    /// <summary>Applies the properties from the character's table row. Online, attributes such as health come from the server.</summary>
    public override bool InitObjAttr()
    {
        // Without a table row, nothing is changed and the caller gets false.
        if (TableManager.GetRoleAttrByID(objAttrID, 0) is not { } row) return false;
        // The columns say what is forbidden and the flags what is allowed, hence the negations.
        // Since most flags count, this should run once for each flag manager; a second run would
        // add to the counts.
        EnableFlag(RoleFlagType.HITDOWN, !row.NoKnockDown);
        EnableFlag(RoleFlagType.ATTACK_FORCE_MOVE, !row.NoHitBack);
        EnableFlag(RoleFlagType.FLOAT, !row.NoHitFloat);
        EnableFlag(RoleFlagType.ROTATION, !row.NoTurnDir);
        EnableFlag(RoleFlagType.SHAKE, !row.NoShake);
        EnableFlag(RoleFlagType.CANHAVEDEBUFF, !row.NoDebuff);
        defaultWeaponVisualID = row.DefaultWeaponVisualID;
        bCanNoUseShadow = row.DisableFakeShadow;
        bIsCanSelect = row.TargetSelection != 0;
        bIsDeadFloat = row.DeadFloatPhysics != 0;
        bIsDeadBreakUp = row.DeadBreakUp != 0;
        // A ShowFace of 1 is enough for the target frame, as HasFace shows, but only 2 or more
        // makes a boss.
        bIsBoss = row.ShowFace > 1;
        aiCharacter = row.Character;
        if (!IsOnline) TakeAttributes(row);
        speechBubbleManager?.Init();
        return true;
    }

    void TakeAttributes(Tab_RoleAttr row)
    {
        m_Name = row.Name;
        SearchEnemDistance = row.VisableDis;
        // The table has one number each for health, mana and rage. It is used as both the value
        // and the maximum, so these start full, while PZ starts at 0.
        ReadOnlySpan<(CharAtb Atb, int Value)> values =
        [
            (CharAtb.ChgAtb_HP, row.HP), (CharAtb.ChgAtb_MaxHP, row.HP), (CharAtb.ChgAtb_MP, row.MP), (CharAtb.ChgAtb_MaxMP, row.MP),
            (CharAtb.ChgAtb_SP, row.RunSpeed), (CharAtb.ChgAtb_AP, row.AttackMin), (CharAtb.ChgAtb_FMAP, row.MagicMin),
            (CharAtb.ChgAtb_DP, row.Define), (CharAtb.ChgAtb_FMDP, row.MagicDefine), (CharAtb.ChgAtb_MaxPZ, row.PZ), (CharAtb.ChgAtb_PZ, 0),
            (CharAtb.ChgAtb_Dander, row.Dander), (CharAtb.ChgAtb_MaxDander, row.Dander), (CharAtb.ChgAtb_CritHit, row.Crihit),
            (CharAtb.ChgAtb_Toughness, row.Toughness), (CharAtb.ChgAtb_CritHitDamage, row.CrihitAddDamageCent),
            (CharAtb.ChgAtb_CritHitDerate, row.CrihitDecrateDamageCent), (CharAtb.ChgAtb_SkillMoveSpeedCent, 100),
        ];
        // The result is ignored, because false is normal for attributes such as attack and
        // defence, which are stored but have no case in Apply.
        foreach (var (atb, value) in values) SetChaAtb((int)atb, value, false);
    }

    /// <summary>Applies the size and other properties of the character's model. If no model is set, the default one is used.</summary>
    public bool InitChaRoleModel()
    {
        // The default is written to objModelID, so it remains set even if the model's own row is
        // missing and the method returns false.
        if (objModelID < 1 && TableManager.GetRoleAttrByID(objAttrID, 0) is { } attributes) objModelID = attributes.ModelId;
        if (TableManager.GetRoleModelByID(objModelID, 0) is not { } row) return false;
        chaCollisionRaduis = row.CollisionRadius;
        animationPath = row.AnimPath;
        modelPath = row.ResPath;
        objScale = row.Scale;
        chaRotationVel = row.RotationSpeed;
        beHitAudioID = row.GetDeadSoundbyIndex(1);
        controller = Get<Mover>();
        if (controller == null) controller = Object.Add<Mover>();
        FitBody(row, controller);
        // Must follow FitBody, which sets the height. The step is never higher than the body: a
        // body of 0.3 gets a step of 0.3 instead of 0.5.
        controller.StepOffset = MathF.Min(controller.Height, HighestStep);
        controller.SlopeLimit = SteepestSlope;
        if (!bMainPlayer && TableManager.GetSceneInfoByID(GameManager.gameManager.RunningScene, 0) is { IsDyObstruct: 0 })
            Object.SetLayer(Layers.Number("CityCha"), true);
        return true;
    }

    /// <summary>Adjusts the clickable size of the character to its mount.</summary>
    public void InitClickRadius(int roleModelID)
    {
        // Has no effect before InitChaRoleModel has set the controller, or if the model has no
        // table row.
        if (controller != null && TableManager.GetRoleModelByID(roleModelID, 0) is { } row) FitBody(row, controller);
    }

    void FitBody(Tab_RoleModel row, Mover body)
    {
        SetRadius(row.Radius);
        SetHeight(row.Height);
        body.Radius = row.Radius;
        body.Height = row.Height;
        // The centre is at half the height, so that the body stands on the character's origin: a
        // height of 2 is centred at 1 and reaches from 0 to 2.
        body.Center = new Vector3(0f, row.Height / 2f, 0f);
    }

    public override bool InitVisualManager(SceneObject root)
    {
        // An existing manager is kept and only dressed again, with the current default weapon and
        // profession.
        if (visualManager == null) visualManager = ModelVisualManager.CreateModelVisualManager(root, bMainPlayer);
        return visualManager != null && DressVisualManager(visualManager, defaultWeaponVisualID, chaProfession);
    }

    public override void InitVisualComponents()
    {
        base.InitVisualComponents();
        mountManager?.SeatRider();
    }

    /// <summary>
    /// Mounts are optional: until this is called, mountManager is null and IsOnMount returns false.
    /// </summary>
    public void InitMountManager() => mountManager ??= new MountMng(this);

    public void InitStateManager(int stateType, float stateTime)
    {
        stateManager ??= new StateManager(this, RoleState.STATE_IDLE);
        // The character first goes to idle, whatever it was doing, and then to the requested state
        // at the given time. A number below STATE_IDLE is raised to it.
        stateManager.ChangeState(RoleState.STATE_IDLE, 0f, false);
        stateManager.ChangeState((RoleState)Math.Max(stateType, (int)RoleState.STATE_IDLE), stateTime, true);
    }

    public void SetEquipVisualData(int[]? equipVisuals)
    {
        // The values are copied, so later changes to the caller's array have no effect here. A
        // shorter array leaves the remaining slots as they were, and null leaves all of them.
        if (equipVisuals != null) Array.Copy(equipVisuals, chaEquipVisual, Math.Min(equipVisuals.Length, chaEquipVisual.Length));
    }

    public override bool SetEquipVisual(int[]? equipVisuals, ModelVisualManager.LoadMainBoneFinish? delFinish, object? param1, object? param2, object? param3)
    {
        // Stored even if there is no model yet. The method then returns false, but the equipment
        // is not lost and can be applied once a model exists.
        SetEquipVisualData(equipVisuals);
        return ModelIsLoadingOrLoaded() && base.SetEquipVisual(equipVisuals, delFinish, param1, param2, param3);
    }

    /// <summary>Notifies the server that the scene is ready. The server then starts to send the objects nearby.</summary>
    public void InitScnOK()
    {
        var ready = CG_Init_ScnOK.Take();
        ready.InitScnRet = 0;
        ready.SendPacket();
        Scripts.Call("MissionManager.AskForMoJinPos");
    }

    public void SetMainPlayerNetSpeed()
    {
        NetSpeed = AIToolkit.GameTimer.instance.GetLag();
        Scripts.CallModule("ExpLogic", "GetWifiInfo", NetSpeed);
    }

    public void InitClientChaForReUse()
    {
        OnWake();
        OnStart();
    }

    /// <summary>
    /// Resets the character before it is reused. Each feature stores its values in a class of its own, which is replaced here. The name and the
    /// position are set later.
    /// </summary>
    public void ClearDataForReuse()
    {
        (ofPoints, ofStates, ofHits, ofForcedMoves, ofChase) = (new(), new(), new(), new(), new());
        // Only the classes replaced above reset themselves. A field declared directly in ClientCha
        // has to be reset here or in ResetForNextCharacter, otherwise the next character inherits
        // its value.
        chaRotationVel = 1500f;
        chaRotation = Quaternion.Identity;
        bIsCanSelect = true;
        targetObjID = targetNpcID = monsterUID = curLine_mainPlayer = lineMax_mainPlayer = -1;
        chaCollisionRaduis = 1f;
        charID = 1;
        clientChaRelationType = chaLevel = vipLevel = m_iGroup = atbSin = m_PKMode = m_GroupID = chaProfession = chaSex = targetChaID = 0;
        stateTimeBeforeInit = lockFrameTime = collisionShakeCurrTime = collisionShakeTotalTime = 0f;
        stateBeforeInit = RoleState.STATE_IDLE;
        (controller, clientCI, m_tongInfo, targetNPC) = (null, null, null, null);
        isClickNpc = isFakePlayer = bIsDeadFloat = bIsDeadBreakUp = bIsBoss = false;
        moveDir = lastFramePosition = collisionShakeDirection = collisionShakeOffset = Vector3.Zero;
        if (!bMainPlayer) ResetForNextCharacter();
    }

    /// <summary>Resets the values that must not pass to another character. The main player keeps them between scenes.</summary>
    void ResetForNextCharacter()
    {
        (ofSteering, ofSight, listeners) = (new(), new(), new());
        // New ones are created in OnWake.
        (stateManager, castManager, buffManager, speechBubbleManager) = (null, null, null, null);
        (methodGroupIDs, AIMustUseMethodGroupID, XinShouGuan_UserCheckCanUseSkill) = (null, 0, null);
        IsMoving = false;
        lastFace = lastSendDirection = myOwnerOldPostion = Vector3.Zero;
        // The shadow object itself is kept, so its speed has to be cleared separately.
        NetSpeed = shadow.speed = 0f;
        ResetAppearance();
    }

    /// <summary>Called when the character is removed from the object manager. Its body may remain visible for a while.</summary>
    public void OnWillDestroy(float delayTime)
    {
        HandleDissolveEffect(delayTime);
        // CleanUp only runs when the object is cached or destroyed, which can be later, so the
        // current skill has to be ended here.
        currMethod?.BreakMethod(true, true, false);
    }

    /// <summary>Releases everything that the character uses.</summary>
    void CleanUp()
    {
        if (IsOtherPlayer) RemoveListNode();
        CleanUpPartnerRelation();
        StopQingGong();
        // The && binds more tightly than the ||: the entity is removed for the main player in any
        // scene, but for characters that are not players only in a local copy scene.
        if (aiEntity != null && (bMainPlayer || !bPlayer && SceneMng.Instance.bLocalCopyScn)) AIToolkit.AIEnityManager.instance.RemoveEntity(aiEntity);
        EndTalkWithMe();
        headInfoHodler?.ReleaseHeadInfo();
        headInfoHodler = null;
        mountManager?.Dispose();
        mountManager = null;
        // Listeners are called while casts, buffs and flags still exist. The name plate and the
        // mount are already gone.
        onClientChaDestroyByEngine?.Invoke(this);
        castManager?.BreakCast(true);
        buffManager?.Dispose();
        chaStateFlagManager?.Dispose();
        // From here on, flags read as off and EnableFlag does nothing, until OnWake creates a new
        // manager.
        chaStateFlagManager = null;
        ClearBeAttackFlash();
        // OnWake only creates a path finder if there is none, so this makes the next use start
        // with a new one.
        mPathFinder = null;
        currMethod = null;
        standbyAnimation = Title = "";
        onShowStateChanged = null;
        if (partnerEffectGlobalID != 0 && GameManager.gameManager.EffectManager.Lives(out var effects)) effects.StopEffect(partnerEffectGlobalID);
        // Cleared because CleanUp can run again, for example when a cached character is destroyed
        // later. An ID of 0 means that there is no effect to stop.
        partnerEffectGlobalID = 0;
    }

    /// <summary>Called when the main player is kept for the next scene.</summary>
    public override void OnCache()
    {
        CleanUp();
        base.OnCache();
    }

    /// <summary>Also called when the character is returned to the pool.</summary>
    public override void OnDestroyed()
    {
        CleanUp();
        bIsInUse = false;
        base.OnDestroyed();
    }

    public void RemoveModelObj()
    {
        if (modelObj != null) DestroyNow(modelObj);
    }
}
