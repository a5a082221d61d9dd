using System.Collections;
using Connection;
using Engine;
using GCGame;
using GCGame.Table;
using static Games.GlobeDefine.GameDefine_Globe;

/// <summary>Shows the progress and the result of a login.</summary>
public class LoginMessage
{
    public delegate void LoginDelegate();

    public static class DIC_ID
    {
        public const int DONT_SHOW_MESSAGE = -10, BADACCOUNT_OR_PASSWD = 4975, WAITING = 4976, CONNECTING = 4977, SERVER_TIMEOUT = 4978;
        public const int CHA_NAME_NULL = 4979, CHA_NAME_TOOLONG = 4980, CHA_NAME_INVALID_CHARACTER = 4981, USERNAME_NULL = 4982, PASSWORD_NULL = 4983;
        public const int UNKNOWN = 4984, TITLE = 4985, CHA_NAME_EXIST = 4986, CHA_INVALID_PARAM = 4987, LOGIN_REFUSED_NEW_ACCOUNT = 9652;
        public const int BAD_VERSION = 10156, SERVER_NETERR = 11640, BANNED_ACCOUNT = 12984, TOOMANYPLAYER = 12999;
    }

    /// <summary>The events that a message can be about.</summary>
    public const int EventLogin = 1, EventEnterGame = 5, EventInvalidOperation = 6;

    /// <summary>The client's own result code for a server that does not reply.</summary>
    const int TimedOut = 102;

    /// <summary>Whether the connecting window is waiting for a result.</summary>
    public static bool isWaiting;
    public static float TimeOut = 8f;

    /// <summary>Whether the window shown during the account platform's login is waiting for a result.</summary>
    public static bool isTokenWaiting;
    public static float TokenTimeOut = 10f;

    static LoginMessage() => GameStatics.EndWithGame(static () => isWaiting = isTokenWaiting = false);

    public static int GetTextID_Login(int message) => message switch
    {
        0 => DIC_ID.DONT_SHOW_MESSAGE,
        2 or TimedOut => DIC_ID.SERVER_TIMEOUT,
        3 or 100 => DIC_ID.TOOMANYPLAYER,
        1000 => DIC_ID.CONNECTING,
        -1 => DIC_ID.SERVER_NETERR,
        -2 => DIC_ID.BAD_VERSION,
        -102 or -103 => DIC_ID.BADACCOUNT_OR_PASSWD,
        -109 => DIC_ID.BANNED_ACCOUNT,
        -240 => DIC_ID.LOGIN_REFUSED_NEW_ACCOUNT,
        _ => DIC_ID.UNKNOWN,
    };

    public static int GetTextID_Cha(int message) => message switch
    {
        0 => DIC_ID.DONT_SHOW_MESSAGE,
        -10 => DIC_ID.CHA_INVALID_PARAM,
        -11 => DIC_ID.CHA_NAME_EXIST,
        _ => DIC_ID.UNKNOWN,
    };

    public static int GetTextID_EnterGame(int message) => message == 0 ? DIC_ID.DONT_SHOW_MESSAGE : DIC_ID.UNKNOWN;

    public static int GetTextID_InvalidOperation(int message) => message switch
    {
        1 => DIC_ID.CHA_NAME_NULL,
        2 => DIC_ID.CHA_NAME_TOOLONG,
        3 => DIC_ID.CHA_NAME_INVALID_CHARACTER,
        5 => DIC_ID.USERNAME_NULL,
        6 => DIC_ID.PASSWORD_NULL,
        _ => DIC_ID.UNKNOWN,
    };

    public static void ShowLoginMessageBox(int message, int eventType, MESSAGEBOX_TYPE eType, int titleDicID)
    {
        UIManager.CloseUI(UIInfo.ServerMessage);
        var textId = eventType switch
        {
            EventLogin => GetTextID_Login(message),
            2 or 3 or 4 => GetTextID_Cha(message),
            EventEnterGame => GetTextID_EnterGame(message),
            EventInvalidOperation => GetTextID_InvalidOperation(message),
            _ => DIC_ID.DONT_SHOW_MESSAGE,
        };
        if (textId == DIC_ID.DONT_SHOW_MESSAGE || titleDicID < 1) return;
        isWaiting = false;
        if (textId == DIC_ID.TOOMANYPLAYER)
        {
            QueueUpUIMessageController.SetQueueTipsInfo();
            return;
        }
        var text = textId == DIC_ID.UNKNOWN
            ? StrDictionary.GetClientDictionaryString("#{" + DIC_ID.UNKNOWN + "}", eventType, message)
            : Utils.GetDicByID(textId);
        if (textId == DIC_ID.SERVER_NETERR) text = ClientNetMng.WithServerError(text);
        Show(Utils.GetDicByID(titleDicID), text, eType);
    }

