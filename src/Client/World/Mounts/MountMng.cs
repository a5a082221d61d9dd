using System.Collections;
using Engine;
using GCGame.Table;
using static GlobalDefine;

/// <summary>A character's mount. The mount's model is a child of the character, whose own model is attached to the saddle.</summary>
public class MountMng(ClientCha rider)
{
    const string SaddleBone = "bone_guadian";
    const int FirstCart = 7, LastCart = 11, Carriage = 30, EscortTarget = 188, FreightBuff = 25, DearFreightBuff = 26, SafeBuff = 27;
    const float CartPlateHeight = 3f, RetryEvery = 1f;

    public int mountID, mountModelID;
    public ModelVisualManager? visualManager;
    public SceneObject? mountModelObj;
    public string animationPath = "", Name = "", Title = "";
    public ClipPlayer? modelAnimation;
    public AnimationController? animationController;
    public AnimationEventListener? animationEventListener;
    public UIHeadInfoHolder? HeadInfoLogic, Holder;

    /// <summary>Replaces the rider's own rotation speed if above 0.</summary>
    public float RotationSpeed;
    public ClientCha? clientCha = rider;
    bool isWeaponHidden, isEscort;

    /// <summary>The saddle bone and the riding animations, or null until the mount has loaded.</summary>
    Transform? saddle;
    Tab_MountModel? seat;

    public bool isOnMount => mountID > 0;

    /// <summary>Whether the mount is a cart in an escort. Carts have their own name plate.</summary>
    bool IsCart => mountID is >= FirstCart and <= LastCart;
    bool HidesWeapon => IsCart || mountID == Carriage;

    /// <param name="iMountID">The ID of the mount, or 0 to dismount.</param>
    public void MountHorse(int iMountID)
    {
        if (iMountID < 0 || iMountID == mountID && iMountID != 0) return;
        if (iMountID == 0)
        {
            MountDown();
        }
        else
        {
            mountID = iMountID;
            MountUp();
        }
        if (clientCha.Lives(out var cha) && cha.IsMainPlayer()) Scripts.Call("MenuGroupInMainLogic.MountUpDown", isOnMount);
    }

    public void MountUp()
    {
        DestroyMount();
        if (!clientCha.Lives(out var cha)) return;
        cha.headInfoHodler?.UpdateHeadAttachDeltHeight(0f);
        // The mount is created later, when the rider becomes visible.
        if (!cha.GetIsModelShow()) return;
        mountModelObj = new SceneObject("MountModelObj") { Layer = cha.Object.Layer };
        mountModelObj.Transform.SetParent(cha.cachedTransform, false);
        visualManager = ModelVisualManager.CreateModelVisualManager(mountModelObj, false);
        if (visualManager == null || TableManager.GetMountModelByID(mountID, 0) is not { } mount || TableManager.GetRoleModelByID(mount.ModelID, 0) is not { } model)
        {
            GiveUp();
            return;
        }
        mountModelID = mount.ModelID;
        (Name, RotationSpeed, animationPath) = (IsCart ? model.Name : "", model.RotationSpeed, model.AnimPath);
        if (IsCart) BeginEscort(cha);
        if (HidesWeapon) HideWeapon(cha, true);
        visualManager.Init(mountModelID, 0, Profession.PROFESSION_INVALID, null);
        visualManager.SetEquipVisualWithMainBoneCbk(new int[(int)EquipVisual.EQUIPVISUAL_MAX], LoadMountModelFinish, null, null, null);
    }

    /// <summary>Shows or hides the rider's weapon. Repeated calls are ignored, because each one that hides it must be matched by one that shows it.</summary>
    void HideWeapon(ClientCha cha, bool hide)
    {
        if (isWeaponHidden == hide) return;
        isWeaponHidden = cha.visualManager.Lives(out var body) && body.EnableEquipVisual(EquipVisual.EQUIPVISUAL_WEAPON, !hide) && hide;
    }

    /// <summary>Disables the next animation blend, which would look like a fall when mounting or dismounting.</summary>
    static void NotFade(ClientCha cha)
    {
        if (cha.animationController != null) cha.animationController.SetNextAnimNotFade(true);
    }

