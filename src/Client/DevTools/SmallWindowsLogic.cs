/*
 * Shows a test window and offers static methods that each open one small input or hint window with
 * sample values. SmallWindowsStart opens the window by its template name, and Describe supplies
 * the path data for this and for the number chooser.
 */
using Engine;
using WidgetKit;

/// <summary>Opens the test window for small windows when the game has started.</summary>
public class SmallWindowsStart : Component
{
    public override void OnStart() => UIManager.ShowUI(SmallWindowsLogic.Describe("SmallWindows"));
}

/// <summary>A test window for small windows that are rarely opened otherwise.</summary>
public class SmallWindowsLogic : Component
{
    const int Digits = 6, Beside = 12, Min = 1, Max = 95, Step = 10, AnyHint = 20131, Tea = 5;

    public UIIncome? gain;
    public UIRoleInfo? somebody;

    /// <summary>
    /// Uses the registered path data if there is any. Otherwise it builds an entry, so that
    /// "NumChoose" leads to "Prefab/UI/NumChoose".
    /// </summary>
    internal static UIPathData Describe(string template) => UIPathData.GetUIPathDataByPrefabStr(template)
        ?? new UIPathData($"Prefab/UI/{template}", UIPathData.UIType.TYPE_MESSAGE, 0, null, true, UIPathData.DestoryAndGCType.Destory_None, true, false);

    public override void OnStart()
    {
        if (gain != null) gain.ShowWind(Tea, 3, Tea);
        if (somebody != null) somebody.currentChaID = 1;
    }

    public static void Type(SceneObject field)
    {
        // The field needs a label in its tree and a sprite on itself, whose size is passed on to
        // the number pad. If one is missing, nothing opens.
        if (field.GetInTree<Label>().Lives(out var label) && field.Get<Sprite>().Lives(out var box))
            NumPadManager.ShowNumPad(label, null, Digits, new Vector2(box.Width, box.Height), Beside);
    }

    public static void Choose()
    {
        // Kept in a variable because Describe may build a new object on each call. The OK action
        // has to close the same entry that was shown.
        var window = Describe("NumChoose");
        var info = new NumChooseController.NumChooseInfo
        {
            _minValue = Min, _maxValue = Max, _stepValue = Step, _szTitle = "Choose a number from 1 to 95", _okClickFun = _ => UIManager.CloseUI(window)
        };
        UIManager.ShowUI(window, NumChooseController.OnShowNumChoose, info);
    }

    public static void Count() => UIManager.ShowUI(UIInfo.CountUI, static (success, _) =>
    {
        // The counter is set up in the callback because it can only be found once its window is
        // loaded. A failed load leaves nothing to set up.
        if (success && UINumberCounter.Instance().Lives(out var counter)) counter.SetUp(Step, Max, null, null, "Amount", "Price: {0} coins", 2.5f, "");
    });

    public static void Hint() => GuideMainUIEmptyAreaLogic.ShowGuideMainUIEmptyAreaLogic(AnyHint);
}
