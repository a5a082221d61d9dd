using Engine;
using static SingleEffectQualityConf;

// The characters that affect the scene, and the limits for effects attached to them.
public static partial class EngineEffectsInterface
{
    /// <summary>The fraction of visible players that may show attached effects.</summary>
    const float EffectChaRateThreshold = 0.333f;

    static EngineObject? m_SimpleShadowObject;

    /// <summary>A character that can bend grass and trigger animations in the scene.</summary>
    public class ObjTransPos(Transform trans, bool isMainPlyaer)
    {
        public Transform trans = trans;
        public bool isMainPlyaer = isMainPlyaer;

        /// <summary>The position at the last update.</summary>
        public Vector3 position;
        /// <summary>Whether the character moved between the last two updates.</summary>
        public bool needCollide = true;

        public void UpdatePos()
        {
            if (trans == null) return;
            var now = trans.Position;
            needCollide = now != position;
            position = now;
        }
    }

    /// <summary>The darkness of shadows in the scene.</summary>
    public static float mCurrShadowIntensity { get; private set; } = 1f;

    public static Transform? MainPlayerTrans
    {
        get => scene.m_MainPlayerTrans;
        set
        {
            scene.m_MainPlayerTrans = value;
            if (AreaCamCtrlManager.Instance.Lives(out var cameras)) cameras.SetTarget(value);
        }
    }

    public static List<ObjTransPos> CollisionObjTransPos => scene.m_VegeCollisionObjTransPos;

    /// <summary>The template of the round shadow for characters that don't cast a real one.</summary>
    public static EngineObject? SimpleShadowObject
    {
        get
        {
            if (m_SimpleShadowObject == null) m_SimpleShadowObject = BuiltIn.Load("SimpleShadowPanelObject");
            return m_SimpleShadowObject;
        }
    }

    public static void RegisterChaToVegetationCollision(Transform? cha, bool isMainPlayer)
    {
        if (cha != null && !scene.m_VegeCollisionObjTransPos.Exists(known => ReferenceEquals(known.trans, cha)))
            scene.m_VegeCollisionObjTransPos.Add(new ObjTransPos(cha, isMainPlayer));
    }

    public static void UnRegisterChaToVegetationCollision(Transform? cha) => scene.m_VegeCollisionObjTransPos.RemoveAll(known => ReferenceEquals(known.trans, cha));

    public static void RegisterChaToWaterArea(Transform? cha)
    {
        if (cha == null) return;
        foreach (var area in Living(scene.m_WaterAreas)) area.RegisterCharacter(cha);
    }

    public static void UnRegisterChaToWaterArea(Transform cha)
    {
        foreach (var area in Living(scene.m_WaterAreas)) area.UnRegisterCharacter(cha);
    }

    public static bool IsCharacterInWaterArea(Transform character, out bool isShallow)
    {
        foreach (var area in scene.m_WaterAreas)
            if (area != null && area.IsCharactorIn(character, out isShallow)) return true;
        isShallow = false;
        return false;
    }

    public static void RegisterMaterialEffectController(MaterialEffectController? controller)
    {
        if (controller is null) return;
        // A model that is set up again is already registered.
        if (!scene.m_MaterialEffectControllers.Contains(controller)) scene.m_MaterialEffectControllers.Add(controller);
        controller.SetQualityLevel(GetQualityLevel());
    }

    public static void UnRegisterMaterialEffectController(MaterialEffectController controller)
    {
        scene.m_MaterialEffectControllers.Remove(controller);
        scene.m_HangEffectPlayers.Remove(controller);
    }

    /// <param name="dir">The direction of the light, or its position if it is not directional.</param>
    public static void SetShadowDirection(Vector3 dir, bool isDirectionLight)
    {
        foreach (var controller in scene.m_MaterialEffectControllers)
        {
            var towards = isDirectionLight ? dir : controller.GetOwnerPosition() - dir;
            controller.SetShadowDirection(towards.x, towards.y, towards.z);
        }
    }

    public static void SetShadowIntensity(float intensity) => mCurrShadowIntensity = intensity;

    public static bool CanOtherPlayerShowEffect() =>
        scene.m_HangEffectPlayers.Count < (int)(GetSingleEffectQualityConf(ShowActorCountEnable) * EffectChaRateThreshold);

    /// <summary>Shows the effects attached to a character. Only a limited number of other players can show theirs at the same time.</summary>
    public static void HangEffectAutoHideApply(MaterialEffectController? controller)
    {
        if (controller == null) return;
        // A repeated call must not count twice.
        scene.m_HangEffectPlayers.Remove(controller);
        var isOther = !controller.isMainPlayer && controller.isOtherPlayer;
        controller.HangEffectEnabled = !isOther || CanOtherPlayerShowEffect() && scene.m_HangEffectPlayers.Add(controller);
        controller.SetQualityLevel(GetQualityLevel());
    }

    public static void HangEffectAutoHideRelease(MaterialEffectController? controller)
    {
        if (controller != null && HideHangEffects(controller)) controller.SetQualityLevel(GetQualityLevel());
    }

    public static void HangEffectReleaseOnDispose(MaterialEffectController? controller)
    {
        if (controller != null && HideHangEffects(controller)) controller.ResumeOnDispose();
    }

    /// <summary>Marks the effects attached to a character as hidden. Returns false if they already were, except for the main player.</summary>
    static bool HideHangEffects(MaterialEffectController controller)
    {
        if (!controller.isMainPlayer && !controller.HangEffectEnabled) return false;
        scene.m_HangEffectPlayers.Remove(controller);
        controller.HangEffectEnabled = false;
        return true;
    }
}
