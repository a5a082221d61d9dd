/*
 * Cutscene events that open windows, fill them with text and take them away again. Initialize
 * resets an event or looks up its window, Trigger asks UIManager to show the window, and the
 * callback fills it once it has loaded; End and Stop then hide or close it. The dialogue and the
 * name board pass their text to window scripts, while the subtitle writes to its label directly.
 * The dialogue events share one window and one static flag. The poem event opens nothing and only
 * sets a flag on a scene object.
 */
using Engine;
using GCGame.Table;
using WidgetKit;

// Text and windows in cutscenes. The windows are scripted.

public struct DialogParam
{
    public int npcID, contentID;
    public string name;
    public float duration;
}

public class ShowDialogueEvent : GlobalAction
{
    /// <summary>Whether the dialogue window is open. All dialogues of a cutscene share it.</summary>
    static bool triggered;

    public DialogParam[] dialogParams = [];
    float currentTime;
    int currentParam;
    /// <summary>
    /// True from the request for the window until its callback runs, so that Stop can also close a
    /// window that is still loading.
    /// </summary>
    bool isOpening;

    static ShowDialogueEvent() => GameStatics.EndWithGame(static () => triggered = false);

    public override void Initialize() => triggered = false;

    public override void Trigger()
    {
        (currentTime, currentParam) = (0f, 0);
        // An earlier dialogue event has left the window open, so show it again and start with the
        // first line without loading.
        if (triggered)
        {
            Scripts.Call("CutSceneDialogLogic.ShowDialog");
            ShowLine();
            return;
        }
        // Set this before the request, because a callback that runs at once would otherwise clear
        // it too early and leave it true.
        isOpening = true;
        UIManager.ShowUI(UIInfo.CutSceneDialog, (success, _) =>
        {
            (triggered, isOpening) = (true, false);
            if (!success || this == null) return;
            if (FakeModelObj.GetFakeModelCamera().Lives(out var models)) models.Object.Active = true;
            ShowLine();
        });
    }

    void ShowLine()
    {
        if (currentParam >= dialogParams.Length) return;
        var line = dialogParams[currentParam];
        Scripts.Call("CutSceneDialogLogic.NpcDialogUI", line.npcID, GCGame.Utils.GetDicByID(line.contentID), line.name);
    }

    public override void UpdateTime(float time, float delta)
    {
        // The last line stays until End or Stop, so its duration is not used. With durations 2, 3
        // and 4, the second line comes after 2 seconds and the third 3 seconds later; the index is
        // then 2, which equals 3 - 1, and counting stops. An empty list also returns here, as 0 >=
        // -1.
        if (!triggered || currentParam >= dialogParams.Length - 1) return;
        currentTime += delta;
        if (currentTime < dialogParams[currentParam].duration) return;
        (currentTime, currentParam) = (0f, currentParam + 1);
        ShowLine();
    }

    /// <summary>
    /// Hides the dialogue but keeps the window and the flag, so that the next dialogue event can
    /// reuse them. Stop closes the window.
    /// </summary>
    public override void End()
    {
        if (triggered) Scripts.Call("CutSceneDialogLogic.HideDialog");
    }

    public override void Stop()
    {
        if (triggered || isOpening) UIManager.CloseUI(UIInfo.CutSceneDialog);
        triggered = isOpening = false;
    }
}

/// <summary>Shared functions for text windows in cutscenes.</summary>
static class CutsceneWords
{
    /// <summary>Closes a window, and hides the other windows again because closing it shows them.</summary>
    public static void Close(UIPathData window)
    {
        UIManager.CloseUI(window);
        if (UIManager.Instance.Lives(out var windows)) windows.HandleLayerFunction(LayerFunctionType.HideLayer, DramaAnimManager.screenLayers);
    }

    /// <summary>
    /// Returns null for -1 or an ID without a table row. Events with no window then do nothing.
    /// </summary>
    public static UIPathData? Find(int id) =>
        id != -1 && TableManager.GetUIDataSettingByID(id, 0) is { } row ? UtilsForLua.GetUIPathData(row.PrefabName) : null;

