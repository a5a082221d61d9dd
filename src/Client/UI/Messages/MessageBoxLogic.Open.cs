/*
 * Opens message boxes and holds them until their window can show them. The Open methods pack their
 * arguments into an info object and give it to AddOneBox with the handler for that kind of box.
 * AddOneBox puts it in the open window's msgQueue, or in the static list coming while the window
 * loads, or starts the loading itself. ShowWhatCame then moves the list into the window's queue
 * and calls RemoveOneBox to begin. The OnOpen handlers copy the info into the window's fields
 * before they display it.
 */
using Engine;
using GCGame;
using static Games.GlobeDefine.GameDefine_Globe;

public partial class MessageBoxLogic
{
    /// <summary>A message box in the queue, with the method that fills the window and its data.</summary>
    public struct MsgBoxInfo
    {
        /// <summary>
        /// IsRepeated also compares this method to recognise boxes that ask a question.
        /// </summary>
        public UIManager.OnOpenUIDelegate onOpenFunc;
        public object? info;
    }

    public class OKCancelInfo(string? text, string? title, float countDown, PASSWORD password, Action? ok, Action? cancel, Action? timeOut)
    {
        public string? _text = text, _title = title;
        public float _fCountDown = countDown;
        public PASSWORD _password = password;
        /// <summary>
        /// A timeout counts as a cancel unless the caller gives it an action of its own.
        /// </summary>
        public Action? _delOkClick = ok, _delCancelClick = cancel, _delTimeOut = timeOut ?? cancel;
        /// <summary>
        /// Read when the object is created, so the mark depends on who opens the box and not on
        /// when it is shown.
        /// </summary>
        public readonly bool _isUnrequested = opensUnrequested;
    }

    public class WaitBoxInfo(string? text, float duration, float delay, Action? timeOut, PASSWORD password)
    {
        public string? _text = text;
        public float _duration = duration, _delay = delay;
        public Action? _delWaitTimeOut = timeOut;
        public PASSWORD _password = password;
    }

    /// <summary>The boxes to show when the window has loaded, in order.</summary>
    static readonly List<MsgBoxInfo> coming = [];

    /// <summary>
    /// True only while OpenUnrequested runs its action.
    /// </summary>
    static bool opensUnrequested;

    static MessageBoxLogic() => GameStatics.EndWithGame(coming.Clear);

    /// <summary>
    /// Opens boxes that the player did not request, such as those from the server. They ignore input for a moment so that the player does not answer
    /// them by mistake.
    /// </summary>
    internal static void OpenUnrequested(Action open)
    {
        // Restoring the earlier value lets calls nest, and the finally block keeps the mark from
        // sticking if the action throws. Boxes that the action opens later, from a delayed
        // callback, are not marked.
        var outer = opensUnrequested;
        opensUnrequested = true;
        try { open(); }
        finally { opensUnrequested = outer; }
    }

    static bool IsComing => UIManager.Instance.Lives(out var windows) && windows.IsUILoading(UIInfo.MessageBox.name);

    /// <summary>Whether a box is open or loading.</summary>
    internal static bool IsAnyOpen => Instance() != null || IsComing;

    /// <summary>Whether the box with this callback is open or loading.</summary>
    internal static bool IsOpen(Action ok) => Instance().Lives(out var box) ? box.deleOK == ok : IsComing && coming.Exists(IsAnsweredBy(ok));

    /// <summary>Closes the box with this callback without answering it.</summary>
    internal static void Withdraw(Action ok)
    {
        if (Instance().Lives(out var box))
        {
            // With the window open, only the box on display is compared. Boxes waiting in msgQueue
            // stay there.
            if (box.deleOK == ok) box.RemoveOneBox();
        }
        else if (coming.RemoveAll(IsAnsweredBy(ok)) > 0 && coming.Count == 0)
        {
            // The window is given up only if no other box is waiting for it to load.
            UIManager.CloseUI(UIInfo.MessageBox);
        }
    }

    /// <summary>
    /// Delegates are equal when both target and method match, so callers must pass the same
    /// callback they opened the box with. Wait boxes never match, because they have no OK action.
    /// </summary>
    static Predicate<MsgBoxInfo> IsAnsweredBy(Action ok) => next => next.info is OKCancelInfo info && info._delOkClick == ok;

    public static void OpenOKBox(string? text, string? title = "", Action? funcOKClicked = null, PASSWORD password = PASSWORD.INVALID) =>
        AddOneBox(OnOpenOKBox, new OKCancelInfo(text, title, -1f, password, funcOKClicked, null, null));

    /// <summary>
    /// A title ID of -1 gives an empty title without a dictionary lookup.
    /// </summary>
    public static void OpenOKBox(int textId, int titleId = -1, Action? funcOKClicked = null, PASSWORD password = PASSWORD.INVALID) =>
        OpenOKBox(Utils.GetDicByID(textId), titleId == -1 ? "" : Utils.GetDicByID(titleId), funcOKClicked, password);

    /// <summary>
    /// Passes no timeout action, so an expired countdown uses the cancel action.
    /// </summary>
    public static void OpenOKCancelBox(string? text, string? title = "", Action? funcOKClicked = null, Action? funcCancelClicked = null, int countDown = -1,
        PASSWORD password = PASSWORD.INVALID) => OpenOKCancelTimeOutBox(text, title, funcOKClicked, funcCancelClicked, null, countDown, password);

    public static void OpenOKCancelBox(int textId, int titleId, Action? funcOKClicked = null, Action? funcCancelClicked = null, PASSWORD password = PASSWORD.INVALID) =>
        OpenOKCancelBox(Utils.GetDicByID(textId), Utils.GetDicByID(titleId), funcOKClicked, funcCancelClicked, -1, password);

