// Stand-in: the main screen has no strip of the latest chat.
public class ChatMainUILogic : Engine.Component
{
    public static ChatMainUILogic? Instance() => null;
    public void Show2() { }
    public void Hide2() { }
}