    /// <summary>Shows the result of a login without the account platform, whether immediate or after waiting in the queue.</summary>
    public static void ShowNameLogin(int result)
    {
        if (result == LoginResult.Success)
        {
            ClientNetLogic.GetInstance().SetIsInGame(true);
            ServerTopWindow.AwaitCharacters();
        }
        if (result != LoginResult.Queued) QueueUpUIMessageController.CloseQueueUpUI();
        ShowLoginMessageBox(result, EventLogin, MESSAGEBOX_TYPE.TYPE_OK, DIC_ID.TITLE);
    }

    static void Show(string title, string text, MESSAGEBOX_TYPE type)
    {
        if (MessageBoxLogic.Instance().Lives(out var box))
        {
            // The box may still contain the data of an earlier question, so clear it. After a lost connection, keep it, because the button then leads
            // back to the login screen.
            if (box.EPassword != MessageBoxLogic.PASSWORD.SERVER) box.CleanData();
            box.ShowMessageBox(title, text, type);
            return;
        }
        switch (type)
        {
            case MESSAGEBOX_TYPE.TYPE_WAIT:
                MessageBoxLogic.OpenWaitBox(text, 2f * TimeOut, password: MessageBoxLogic.PASSWORD.SERVER);
                break;
            case MESSAGEBOX_TYPE.TYPE_OKCANCEL:
                MessageBoxLogic.OpenOKCancelBox(text, title, password: MessageBoxLogic.PASSWORD.SERVER);
                break;
            case MESSAGEBOX_TYPE.TYPE_OK:
                MessageBoxLogic.OpenOKBox(text, title, password: MessageBoxLogic.PASSWORD.SERVER);
                break;
        }
    }

    /// <summary>Shows the connecting window until a result clears <see cref="isWaiting"/> or the time runs out.</summary>
    public static IEnumerator ShowConnectMessageBox()
    {
        UIManager.ShowUI(UIInfo.ServerMessage);
        isWaiting = true;
        for (var start = Clock.Now; isWaiting;)
        {
            if (Clock.Now - start >= TimeOut)
            {
                ShowLoginMessageBox(TimedOut, EventLogin, MESSAGEBOX_TYPE.TYPE_OK, DIC_ID.TITLE);
                yield break;
            }
            yield return Wait.Frame;
        }
    }

    /// <summary>Logs in once the connecting window is visible, or after the given time. Logging in blocks the game, so the window must open first.</summary>
    public static IEnumerator DoFunc_AfterMessageIsShow(LoginDelegate loginDelegate, float waitTime)
    {
        for (var start = Clock.Now; !IsMessageShown() && Clock.Now - start < waitTime;) yield return Wait.Frame;
        yield return Wait.Frame;
        yield return Wait.Frame;
        loginDelegate();
    }

    static bool IsMessageShown() =>
        UIManager.Instance.Lives(out var windows) && (windows.IsUIShow(UIInfo.ServerMessage) || windows.IsUIShow(UIInfo.MessageBox));

    /// <summary>Shows a window during the account platform's login, until that ends or the time runs out.</summary>
    public static IEnumerator ShowSdkTokenLoginMessageBox()
    {
        UIManager.ShowUI(UIInfo.TokenLoadingMessage);
        isTokenWaiting = true;
        for (var start = Clock.Now; isTokenWaiting;)
        {
            if (Clock.Now - start >= TokenTimeOut)
            {
                EndSdkTokenLogin();
                yield break;
            }
            yield return Wait.Frame;
        }
    }

    public static void EndSdkTokenLogin()
    {
        isTokenWaiting = false;
        UIManager.CloseUI(UIInfo.TokenLoadingMessage);
    }
}
