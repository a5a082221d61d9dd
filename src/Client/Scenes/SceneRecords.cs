using Engine;

/// <summary>The lines of the running scene, as the server listed them last.</summary>
public class SceneLineInfoData
{
    public static SceneLineInfoData Instance { get; private set; } = new();
    static SceneLineInfoData() => GameStatics.EndWithGame(static () => Instance = new SceneLineInfoData());

    public int LineMax, IsTongDeno;
    public readonly List<int> UniqLineId = [], LineIndex = [];

    /// <summary>The unique id of a line; 0 for one that is not in the list.</summary>
    public int UniqueIdOf(int line) => LineIndex.IndexOf(line) is >= 0 and var i && i < UniqLineId.Count ? UniqLineId[i] : 0;
}

/// <summary>The camera's angle and distance, carried from one scene to the next.</summary>
public static class CrossLogicSceneData
{
    public static float? MainCamera_DefaultPitch, MainCamera_DefaultDistance;

    static CrossLogicSceneData() => GameStatics.EndWithLogin(CleanUp);

    public static void CleanUp() => MainCamera_DefaultPitch = MainCamera_DefaultDistance = null;
}

/// <summary>What the scenes of role choice and creation hold, set in their templates.</summary>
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

/// <summary>Keeps a scene's textures loaded.</summary>
public class SceneResource : Component
{
    public List<Texture> Textures = [];
}

public class SceneInfoInitalizeFlag;
