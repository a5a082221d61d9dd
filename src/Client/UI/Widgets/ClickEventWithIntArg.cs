using Engine;

/// <summary>When clicked, sends a number to another object.</summary>
public class ClickEventWithIntArg : Component
{
    public SceneObject? ClickTargetHandler;
    public string FunctionHandlerName = "";
    public int intArg = -1;

    public void OnClick()
    {
        if (ClickTargetHandler != null) ClickTargetHandler.Send(FunctionHandlerName, intArg);
    }
}

/// <summary>Marks a button inside another button.</summary>
public class UIParentAndChildButtonLogic : Component;