    public static Typewriter? WriterOf(UIPathData window) =>
        UIManager.Instance.Lives(out var windows) && windows.GetUIGameObject(window).Lives(out var root) ? root.GetInTree<Typewriter>(true) : null;

    public static void Write(Typewriter writer, int speed, float fade)
    {
        (writer.charsPerSecond, writer.keepFullDimensions, writer.fadeInTime) = (speed, true, fade);
        // Typing restarts here, so callers set the text first.
        writer.ResetToBeginning();
    }
}

public class ShowNameBoardEvent : GlobalAction
{
    public int UIDataId = 33, NameStringID = 1, charsPersecond = 1;
    public Vector3 posName = new(-387f, 98f, 0f), posBg = new(-380f, 67f, 0f);
    public float fadeInTime = 1f;
    UIPathData? uiPathData;
    /// <summary>
    /// Set only after the window has loaded, so that End does not call its script too early.
    /// </summary>
    bool triggered;

    public override void Initialize() => (uiPathData, triggered) = (CutsceneWords.Find(UIDataId), false);

    public override void Trigger()
    {
        if (uiPathData is not { } window) return;
        UIManager.ShowUI(window, (success, _) =>
        {
            if (!success || this == null) return;
            triggered = true;
            Scripts.Call("CutSceneNameLogic.SetName", GCGame.Utils.GetDicByID(NameStringID));
            Scripts.Call("CutSceneNameLogic.SetPos", (object)new[] { posName, posBg });
            if (CutsceneWords.WriterOf(window).Lives(out var writer)) CutsceneWords.Write(writer, charsPersecond, fadeInTime);
        });
    }

    public override void End()
    {
        if (uiPathData != null && triggered) Scripts.Call("CutSceneNameLogic.SetUIActive", false);
        triggered = false;
    }

    public override void Stop()
    {
        if (uiPathData is not { } window) return;
        // Hide the board through its script before the window is closed. Closing does not depend
        // on the flag.
        End();
        CutsceneWords.Close(window);
    }
}

public class ShowSubtitleEvent : GlobalAction
{
    public int NameStringID = 106, charsPersecond = 10;
    public Vector3 TitlePos = new(0f, -240f, 0f);
    public float fadeInTime = 0.5f;
    bool triggered;

    public override void Initialize() => triggered = false;

    /// <summary>Opens the subtitle window. The flag is set immediately so that stopping also cancels a window that is still loading.</summary>
    public override void Trigger()
    {
        triggered = true;
        UIManager.ShowUI(UIInfo.CutSceneSubtitle, (success, _) =>
        {
            // The label must be on the same object as the typewriter. If either is missing, the
            // text is not set.
            if (!success || !CutsceneWords.WriterOf(UIInfo.CutSceneSubtitle).Lives(out var writer) || !writer.Get<Label>().Lives(out var label)) return;
            label.Transform.LocalPosition = TitlePos;
            label.Text = GCGame.Utils.GetDicByID(NameStringID);
            CutsceneWords.Write(writer, charsPersecond, fadeInTime);
        });
    }

    /// <summary>
    /// Closes the window and clears the flag, so that a Stop after this does nothing.
    /// </summary>
    public override void End()
    {
        CutsceneWords.Close(UIInfo.CutSceneSubtitle);
        triggered = false;
    }

    public override void Stop()
    {
        if (triggered) End();
    }
}

public class ShowPoemEvent : GlobalEvent
{
    public Transform? poemObj;

    public override void Trigger()
    {
        if (poemObj != null && poemObj.Object.Get<PoemShow>().Lives(out var poem)) poem.StartShow = true;
    }
}

public class ShowUIEvent : GlobalAction
{
    public int UIDataId = -1;
    UIPathData? uiPathData;

    public override void Initialize() => uiPathData = CutsceneWords.Find(UIDataId);

    public override void Trigger()
    {
        if (uiPathData != null) UIManager.ShowUI(uiPathData);
    }

    public override void End()
    {
        if (uiPathData != null) CutsceneWords.Close(uiPathData);
    }

    public override void Stop() => End();
}
