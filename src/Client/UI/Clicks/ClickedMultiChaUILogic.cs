// Stand-in: the first of several figures under a click is taken.
public class ClickedMultiChaUILogic
{
    public static void ShowClickedMultiChaUI(List<ClientCha> figures)
    {
        if (UIEventDefaultHandler.Instance != null) UIEventDefaultHandler.Instance.HandleClickOnObj(figures[0].Object);
    }
}
