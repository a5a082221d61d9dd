using Engine;

/// <summary>A click that tells another object a number.</summary>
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

/// <summary>Marks a button that lies within another one.</summary>
public class UIParentAndChildButtonLogic : Component;
