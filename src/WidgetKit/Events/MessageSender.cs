using Engine;

namespace WidgetKit;

public enum SendWhen { Click, MouseOver, MouseOut, Press, Release, DoubleClick }

/// <summary>Sends a message to an object when something happens to this one.</summary>
public sealed class MessageSender : Component
{
    /// <summary>The receiver. By default, this is the same object.</summary>
    public SceneObject? target;
    public string functionName = "";
    public SendWhen trigger;
    public bool includeChildren;

    public void OnClick() => SendAt(SendWhen.Click);
    public void OnDoubleClick() => SendAt(SendWhen.DoubleClick);
    public void OnPress(bool down) => SendAt(down ? SendWhen.Press : SendWhen.Release);
    public void OnHover(bool over) => SendAt(over ? SendWhen.MouseOver : SendWhen.MouseOut);

    void SendAt(SendWhen happened)
    {
        if (!Enabled || trigger != happened || functionName.Length == 0) return;
        var to = target != null ? target : Object;
        if (includeChildren) to.SendDown(functionName, Object, needReceiver: false);
        else to.Send(functionName, Object, needReceiver: false);
    }
}
