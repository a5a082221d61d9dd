// Stand-in: only windows that the game manager closes.
public class UIInfo
{
    /// <summary>
    /// None of these paths contains a slash, so each UIPathData gets a name equal to its path.
    /// </summary>
    public static UIPathData ArenaUI = new("ArenaUI"), HouGongGao = new("HouGongGao"), SceneMapRoot = new("SceneMapRoot"),
        WorldMapWindow = new("WorldMapWindow"), WorldMapMessageWindow = new("WorldMapMessageWindow"), ChangeLineUI = new("ChangeLineUI"),
        CameraUI = new("CameraUI"), SkillPlayerGuide = new("SkillPlayerGuide"), NewPlayerMainUI = new("NewPlayerMainUI");
}