    void BeginEscort(ClientCha cha)
    {
        isEscort = true;
        if (!cha.IsEnbleFlag(RoleFlagType.ESCORT)) cha.EnableFlag(RoleFlagType.ESCORT, true);
        if (!cha.IsMainPlayer() || !cha.IsEnbleFlag(RoleFlagType.ESCORT) || !AutoSearchManager.instance.Lives(out var search)) return;
        var scene = GameManager.gameManager.RunningScene;
        if (TableManager.GetEscortWayByID(scene, 0) is not { InitX: >= 1, InitZ: >= 1 } way) return;
        var target = TableManager.GetMissionDictionaryByID(EscortTarget, 0)?.TypeParam ?? -1;
        search.SearchToTarget(scene, new Vector3(way.InitX, 0f, way.InitZ), 0, -1, target, ObjType.OBJTYPE_CHA, 1f, true, null, null, null);
    }

    void LoadMountModelFinish(ModelVisualManager manager, object? param1, object? param2, object? param3)
    {
        if (manager == null || mountID < 1)
        {
            GiveUp();
            return;
        }
        InitVisualComponents();
        if (!HangOnChaModel() || !clientCha.Lives(out var cha)) return;
        if (cha.GetCurrStateType() != RoleState.STATE_IDLE) cha.stateManager?.ChangeState(RoleState.STATE_IDLE, 0f, true);
        cha.InitClickRadius(mountModelID);
    }

    public void InitVisualComponents()
    {
        if (visualManager == null) return;
        modelAnimation = visualManager.Get<ClipPlayer>();
        animationController = visualManager.animController;
        animationEventListener = AnimationEventListener.CreateAnimationEventListener(visualManager.Object);
        if (animationEventListener != null) animationEventListener.InitAnimationEventListener(clientCha);
    }

    public bool HangOnChaModel()
    {
        if (TableManager.GetMountModelByID(mountID, 0) is not { } mount || visualManager == null || mountModelObj == null
            || !GlobalFunction.FindChildByName(visualManager.Transform, SaddleBone, true).Lives(out var found)
            || !clientCha.Lives(out var cha) || !cha.modelObj.Lives(out var body))
        {
            GiveUp();
            return false;
        }
        (saddle, seat) = (found, mount);
        ResetMaterialeffect();
        var scale = cha.chaProfession >= 1 ? mount.GetMountScalebyIndex(cha.chaProfession - 1) : 0f;
        visualManager.Transform.LocalScale = body.Transform.LocalScale * (scale > 0f ? scale : 1f);
        SeatRider();
        cha.headInfoHodler?.UpdateHeadAttachDeltHeight(0f);
        if (Name != "") ShowCartPlate(cha);
        NotFade(cha);
        return true;
    }

    /// <summary>Attaches the rider's model to the saddle. Also called when the model changes while riding.</summary>
    internal void SeatRider()
    {
        if (saddle != null && clientCha.Lives(out var cha) && cha.modelObj.Lives(out var body) && body.Transform.Parent != saddle)
            body.Transform.SetParent(saddle, true);
    }

    void ShowCartPlate(ClientCha cha)
    {
        Holder = new UIHeadInfoHolder();
        Holder.CreateHeadInfo(mountModelObj!, clientCha);
        Holder.UpdateHeadAttachDeltHeight(CartPlateHeight);
        Holder.RefreshNameBoardNotClientCha(NameBordType.Escort, Name, -1, SItemUnitClient.GetItemColor(mountID - 5), true);
        cha.headInfoHodler?.ChangeAttachPointToModel(1f);
        CheckEscortIcon();
    }

    /// <summary>Updates the icon that shows how valuable the cart's freight is and whether it is protected.</summary>
    public void CheckEscortIcon()
    {
        if (!clientCha.Lives(out var cha) || cha.buffManager is not { } buffs || !cha.IsEnbleFlag(RoleFlagType.ESCORT)) return;
        var status = buffs.HasBuff(DearFreightBuff) ? 3 : buffs.HasBuff(FreightBuff) ? 2 : 1;
        Holder?.RefreshEscortIcon(status, buffs.HasBuff(SafeBuff), true);
    }

