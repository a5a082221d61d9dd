// Stand-in: no cutscene plays.
public class DramaAnimManager : Engine.Component
{
    public enum DramaType { None = 0, Story = 1, Camera = 2 }

    public static DramaAnimManager? Instance { get; private set; }
    public static bool isPlayingCutscene;
    public DramaType cutSceneType;

    /// <summary>Called once at the end, and forgotten.</summary>
    public Action? OnCutSceneEnded, OnSetDramaAnimEnded;

    public override void OnWake() => Instance = this;
    public void SetDramaAnimData(int m_DramaAnimID, float totalAnimTime) { }
    public void StartPlayCutScene(int cutSceneId, int nMissionID) { }
}
