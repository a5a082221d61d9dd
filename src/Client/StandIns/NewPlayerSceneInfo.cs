using Engine;

// Stand-in: the stages of role choice name their parts here; nothing reads them yet.
public class NewPlayerSceneInfo : Component
{
    public SceneObject? SceneRoot;
    public Camera? ChooseCamera;
    public Camera? SceneCamera;
    public Camera? SceneCamera2;
    public Camera? SceneIdleCamera1;
    public Camera? SceneIdleCamera2;
    public SceneObject? NewPlayer1;
    public SceneObject? NewPlayer2;
    public SceneObject? CurrertPlayer;
    public SceneObject? Obj_1;
    public SceneObject? Obj_2;
    public ClipPlayer? m_CameraAni1;
    public ClipPlayer? m_CameraAni2;
    public Quaternion m_InitRotation1;
    public Quaternion m_InitRotation2;
    public Quaternion m_InitChooseRotation;
    public string RaceName = "";
}
