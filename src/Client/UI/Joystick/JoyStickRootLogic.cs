using Engine;
using WidgetKit;

/// <summary>Slides the panel with the stick out of the way and back.</summary>
public class JoyStickRootLogic : Component
{
    const int Out = 10, In = 11;

    public SceneObject m_FirstChild = null!;

    public static JoyStickRootLogic? Instance { get; private set; }

    public override void OnWake() => Instance = this;

    public override void OnStart()
    {
        if (m_FirstChild != null) m_FirstChild.Active = true;
    }

    public void Hide()
    {
        SetAnchor(false);
        Slide(Out, null);
    }

    public void Show()
    {
        Slide(In, () => SetAnchor(true));
        if (UIJoyStick.Instance.Lives(out var stick)) stick.ResetJoyStick();
    }

    void Slide(int group, Action? then)
    {
        if (m_FirstChild == null || !m_FirstChild.GetInTree<TweenPlayer>(true).Lives(out var player)) return;
        player.Group = group;
        player.Finished.Clear();
        if (then != null) player.Finished.Add(new EventBinding(then));
        player.Play();
    }

    void SetAnchor(bool on)
    {
        if (m_FirstChild != null && m_FirstChild.Get<ScreenAnchor>().Lives(out var anchor)) anchor.Enabled = on;
    }
}
