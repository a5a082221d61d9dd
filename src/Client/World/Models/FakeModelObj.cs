/*
 * Creates models for windows and controls their camera, light, position and rotation. Both
 * creation methods get the object from ObjManager, colour it in Dyed and then call InitCamera,
 * which selects the shared camera or the model's own. Only CreateFakeModelRT also makes a texture
 * and directs the camera to it. The last selected camera, the light and the default position and
 * size are static, so a change made for one model affects the others. AdjustModelPos moves the
 * object itself, while SetLocalPos, SetRotate and Rotate act on its child ModelObj and do nothing
 * while that is missing.
 */
using Engine;
using GCGame.Table;
using WidgetKit;
using static GlobalDefine;

/// <summary>A 3D model in a window. It is drawn by a camera that all windows share, or by its own camera into a texture.</summary>
public partial class FakeModelObj : ModelObjWLP
{
    const string CameraName = "Camera-FakeModel";
    /// <summary>
    /// Side lengths of the texture in pixels: the one for quality 0, and the upper limit at quality
    /// level VeryLow.
    /// </summary>
    const int SmallestSide = 512, LargestSideOfWeakDevices = 1024;

    // Predefined positions and camera sizes, which scripts use.
    public static Vector3 FakeModelLocalPosNineTripod = new(930f, 0f, 700f), FakeModelLocalPosMount = new(387f, 368f, 0f);
    public static Vector3 FakeModelLocalPosForRevival = new(-76f, -94f, 0f), FakeModelLocalPosForOtherPlayer = new(-74f, -32f, 0f);
    public static Vector3 FakeModelDefaultLocalPos;
    public static float FakeModelCameraSizeForNineTripod = 1.6f, FakeModelCameraSizeForMount = 5.2f, FakeModelCameraSizeForRevival = 1.5f;
    /// <summary>
    /// Overwritten by SetCameraSize and SetDefaultCameraSize, and set back to 2.2 when the game
    /// ends.
    /// </summary>
    public static float FakeModelDefaultCameraSize = 2.2f;

    /// <summary>
    /// The camera of the model for which InitCamera ran last, not necessarily that of the model in
    /// view.
    /// </summary>
    static Camera? m_FakeModelCamera;
    static Light? FakeLight;

    /// <summary>
    /// Set by CreateFakeModelRT and owned by this model, which destroys it in OnDestroyed. Null for
    /// models that use the shared camera.
    /// </summary>
    public RenderTexture? FakeModelObjRT;
    public Camera? FakeModelCamera;
    public CapsuleCollider? capsuleCollider;
    public int objProfession, objDefaultWeaponVisualID;
    public DragSpin? spinWithMouse;
    public List<EventBinding> onClick = [];
    /// <summary>
    /// Null until SetAutoRotation is called, and OnFrame does not turn the model before then.
    /// </summary>
    Transform? modelTransform;
    Vector3 rotationVec;
    float rotationSpeed;

    /// <summary>
    /// Static fields outlive the scene objects, so without this reset the next game would begin
    /// with the old camera and light and with positions still reserved.
    /// </summary>
    static FakeModelObj() => GameStatics.EndWithGame(static () =>
    {
        (m_FakeModelCamera, FakeLight, FakeModelDefaultLocalPos, FakeModelDefaultCameraSize) = (null, null, Vector3.Zero, 2.2f);
        ForgetPlaces();
    });

    Tab_RoleModel? RowOf(int roleModelID) => roleModelID > 0 ? TableManager.GetRoleModelByID(roleModelID, 0) : null;
    /// <summary>
    /// Searched for on each access, so a child that is loaded or replaced later is found as well.
    /// </summary>
    Transform? Body => Transform.Find("ModelObj");

    /// <summary>Creates a model that is drawn by the shared camera.</summary>
    public static SceneObject? CreateFakeModel(int[] equipVisual, int profesion, int roleModelID, int roleAttrID, string objName, uint fashionHairColor, uint fashionEquipColor)
    {
        if (!Dyed(ObjManager.Instance.CreateFakeModel(equipVisual, profesion, roleModelID, roleAttrID, objName), fashionHairColor, fashionEquipColor).Lives(out var model))
            return null;
        model.InitCamera(false);
        SetFakeLightDir(Vector3.Zero);
        return model.Object;
    }

    /// <summary>Creates a model that is drawn into <see cref="FakeModelObjRT"/>. Returns null if no more models can be added.</summary>
    /// <param name="quality">The quality level. Each level doubles the width and height of the texture.</param>
    /// <param name="orthographicSize">Half of the height that the camera shows, or 0 for the default.</param>
    public static FakeModelObj? CreateFakeModelRT(int[] equipVisual, int profesion, int roleModelID, int roleAttrID, string objName, uint fashionHairColor,
        uint fashionEquipColor, uint quality, float orthographicSize)
    {
        if (!Dyed(ObjManager.Instance.CreateFakeModelRT(equipVisual, profesion, roleModelID, roleAttrID, objName), fashionHairColor, fashionEquipColor).Lives(out var model))
            return null;
        model.InitCamera(true);
        // Must follow InitCamera, which makes this model's camera the static one. Unlike
        // SetCameraSize, this leaves the default size for other models unchanged.
        if (orthographicSize != 0f && m_FakeModelCamera != null) m_FakeModelCamera.OrthographicSize = orthographicSize;
        // There is one light for all models, so the direction set for the newest model also
        // applies to those already shown.
        SetFakeLightDir(new Vector3(0f, 180f, 0f));
        model.FakeModelObjRT = NewPicture(quality);
        // Also activates and enables the camera, so the texture has to exist by now.
        model.SetCameraTargetRendarTex(model.FakeModelObjRT);
        return model;
    }

