/*
 * Shows a text hint in a window that loads asynchronously. ShowGuideMainUIEmptyAreaLogic requests
 * the window, and its callback lets InitWindow fit the background to the text. A close request may
 * arrive before the window exists, so bNeedCloseUI carries it over to the callback.
 */
using Engine;
using GCGame;
using WidgetKit;

/// <summary>A hint over an empty part of the main screen.</summary>
public class GuideMainUIEmptyAreaLogic : Component
{
    const int Width = 300, MinHeight = 100;

    static bool bNeedCloseUI;
    public static GuideMainUIEmptyAreaLogic? Instance { get; private set; }

    public Label? Label;
    public Sprite? LabelBg, Hand;
    public SceneObject? HandEffect;
    public Transform? Offset;

    /// <summary>The margins in the order left, top, right, bottom.</summary>
    public Vector4 LabelMargin;

    static GuideMainUIEmptyAreaLogic() => GameStatics.EndWithGame(static () => (Instance, bNeedCloseUI) = (null, false));

    public override void OnWake() => Instance = this;

    public override void OnDestroyed()
    {
        if (ReferenceEquals(Instance, this)) Instance = null;
    }

    public static void ShowGuideMainUIEmptyAreaLogic(int stringDic)
    {
        // Drops an earlier close request, which would otherwise close the new hint as soon as it
        // loads.
        bNeedCloseUI = false;
        UIManager.ShowUI(UIInfo.KRGuideEmptyAreaRoot, (success, _) =>
        {
            if (!success) return;
            // Close the window now if this was requested while it was still loading.
            if (bNeedCloseUI) UIManager.CloseUI(UIInfo.KRGuideEmptyAreaRoot);
            else if (Instance.Lives(out var hint)) hint.InitWindow(stringDic, Width, MinHeight);
        });
    }

    public static void CloseGuideMainUIEmptyAreaLogic()
    {
        bNeedCloseUI = true;
        UIManager.CloseUI(UIInfo.KRGuideEmptyAreaRoot);
    }

    public void InitWindow(int stringDic, int BgWidth, int minBgHeight)
    {
        if (Label == null || LabelBg == null) return;
        // Width and text are set before Label.Height is read below, so that the height belongs to
        // this hint. With side margins of 20 and a background of 300, the label is 260 wide.
        Label.Width = (int)(BgWidth - LabelMargin.x - LabelMargin.z);
        Label.Text = Utils.GetDicByID(stringDic);
        LabelBg.Transform.LocalPosition = Vector3.Zero;
        LabelBg.Width = BgWidth;
        // With margins of 10 above and below, a label height of 40 gives 60, which is raised to
        // the minimum of 100, while 120 gives 140.
        LabelBg.Height = Math.Max(minBgHeight, (int)(LabelMargin.y + Label.Height + LabelMargin.w));
        Label.Transform.LocalPosition = new Vector3(LabelMargin.x, -LabelMargin.y, 0f);
    }
}
