using Engine;

/// <summary>The lines of the current scene, as last received from the server. Lines are parallel copies of a scene.</summary>
public class SceneLineInfoData
{
    public static SceneLineInfoData Instance { get; private set; } = new();
    static SceneLineInfoData() => GameStatics.EndWithGame(static () => Instance = new SceneLineInfoData());

    public int LineMax, IsTongDeno;
    public readonly List<int> UniqLineId = [], LineIndex = [];

    /// <summary>Returns the unique ID of a line, or 0 if it is not in the list.</summary>
    public int UniqueIdOf(int line) => LineIndex.IndexOf(line) is >= 0 and var i && i < UniqLineId.Count ? UniqLineId[i] : 0;
}

/// <summary>The camera's angle and distance, which are kept when the scene changes.</summary>
public static class CrossLogicSceneData
{
    public static float? MainCamera_DefaultPitch, MainCamera_DefaultDistance;

    static CrossLogicSceneData() => GameStatics.EndWithLogin(CleanUp);

    public static void CleanUp() => MainCamera_DefaultPitch = MainCamera_DefaultDistance = null;
}

/// <summary>The objects in the scenes for selecting and creating characters. Set in their templates.</summary>
public class NewPlayerSceneInfo : Component
{
    public enum PlayerSex { Male = 0, Female = 1 }

    public SceneObject? SceneRoot, ChooseCamera, SceneCamera, SceneCamera2, SceneIdleCamera1, SceneIdleCamera2;
    public SceneObject? NewPlayer1, NewPlayer2, CurrertPlayer, Obj_1, Obj_2;
    public ClipPlayer? m_CameraAni1, m_CameraAni2;
    public Quaternion m_InitRotation1 = Quaternion.Identity, m_InitRotation2 = Quaternion.Identity, m_InitChooseRotation = Quaternion.Identity;
    public string RaceName = "";
    public PlayerSex m_DefaultSex;
}

/// <summary>Keeps the textures of a scene loaded.</summary>
public class SceneResource : Component
{
    public List<Texture> Textures = [];
}

public class SceneInfoInitalizeFlag;