    static FakeModelObj? Dyed(SceneObject? root, uint hair, uint clothes)
    {
        if (root == null) return null;
        if (!root.Get<FakeModelObj>().Lives(out var model))
        {
            // The caller gets only null and could not remove the object itself, so it would stay
            // in the scene.
            Destroy(root);
            return null;
        }
        model.SetFashionHairColor(hair);
        model.SetFashionEquipColor(clothes);
        return model;
    }

    /// <summary>
    /// Quality 0 gives 512, 1 gives 1024 and 2 gives 2048, up to the largest size the device
    /// supports. At quality level VeryLow, 2 also gives 1024. The shift is done in long and stops
    /// at 16, so a huge value cannot overflow.
    /// </summary>
    static RenderTexture NewPicture(uint quality)
    {
        // Clamp the quality, because scripts can pass any value.
        var side = (int)Math.Min((long)SmallestSide << (int)Math.Min(quality, 16), Device.MaxTextureSize);
        if (EngineEffectsInterface.GetQualityLevel() == QualityLevel.VeryLow) side = Math.Min(side, LargestSideOfWeakDevices);
        return new RenderTexture(side, side, 16, EngineEffectsInterface.GetMemoryLevel() == MemoryLevel.High && quality == 0 ? 2 : 1);
    }

    public void InitCamera(bool useChildCamera)
    {
        capsuleCollider = Get<CapsuleCollider>();
        var own = Transform.Find(CameraName);
        if (useChildCamera)
        {
            // Without a camera child this becomes null, and the camera methods then do nothing.
            FakeModelCamera = own != null ? own.Object.Get<Camera>() : null;
            if (own != null && own.Object.Get<HDREffect>().Lives(out var glow))
                glow.Enabled = EngineEffectsInterface.GetSingleEffectQualityConf(SingleEffectQualityConf.ScreenBloomEnable) > 0;
        }
        else
        {
            if (UIManager.Instance.Lives(out var windows) && windows.FakeCamera.Lives(out var shared))
            {
                // The shared camera may have been switched off by SetCameraTargetRendarTexToNull
                // for an earlier model, so it is switched on again.
                shared.Object.Active = true;
                FakeModelCamera = shared.Camera;
                FakeModelCamera.Enabled = true;
            }
            else Log.Error("MainPlayerFakeModelCamera is null");
            // The model's own camera is hidden, as it would otherwise draw the model in addition
            // to the shared one.
            own.SetShown(false);
        }
        m_FakeModelCamera = FakeModelCamera;
    }

    public static Light? GetLight()
    {
        // The search by path runs only until the light is found, and once more after the reset at
        // the end of a game.
        if (FakeLight == null && SceneObject.Find("GameManagerObject/FakeModelLight").Lives(out var place)) FakeLight = place.Get<Light>();
        return FakeLight;
    }

    public static void SetFakeLightDir(Vector3 euler)
    {
        if (GetLight().Lives(out var light)) light.Transform.LocalEuler = euler;
    }

    public static Camera? GetFakeModelCamera() => m_FakeModelCamera;

    public void SetCameraTargetRendarTex(RenderTexture? picture)
    {
        if (FakeModelCamera == null) return;
        FakeModelCamera.Object.Active = true;
        FakeModelCamera.Enabled = true;
        FakeModelCamera.Target = picture;
    }

    /// <summary>
    /// Detaches the texture but does not destroy it. A camera that is already disabled keeps its
    /// target.
    /// </summary>
    public void SetCameraTargetRendarTexToNull()
    {
        if (FakeModelCamera == null || !FakeModelCamera.Enabled) return;
        FakeModelCamera.Enabled = false;
        FakeModelCamera.Target = null;
    }

    public void SetCameraSize(float size)
    {
        if (FakeModelCamera != null) FakeModelCamera.OrthographicSize = size;
        // The size also becomes the default for all models. After a call with 1.5,
        // SetCameraSizeByModel uses 1.5 for a model whose row defines no size.
        FakeModelDefaultCameraSize = size;
    }

    public static void SetDefaultCameraSize(float size) => FakeModelDefaultCameraSize = size;
    /// <summary>
    /// A size of 0 or less in the row counts as undefined, as does a missing row.
    /// </summary>
    public void SetCameraSizeByModel(int roleModelID) =>
        SetCameraSize(RowOf(roleModelID) is { FakeModelCameraSize: > 0f } row ? row.FakeModelCameraSize : FakeModelDefaultCameraSize);
    public void SetCameraClearFlagDepth() => SetCameraClearFlags((int)ClearMode.Depth);
    public void SetCameraClearFlagSolid() => SetCameraClearFlags((int)ClearMode.Colour);