    public static void OpenOKCancelTimeOutBox(string? text, string? title, Action? funcOKClicked, Action? funcCancelClicked, Action? funcTimeOut, int countDown,
        PASSWORD password = PASSWORD.INVALID) =>
        AddOneBox(OnOpenOKCancelBox, new OKCancelInfo(text, title, countDown, password, funcOKClicked, funcCancelClicked, funcTimeOut));

    public static void OpenWaitBox(string? text, float duration = 0f, float delay = 0f, Action? delWaitTimeOut = null, PASSWORD password = PASSWORD.INVALID) =>
        AddOneBox(OnOpenWaitBox, new WaitBoxInfo(text, duration, delay, delWaitTimeOut, password));

    public static void OpenWaitBox(int textId, float duration = 0f, float delay = 0f, Action? delWaitTimeOut = null, PASSWORD password = PASSWORD.INVALID) =>
        OpenWaitBox(Utils.GetDicByID(textId), duration, delay, delWaitTimeOut, password);

    public static void CloseBox()
    {
        // A box that is still loading has no instance to clean. Its entry stays in coming until
        // AddOneBox or ShowWhatCame clears the list.
        if (Instance().Lives(out var box)) box.CleanData();
        UIManager.CloseUI(UIInfo.ServerMessage);
        UIManager.CloseUI(UIInfo.MessageBox);
    }

    public static void RefreshMessageBoxContent(string? text)
    {
        // Affects only a window that exists already. A box that is still loading keeps its text.
        if (Instance().Lives(out var box) && box.labelText != null) box.SetTextAnalyseSymbol(text);
    }

    /// <summary>Shows a box, or adds it to the queue if another one is open or loading.</summary>
    public static void AddOneBox(UIManager.OnOpenUIDelegate onOpen, object? info)
    {
        var next = new MsgBoxInfo { onOpenFunc = onOpen, info = info };
        if (Instance().Lives(out var box))
        {
            // Repeats are not filtered here, only while the window loads.
            box.msgQueue.Add(next);
        }
        else if (IsComing)
        {
            // A double click can ask the same question twice while the window loads.
            if (!coming.Exists(other => IsRepeated(other, next))) coming.Add(next);
        }
        else
        {
            // Boxes that were closed while they were loading must not appear.
            coming.Clear();
            // The box must be in the list before ShowUI is called, because the callback takes its
            // boxes from there.
            coming.Add(next);
            UIManager.ShowUI(UIInfo.MessageBox, ShowWhatCame);
        }
    }

    /// <summary>Whether the player opened the same question twice. Questions from the server are always shown, because it expects an answer to each.</summary>
    static bool IsRepeated(MsgBoxInfo first, MsgBoxInfo second) =>
        first.onOpenFunc == OnOpenOKCancelBox && second.onOpenFunc == OnOpenOKCancelBox
        && first.info is OKCancelInfo { _isUnrequested: false } one && second.info is OKCancelInfo { _isUnrequested: false } other
        && (one._title, one._text, one._delOkClick?.Method) == (other._title, other._text, other._delOkClick?.Method);

    static void ShowWhatCame(bool bSuccess, object? param)
    {
        if (bSuccess && Instance().Lives(out var box))
        {
            // The queue must be filled before RemoveOneBox is called and before the list is
            // cleared below.
            box.msgQueue.AddRange(coming);
            box.RemoveOneBox();
        }
        // This also runs when loading fails. The waiting boxes are then dropped without calling
        // any of their actions.
        coming.Clear();
    }

    /// <summary>
    /// Uses only the OK action, the password and the texts. The countdown, cancel and timeout
    /// values of the info are not copied.
    /// </summary>
    static void OnOpenOKBox(bool bSuccess, object? param)
    {
        if (!bSuccess || !Instance().Lives(out var box) || param is not OKCancelInfo info) return;
        // Cleaning comes before the assignments so that it removes the previous box's data and not
        // the new one's.
        box.CleanData();
        (box.deleOK, box.isUnrequested) = (info._delOkClick, info._isUnrequested);
        box.m_ePassword = info._password;
        box.ShowMessageBox(info._title, info._text, MESSAGEBOX_TYPE.TYPE_OK);
    }

    static void OnOpenOKCancelBox(bool bSuccess, object? param)
    {
        if (!bSuccess || !Instance().Lives(out var box) || param is not OKCancelInfo info) return;
        box.CleanData();
        (box.deleOK, box.deleCancel, box.deleTimeOut, box.isUnrequested) = (info._delOkClick, info._delCancelClick, info._delTimeOut, info._isUnrequested);
        // Set before ShowMessageBox, like the callbacks, so the box is complete when it appears.
        box.m_fCountDown = info._fCountDown;
        box.m_ePassword = info._password;
        box.ShowMessageBox(info._title, info._text, MESSAGEBOX_TYPE.TYPE_OKCANCEL);
    }

    static void OnOpenWaitBox(bool bSuccess, object? param)
    {
        if (!bSuccess || !Instance().Lives(out var box) || param is not WaitBoxInfo info) return;
        box.CleanData();
        box.delWaitTimeOut = info._delWaitTimeOut;
        box.m_waitTimer = info._duration;
        box.m_delayTimer = info._delay;
        box.m_ePassword = info._password;
        box.ShowMessageBox("", info._text, MESSAGEBOX_TYPE.TYPE_WAIT);
        // The window is filled first and then hidden. A delay of 2 leaves it out of sight with 2
        // in m_delayTimer, while a delay of 0 shows it at once.
        if (info._delay > 0f) box.HideBox();
    }
}
