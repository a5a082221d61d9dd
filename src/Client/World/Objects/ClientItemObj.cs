/*
 * Runs a dropped item from its throw to its removal. InitObjAttr, InitItemRoleModel and
 * InitVisualManager build on each other in that order, each using an ID set by the one before.
 * OnWake and OnStart then prepare the throw, and UpdateMove advances one phase after another,
 * chosen by IsGrounded and IsBeginFly, which this class only ever sets to true. Owner has to be
 * set before the first frame, or the item is removed at once. Both endings pass through
 * OnReachOwner, which sends a request only after arrival.
 */
using System.Globalization;
using Engine;
using GCGame.Table;
using static GlobalDefine;

/// <summary>A dropped item. It jumps up, falls to the ground, lies there for a moment, and then flies to its owner.</summary>
public class ClientItemObj : ObjWLP
{
    public static int DefaultDropModelID = 1;
    public static float TotalLayOnGroundTime = 1.3f, RotationSpeed = 500f, FlyAcc = 30f, InitHeigth = 1f, InitFlySpeed = 5f;
    public static Vector3 FallDownGravity = new(0f, -55f, 0f);

    /// <summary>
    /// LongestLife covers all phases together and ends the item even if it never lands or never
    /// catches its owner.
    /// </summary>
    const float ThrowSpeed = 20f, LongestLife = 8f, OwnerChestHeight = 1.6f, NearEnough = 0.05f, PlateHeight = 1f;
    const int NameFont = 18;

    public ModelVisualManager? visualManager;
    /// <summary>
    /// ItemModelID selects the item row, which leads to the drop row through objAttrID. ObjModelID
    /// selects the role model and may be preset.
    /// </summary>
    public int ItemModelID, ObjModelID, ItemNum;
    public ObjWLP? Owner;
    public bool IsAutoRotate, IsGrounded, IsBeginFly;
    public Vector3 FallDownSpeed;
    /// <summary>
    /// FlySpeed copies InitFlySpeed at construction, so a later change to the static value affects
    /// only new items.
    /// </summary>
    public float FlySpeed = InitFlySpeed, LayOnGroundTime, curTime;
    public Transform? ModelObjTrans;
    public uint FallDownEffectGlobalID;
    public new string Name = "未知";
    public string Title = "";
    public UIHeadInfoHolder? headInfoHodler = new();

    public ClientItemObj() => objType = ObjType.OBJTYPE_ITEM;

    Tab_ItemBase? Item => TableManager.GetItemBaseByID(ItemModelID, 0);
    Tab_ItemDropModelAttr? Drop => TableManager.GetItemDropModelAttrByID(objAttrID, 0);

    public override bool InitObjAttr()
    {
        if (Item is not { } item) return false;
        // Items without a drop model of their own, meaning an ID below 1, share the default row.
        objAttrID = item.DropModelID < 1 ? DefaultDropModelID : item.DropModelID;
        if (Drop is not { } drop) return false;
        IsAutoRotate = drop.IsRotation;
        return true;
    }

    public bool InitItemRoleModel()
    {
        // A model ID of 1 or more that was set beforehand wins over the one in the drop row.
        if (ObjModelID < 1 && Drop is { } drop) ObjModelID = drop.ModelID;
        if (TableManager.GetRoleModelByID(ObjModelID, 0) is not { } model) return false;
        SetRadius(model.Radius);
        SetHeight(model.Height);
        // The layer changes only if the scene has a row with IsDyObstruct 0. Without a row it
        // stays as it is.
        if (TableManager.GetSceneInfoByID(GameManager.gameManager.RunningScene, 0) is { IsDyObstruct: 0 }) Object.SetLayer(Layers.Number("CityCha"), true);
        return true;
    }

    public bool InitVisualManager(SceneObject root)
    {
        visualManager = ModelVisualManager.CreateModelVisualManager(root, false);
        if (visualManager == null) return false;
        visualManager.Init(ObjModelID, 0, Profession.PROFESSION_INVALID, null);
        return true;
    }