    public void SetCameraClearFlags(int flags)
    {
        if (FakeModelCamera != null) FakeModelCamera.Clear = (ClearMode)flags;
    }

    public void SetBackGroundColor(Colour colour)
    {
        if (FakeModelCamera != null) FakeModelCamera.Background = colour;
    }

    public static void SetDefaultPos(Vector3 position) => FakeModelDefaultLocalPos = position;

    /// <summary>Moves the model to the position defined for it, and adds the defined rotation to the current one.</summary>
    public void AdjustModelPos(int roleModelID)
    {
        var row = RowOf(roleModelID);
        // The position is replaced, so repeated calls do not shift the model. The rotation below
        // adds up instead: a row with 30 degrees turns it by 60 after two calls.
        Transform.LocalPosition = FakeModelDefaultLocalPos + (row is null ? Vector3.Zero : new Vector3(row.FakeModelOffsetX, row.FakeModelOffsetY, row.FakeModelOffsetZ));
        if (row is not null) Transform.LocalEuler += new Vector3(row.FakeModeRotationX, row.FakeModeRotationY, row.FakeModeRotationZ);
    }

    public void AdjustModelPosAndCamearSize(int roleModelID)
    {
        AdjustModelPos(roleModelID);
        SetCameraSizeByModel(roleModelID);
    }

    /// <summary>
    /// Moves the child relative to the object, so the position set by AdjustModelPos is kept.
    /// </summary>
    public void SetLocalPos(Vector3 position)
    {
        if (Body.Lives(out var body)) body.LocalPosition = position;
    }

    public void SetLocalScale(Vector3 scale)
    {
        if (Body.Lives(out var body)) body.LocalScale = scale;
    }

    /// <summary>
    /// Replaces the child's rotation, whereas Rotate adds to it.
    /// </summary>
    public void SetRotate(Vector3 euler)
    {
        if (Body.Lives(out var body)) body.LocalEuler = euler;
    }

    /// <param name="inWorld">Whether to use the axes of the world instead of those of the model.</param>
    public void Rotate(float x, float y, float z, bool inWorld)
    {
        if (Body.Lives(out var body)) body.Rotate(new Vector3(x, y, z), inWorld);
    }

    /// <param name="speed">The speed in degrees per frame.</param>
    public void SetAutoRotation(Vector3 axis, float speed) => (modelTransform, rotationVec, rotationSpeed) = (Body, axis, speed);

    /// <summary>
    /// Passes the drag by name to the components of this object. Nothing happens if none of them
    /// handles it.
    /// </summary>
    public void OnDragPlayer(SceneObject dragged, Vector2 delta) => Object.Send("OnDrag", delta, needReceiver: false);

    public void SetCapsuleColliderEnable(bool enable)
    {
        if (capsuleCollider != null) capsuleCollider.Enabled = enable;
    }

    /// <summary>Brightens the model for dark windows.</summary>
    public void AjustColor()
    {
        if (!Body.Lives(out var body) || !body.Object.GetInTree<SkinnedRenderer>().Lives(out var skin)) return;
        // The patterns check the number of materials, so a model with just one gets only the first
        // value and one with none is left as it is.
        if (skin.OwnMaterials is [var first, ..]) first.Set("_AmbientAdd", 1f);
        if (skin.OwnMaterials is [_, var second, ..]) second.Set("_AmbientAdd", 1.2f);
    }

    /// <summary>
    /// Showing a hidden model again leads to OnEnabled, which restarts the idle animation.
    /// </summary>
    public void ShowModel(bool isShown) => Object.Active = isShown;

    public void OnClick()
    {
        // Iterates over a copy, because a handler may add or remove entries, and changing the list
        // during the loop would throw.
        foreach (var call in onClick.ToArray()) call.Invoke();
    }

    public override void OnStart()
    {
        spinWithMouse = Get<DragSpin>();
        if (spinWithMouse != null) spinWithMouse.target = Body;
    }

    public override void OnEnabled()
    {
        // The object can be enabled while a parent is hidden, and then no animation is started.
        if (Object.ActiveInTree) PlayIdleAnimation();
    }

    public override void OnFrame()
    {
        // The angle is added per frame regardless of frame time: a speed of 2 turns the model by
        // 60 degrees a second at 30 frames and by 120 at 60. Speeds of 0 or less stop it, so the
        // opposite direction needs a reversed axis.
        if (rotationSpeed > 0f && modelTransform != null) modelTransform.LocalRotation *= Quaternion.AngleAxis(rotationSpeed, rotationVec);
        materialeffectController?.Update();
    }

    public override void OnDestroyed()
    {
        if (FakeModelObjRT != null) Destroy(FakeModelObjRT);
        // Gives the reserved position back. There are only MaxFakeModelNum of them, so without
        // this AllocFakeObjID would in time return -1.
        LeavePlace();
        base.OnDestroyed();
    }
}
