// Stand-in: no cutscene plays.
public class DramaAnimManager : Engine.Component
{
    /// <summary>
    /// Null until the component wakes.
    /// </summary>
    public static DramaAnimManager? Instance { get; private set; }
    public override void OnWake() => Instance = this;
    /// <summary>
    /// False means that nothing started. whenEnded isn't called then, so the caller must go on by
    /// itself.
    /// </summary>
    public bool SetDramaAnimData(int id, int index, Action whenEnded) => false;
    public bool StartPlayCutScene(int id, int index, Action whenEnded) => false;
    public static bool isPlayingCutscene;
}