    public bool SetEquipVisual(int[]? equipVisuals, ModelVisualManager.LoadMainBoneFinish? loadFinish, object? param1, object? param2, object? param3) =>
        visualManager != null && visualManager.SetEquipVisualWithMainBoneCbk(equipVisuals, loadFinish, param1, param2, param3);

    /// <summary>Returns a steep upward velocity in a random direction.</summary>
    public static Vector3 GenerateInitFallDownSpeed() => Quaternion.FromEuler(Dice.Range(-85, -78), Dice.Range(0, 360), 0f) * Vector3.Forward * ThrowSpeed;

    /// <summary>
    /// At a pitch of 80 degrees, the speed of 20 splits into about 19.7 up and 3.5 sideways. With
    /// the default gravity of 55, the item rises for about 0.36 seconds and gains about 3.5 in
    /// height.
    /// </summary>
    public override void OnWake() => FallDownSpeed = GenerateInitFallDownSpeed();

    public override void OnStart()
    {
        // Lifts the item first, because IsGround is already true at exactly ground height and
        // would end the fall in the first frame.
        Transform.Position += new Vector3(0f, InitHeigth, 0f);
        ModelObjTrans = Transform.Find("ModelObj");
        // Lowers the model by half its height, so that a model built up from its base spins about
        // its middle. AdjustPosAndRotation removes this offset on landing.
        if (ModelObjTrans != null) ModelObjTrans.LocalPosition = ModelObjTrans.LocalPosition with { y = -0.5f * GetHeight() };
        PlayFallDownEffect();
    }

    public override void OnFrame() => UpdateMove(Clock.Delta);

    public void UpdateMove(float deltaTime)
    {
        curTime += deltaTime;
        // The owner is tested in each frame, since the steps below rely on it and it can vanish
        // during the fall or the flight.
        if (curTime >= LongestLife || Owner == null)
        {
            OnReachOwner(false);
            return;
        }
        // The ground is tested before the movement, so the item may sink below it for one frame
        // until Land corrects the position.
        if (!IsGrounded && IsGround()) Land();
        if (!IsGrounded)
        {
            if (IsAutoRotate) AutoRotate(deltaTime);
            FallDown(deltaTime);
        }
        else if (!IsBeginFly)
        {
            LayOnGroundTime += deltaTime;
            if (LayOnGroundTime < TotalLayOnGroundTime) return;
            TakeOff();
            // Only the time beyond the rest goes into the flight. With 1.25 seconds on the ground
            // and a frame of 0.1, the total is 1.35, so the item flies for 0.05.
            deltaTime = LayOnGroundTime - TotalLayOnGroundTime;
        }
        // Not an else branch, so that the frame of the take-off already moves the item.
        if (IsBeginFly) FlyToOwerObj(deltaTime);
    }

    public bool IsGround()
    {
        var place = Transform.Position;
        return PathFinder.GetHeight(place.x, place.z) >= place.y;
    }

    public void FallDown(float deltaTime)
    {
        // The position has to be updated before the speed, because the formula uses the speed at
        // the start of the step. Rising at 20 with a step of 0.1, the item gains 2 - 0.275 =
        // 1.725, and its speed drops to 14.5.
        Transform.Position += FallDownSpeed * deltaTime + 0.5f * deltaTime * deltaTime * FallDownGravity;
        FallDownSpeed += FallDownGravity * deltaTime;
    }

    public void AutoRotate(float deltaTime) => Transform.Rotate(Vector3.One * (RotationSpeed * deltaTime), false);

    void Land()
    {
        IsGrounded = true;
        AdjustPosAndRotation();
        PlayDropSound();
        InitNameBord();
    }

    public void AdjustPosAndRotation()
    {
        var place = Transform.Position;
        // Sets the place again from x and z alone, discarding the height reached in the fall. The
        // spin and the model offset are then reset.
        SetPositionWLP(place.x, place.z);
        Transform.Rotation = Quaternion.Identity;
        if (ModelObjTrans != null) ModelObjTrans.LocalPosition = Vector3.Zero;
    }

