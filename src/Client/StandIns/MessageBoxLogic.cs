using Engine;

// Stand-in: message boxes are not shown.
public class MessageBoxLogic : Component
{
    public enum PASSWORD { INVALID = -1, SERVER = 0 }
    public delegate void OnOKClick();

    public static void OpenOKBox(int nTextID, int nTitleID, OnOKClick? funcOKClicked, PASSWORD ePassword) { }
}
