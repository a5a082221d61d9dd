// Stand-in: no cutscene plays.
public class DramaAnimManager
{
    public static DramaAnimManager? Instance => null;
    public bool SetDramaAnimData(int id, int index, Action whenEnded) => false;
    public bool StartPlayCutScene(int id, int index, Action whenEnded) => false;
    public static bool isPlayingCutscene;
}