    /// <summary>Applies the rider's material effects to the mount as soon as they are available.</summary>
    public void ResetMaterialeffect()
    {
        if (!clientCha.Lives(out var cha) || !mountModelObj.Lives(out var mount)) return;
        if (cha.materialeffectController is { } looks) looks.NotifyGameObjectAttached(mount);
        else cha.StartTask(AttachLater(mount));
    }

    IEnumerator AttachLater(SceneObject mount)
    {
        yield return Wait.Seconds(RetryEvery);
        if (mount != null && mount == mountModelObj) ResetMaterialeffect();
    }

    public void MountDown()
    {
        if (mountID == 0) return;
        mountID = 0;
        if (!clientCha.Lives(out var cha))
        {
            DestroyMount();
            return;
        }
        DestroyMount();
        NotFade(cha);
        mountModelID = 0;
        cha.InitClickRadius(cha.objModelID);
        cha.headInfoHodler?.UpdateHeadAttachDeltHeight(0f);
    }

    void EndEscort(ClientCha cha)
    {
        if (!isEscort) return;
        isEscort = false;
        if (cha.IsMainPlayer() && cha.IsEnbleFlag(RoleFlagType.ESCORT))
        {
            cha.EnableFlag(RoleFlagType.ESCORT, false);
            if (AutoSearchManager.instance.Lives(out var search)) search.StopSearch();
        }
        UIHeadInfoHolder.RefreshPKModel(cha);
        UIHeadInfoHolder.RefreshPKModel(ObjManager.Instance.PlayerCha);
    }

    void ReleasePlate(ClientCha? cha)
    {
        if (Holder == null) return;
        Holder.ReleaseHeadInfo();
        Holder = null;
        if (cha != null) cha.headInfoHodler?.ChangeAttachPointToChaRoot();
    }

    void GiveUp()
    {
        mountID = 0;
        DestroyMount();
    }

    /// <summary>Removes the mount. The rider's models are detached first, because they would be destroyed with it.</summary>
    void DestroyMount()
    {
        ReleasePlate(clientCha);
        if (clientCha.Lives(out var cha))
        {
            HideWeapon(cha, false);
            EndEscort(cha);
        }
        if (!mountModelObj.Lives(out var mount)) return;
        if (cha != null)
        {
            // During a model change, the rider's own hidden model is attached to the mount as well.
            if (cha.visualManager.Lives(out var own)) Lift(own.Object, mount, cha, cha.objScale);
            Lift(cha.modelObj, mount, cha, ShapeOf(cha)?.Scale ?? 1f);
            StandUp(cha);
            cha.materialeffectController?.NotifyGameObjectDetached(mount);
        }
        EngineObject.DestroyNow(mount);
        (mountModelObj, visualManager, modelAnimation, animationController, animationEventListener, saddle, seat) = (null, null, null, null, null, null, null);
    }

    static Tab_RoleModel? ShapeOf(ClientCha cha) => TableManager.GetRoleModelByID(cha.GetObjModelIDIncludeChangeModel(), 0);

    static void Lift(SceneObject? body, SceneObject mount, ClientCha cha, float scale)
    {
        if (body == null || !body.Transform.IsBelow(mount.Transform)) return;
        body.Transform.SetParent(cha.cachedTransform, false);
        body.Transform.SetLocal(Vector3.Zero, Quaternion.Identity, Vector3.One * scale);
    }

    /// <summary>Stops the riding animation, which would otherwise continue if the rider's next state has no animation.</summary>
    void StandUp(ClientCha cha)
    {
        if (seat is null || !cha.animationController.Lives(out var player) || player.currAnimationName is not { } clip
            || clip != seat.RideAnimIdle && clip != seat.RideAnimIdle02 && clip != seat.RideAnimRun) return;
        player.SetNextAnimNotFade(true);
        player.PlayAnimation(ShapeOf(cha)?.IdleAnim, wrapMode: WrapMode.Loop);
    }

    /// <summary>Shows the mount only while its rider is visible.</summary>
    public void ValidMountVisibleState()
    {
        if (!isOnMount || !clientCha.Lives(out var cha)) return;
        var isSeen = cha.GetIsModelShow() && cha.modelObj is { Active: true };
        if (mountModelObj.Lives(out var mount)) mount.Active = isSeen;
        else if (isSeen) MountUp();
    }

    public void Dispose() => MountDown();
}
