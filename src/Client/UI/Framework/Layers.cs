using Engine;
using Type = UIPathData.UIType;

/// <summary>The layer of the main screen.</summary>
public class BaseLayer : UILayer
{
    public BaseLayer() => layerType = Type.TYPE_BASE;
}

public class TipLayer : UILayer
{
    public TipLayer() => layerType = Type.TYPE_TIP;
}

/// <summary>The layer for story windows, which hide all other layers.</summary>
public class StoryLayer : UILayer
{
    static readonly Vector3 modelLight = new(0f, 180f, 0f);

    public StoryLayer() => layerType = Type.TYPE_STORY;

    public override ShowUIResult ShowUI(UIPathData uiData, EngineObject window)
    {
        var result = base.ShowUI(uiData, window);
        Manager.CloseAllScreenUI();
        if (result == ShowUIResult.ErrorNotShowed) return result;
        if (HasOpened(result)) Manager.PushEventLayerMask(Type.TYPE_STORY);
        PopLayer.isCanShowUIBase = false;
        Manager.HandleLayerFunction(LayerFunctionType.HideLayer,
            Type.TYPE_BASE, Type.TYPE_POP, Type.TYPE_MENUPOP, Type.TYPE_KITUI, Type.TYPE_TIP, Type.TYPE_MESSAGE);
        return result;
    }

    public override DestroyUIResult CloseUI(string name)
    {
        var result = TryDestroyUI(name);
        if (!HasClosed(result)) return result;
        Manager.PopEventLayerMask(Type.TYPE_STORY);
        if (!Manager.IsPopUIShow()) PopLayer.isCanShowUIBase = true;
        Manager.HandleLayerFunction(LayerFunctionType.ShowLayer,
            Type.TYPE_BASE, Type.TYPE_TIP, Type.TYPE_POP, Type.TYPE_MENUPOP, Type.TYPE_MESSAGE, Type.TYPE_KITUI);
        FakeModelObj.SetFakeLightDir(modelLight);
        return result;
    }

    public override void CloseAllUI()
    {
        foreach (var (name, _) in addedUIs.Where(static w => w.Value != null && w.Value.Layer == (int)Type.TYPE_STORY).ToArray()) CloseUI(name);
    }
}

/// <summary>The layer for small dialogs, which cannot open while the death window is shown.</summary>
public class MenuPopLayer : UILayer
{
    public MenuPopLayer() => layerType = Type.TYPE_MENUPOP;

    public override ShowUIResult ShowUI(UIPathData uiData, EngineObject window)
    {
        if (Manager.IsUIShow(UIInfo.RestartRoot)) return ShowUIResult.ErrorNotShowed;
        var result = base.ShowUI(uiData, window);
        if (HasOpened(result))
        {
            Manager.HandleLayerFunction(LayerFunctionType.CloseStoryAllUI, Type.TYPE_STORY);
            Manager.PushEventLayerMask(Type.TYPE_MENUPOP);
        }
        else
        {
            DebugLogger.LogError((result == ShowUIResult.ShowedDuplicate ? "ShowUI Duplicate:" : "ErrorNotShowed:") + uiData.name);
        }
        return result;
    }

    public override DestroyUIResult CloseUI(string name)
    {
        var result = TryDestroyUI(name);
        if (HasClosed(result)) Manager.PopEventLayerMask(Type.TYPE_MENUPOP);
        return result;
    }
}

/// <summary>The layer for message boxes, notices and tutorials. Some of them stay open when the layer is cleared.</summary>
public class MessageLayer : UILayer
{
    static readonly string[] kept = ["CentreNotice", "PlayerFrameNotice", "ServerReconnectsLabel", "KRRollNotice", "FastUseItemUI"];

    public MessageLayer() => layerType = Type.TYPE_MESSAGE;

    public override void CloseAllUI()
    {
        var keepsBox = MessageBoxLogic.Instance().Lives(out var box) && box.Object.ActiveInTree && box.SkipToServer();
        foreach (var name in addedUIs.Keys.ToArray())
        {
            if (kept.Any(name.Contains) || keepsBox && name.Contains("MessageBox")) continue;
            base.CloseUI(name);
        }
    }
}

/// <summary>The layer of the death window, which closes or hides all other windows.</summary>
public class DeathLayer : UILayer
{
    public DeathLayer() => layerType = Type.TYPE_DEATH;

    public override ShowUIResult ShowUI(UIPathData uiData, EngineObject window)
    {
        var result = base.ShowUI(uiData, window);
        if (result == ShowUIResult.ErrorNotShowed) return result;
        // Close the other windows first. Story windows and dialogs restore the previous input layer when they close, which would take the input away
        // from this window.
        Manager.HandleLayerFunction(LayerFunctionType.CloseAllUI, Type.TYPE_POP, Type.TYPE_MENUPOP, Type.TYPE_TIP, Type.TYPE_MESSAGE, Type.TYPE_STORY);
        Manager.HandleLayerFunction(LayerFunctionType.HideLayer, Type.TYPE_BASE);
        if (HasOpened(result)) Manager.PushEventLayerMask(Type.TYPE_DEATH);
        return result;
    }

    public override DestroyUIResult CloseUI(string name)
    {
        var result = TryDestroyUI(name);
        if (!HasClosed(result)) return result;
        Manager.PopEventLayerMask(Type.TYPE_DEATH);
        Manager.HandleLayerFunction(LayerFunctionType.ShowLayer, Type.TYPE_MESSAGE, Type.TYPE_BASE);
        return result;
    }
}
