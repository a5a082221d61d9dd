using Engine;
using WidgetKit;

public partial class UIManager
{
    public static int[] LayerEnum2LayerValue = new int[(int)UIPathData.UIType.TYPE_MAX];
    static int allLayerMask, popLayerMask, menuPopLayerMask, deathLayerMask, storyLayerMask;

    /// <summary>The layers that have taken over the input, with the current one on top.</summary>
    public Stack<UIPathData.UIType> setMaskStack = new();
    public UIPathData.UIType CurrentEventLayer;

    KitCamera? uiCamera, uiMsgCamera, fakeCamera;

    /// <summary>The camera for windows. It is searched for until it is found.</summary>
    public KitCamera? UICamera => Cached(ref uiCamera, static c => c.Object.Tag == "UIMainCarema");
    /// <summary>The camera for messages and tips.</summary>
    public KitCamera? UIMsgCamera => Cached(ref uiMsgCamera, static c => c.Name == "Camera-JoyStick");
    /// <summary>The camera for models in windows.</summary>
    public KitCamera? FakeCamera => Cached(ref fakeCamera, static c => c.Object.Tag == "MainPlayerFakeModelCamera");

    static KitCamera? Cached(ref KitCamera? camera, Func<KitCamera, bool> wanted)
    {
        if (camera == null) camera = KitCamera.All.LastOrDefault(wanted);
        return camera != null ? camera : null;
    }

    public static void InitLayerEnum2LayerValue()
    {
        (UIPathData.UIType, string)[] layers =
        [
            (UIPathData.UIType.TYPE_BASE, "UIBase"), (UIPathData.UIType.TYPE_POP, "UIPop"), (UIPathData.UIType.TYPE_STORY, "UIStory"),
            (UIPathData.UIType.TYPE_TIP, "UITip"), (UIPathData.UIType.TYPE_MENUPOP, "UIMenuPop"), (UIPathData.UIType.TYPE_MESSAGE, "UIMessage"),
            (UIPathData.UIType.TYPE_DEATH, "UIDeath"),
        ];
        foreach (var (type, name) in layers) allLayerMask |= LayerEnum2LayerValue[(int)type] = Layers.Mask(name);
        var kit = LayerEnum2LayerValue[(int)UIPathData.UIType.TYPE_KITUI] = Layers.Mask("UIKit");
        popLayerMask = allLayerMask & ~Layers.Mask("UIBase") | kit;
        allLayerMask |= kit;
        menuPopLayerMask = Layers.Mask("UIMenuPop", "UIMessage", "UIDeath");
        deathLayerMask = Layers.Mask("UIDeath");
        storyLayerMask = Layers.Mask("UIStory");
    }

    public void InitEventLayerMask()
    {
        if (UICamera.Lives(out var camera)) SetDefaultEventLayerMask(camera);
    }

    public void SetDefaultEventLayerMask(KitCamera? camera) => SetEventLayerMask(UIPathData.UIType.TYPE_BASE, camera);

    /// <summary>
    /// Makes this the layer that receives input. Some layers share the input with those above them. Returns false if there is no camera, or if the
    /// layer cannot take over the input.
    /// </summary>
    public bool SetEventLayerMask(UIPathData.UIType layer, KitCamera? camera)
    {
        if (camera == null) return false;
        int? mask = layer switch
        {
            UIPathData.UIType.TYPE_BASE => allLayerMask,
            UIPathData.UIType.TYPE_POP => popLayerMask,
            UIPathData.UIType.TYPE_STORY => storyLayerMask,
            UIPathData.UIType.TYPE_MENUPOP => menuPopLayerMask,
            UIPathData.UIType.TYPE_DEATH => deathLayerMask,
            _ => null,
        };
        if (mask is null) return false;
        camera.EventMask = mask.Value;
        // Clicks only reach the world if no other layer has taken over the input.
        UIEventDefaultHandler.IsClickEventGotoWorldObj = layer == UIPathData.UIType.TYPE_BASE;
        CurrentEventLayer = layer;
        return true;
    }

    public void PushEventLayerMask(UIPathData.UIType layer)
    {
        if (!SetEventLayerMask(layer, UICamera))
        {
            DebugLogger.LogError("push event layer error " + layer);
            return;
        }
        setMaskStack.Push(layer);
        DebugLogger.Log($"UIEventMask: Push Layer = {layer}");
    }

    /// <summary>Removes the top entry. The argument is only used for the log.</summary>
    public void PopEventLayerMask(UIPathData.UIType layer)
    {
        if (!setMaskStack.TryPop(out _)) return;
        var next = setMaskStack.TryPeek(out var below) ? below : UIPathData.UIType.TYPE_BASE;
        SetEventLayerMask(next, UICamera);
        DebugLogger.Log($"UIEventMask: Pop Layer = {layer} And Set Layer = {next}");
    }

    /// <summary>Ends all presses, as if the player had lifted every finger.</summary>
    public static void ReleaseTouch()
    {
        for (var i = 0; i < KitCamera.TouchCount; i++)
        {
            var touch = KitCamera.TouchAt(i);
            if (touch.Pressed != null && touch.Object != null) touch.Object.Send("OnPress", false, needReceiver: false);
        }
    }

    /// <summary>Stops the player from moving and attacking, which would otherwise continue behind the window that opens.</summary>
    static void ReleaseControls()
    {
        ReleaseTouch();
        if (UIJoyStick.Instance.Lives(out var stick)) stick.ResetJoyStick();
        if (JoyStickLogic.Instance.Lives(out var joystick))
        {
            joystick.ReleaseJoyStick();
            joystick.JoyStickEndMove();
            joystick.ClearPressState();
        }
        if (SkillBarLogic.Instance().Lives(out var skills)) skills.ReleaseTouch();
        if (NewBieSkillBarLogic.Instance.Lives(out var newbie)) newbie.ReleaseTouch();
    }

    public static void SetCommonEffectState(bool isShowEffect)
    {
        var hide = !isShowEffect;
        Scripts.Call("GameManagerLua.RefreshtSingleEffectQualityConf", hide);
        if (SceneUILogic.Instance().Lives(out var scene)) scene.RefreshEffectQuanlity(hide);
        if (SkillBarLogic.Instance().Lives(out var skills)) skills.RefreshEffectQuanlity(hide);
    }
}
