// Stand-in: no cutscene plays.
public class DramaAnimManager
{
    public static bool isPlayingCutscene;
}