    public void PlayDropSound()
    {
        if (Drop is { } drop && GameManager.gameManager.SoundManager.Lives(out var sounds)) sounds.PlaySoundEffect(drop.Sound, 1f);
    }

    public void InitNameBord()
    {
        if (headInfoHodler == null) return;
        // Appends the count, so three pieces of an item named Herb read "Herb*3". Without an item
        // row, the current Name is kept as the base.
        Name = string.Create(CultureInfo.InvariantCulture, $"{Item?.Name ?? Name}*{ItemNum}");
        headInfoHodler.CreateHeadInfo(Object, Name, SItemUnitClient.GetItemColor(Item?.Quality ?? 0), NameFont);
        headInfoHodler.UpdateHeadAttachDeltHeight(PlateHeight);
    }

    void TakeOff()
    {
        IsBeginFly = true;
        StopFallDownEffect();
        // The model is only scaled to zero, so the object itself remains to carry the fly effect
        // to the owner.
        HideModelObj();
        ReleaseHeadInfo();
        PlayFlyEffect();
    }

    public void FlyToOwerObj(float deltaTime)
    {
        var way = Owner!.Transform.Position + new Vector3(0f, OwnerChestHeight, 0f) - Transform.Position;
        // Speed grows before the step is taken. From 5, it reaches 20 after half a second, so the
        // item can catch a moving owner.
        FlySpeed += FlyAcc * deltaTime;
        var step = way.Normalised * (FlySpeed * deltaTime);
        // A zero vector has no direction to look in, so the rotation is kept in that case.
        if (way != Vector3.Zero) Transform.Rotation = Quaternion.Look(way);
        Transform.Position += step;
        // Compares the step with the distance before the move. With 0.40 left, a step of 0.36
        // falls short by 0.04 and counts as arrival, as does any step that overshoots.
        if (step.Length - way.Length >= -NearEnough) OnReachOwner(true);
    }

    /// <summary>
    /// Removes the item. If it has reached its owner, it is reported as picked up. Otherwise, the server gives it to the player without a request.
    /// </summary>
    public void OnReachOwner(bool needSend)
    {
        if (needSend)
        {
            var request = CG_PickUpItem.Take();
            request.WID = objID;
            request.Num = ItemNum;
            request.ModelID = ItemModelID;
            request.SendPacket();
        }
        DestroyItem();
    }

    public void DestroyItem() => ObjManager.Instance.RemoveObj(objID, 0);

    public void PlayFallDownEffect() => FallDownEffectGlobalID = Play(Drop?.FallDownEffectId ?? 0);
    public void PlayFlyEffect() => Play(Drop?.FlyEffectId ?? 0);

    /// <summary>
    /// Plays at the child named in the drop row, or at the item itself if there is no such name or
    /// child. Returns 0 without an effect manager. Only the fall effect's handle is kept, because
    /// only that effect is stopped here.
    /// </summary>
    uint Play(int effect)
    {
        if (!GameManager.gameManager.EffectManager.Lives(out var effects)) return 0;
        var point = Drop is { EffectPoint: { Length: > 0 } name } ? GlobalFunction.FindChildByName(Transform, name, true) : null;
        effects.PlayEffect(effect, point != null ? point.Object : Object, Vector3.Zero, Quaternion.Identity, float.MaxValue, out var playing);
        return playing;
    }

    public void StopFallDownEffect()
    {
        if (GameManager.gameManager.EffectManager.Lives(out var effects)) effects.StopEffect(FallDownEffectGlobalID);
    }

    public void HideModelObj()
    {
        if (ModelObjTrans != null) ModelObjTrans.LocalScale = Vector3.Zero;
    }

    public void ReleaseHeadInfo()
    {
        headInfoHodler?.ReleaseHeadInfo();
        // Clearing the field makes a second call do nothing. This matters because both TakeOff and
        // OnDestroyed call this method.
        headInfoHodler = null;
    }

    public override void OnDestroyed() => ReleaseHeadInfo();
}
