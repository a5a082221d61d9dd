// Stand-in: the guide shows no hint.
public class GuideMainUIEmptyAreaLogic
{
    public static void ShowGuideMainUIEmptyAreaLogic(int stringDic) { }
    public static void CloseGuideMainUIEmptyAreaLogic() { }
}
