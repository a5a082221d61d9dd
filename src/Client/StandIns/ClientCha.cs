using Engine;

// Stand-in: characters have no data and no model.
public class ClientCha : Component
{
    public const int FRAME_DELAY = 20;
    public static long MainPlayerCharID = -1;
    public static long PlayerScnID;
    public static uint timesvr;
    public static double frame;
    public static float timebase;
    public static int CurLine;
    public static int LineMax;
    public static int CurLineUniqueID;

    public static float CurrentTime() => Clock.UnscaledNow * 1000f + timesvr - timebase;

    public bool HasRoleFlag(int flag) => false;
    public void StopRun() { }
    public void DestroyScreenFlash() { }
    public Dictionary<string, Transform?> childCachedTransform = [];
    public Transform cachedTransform => Transform;
    public UIHeadInfoHolder? headInfoHodler;
    public ClientChaTongInfo TongInfo { get; } = new();
    public string Title => "";
    public int TitleStyle;
    public bool IsPlayer => true;
    public SpeechBubbleManager? speechBubbleManager;
    public void HideOrShowEffect(bool bShowEffect) { }
}
