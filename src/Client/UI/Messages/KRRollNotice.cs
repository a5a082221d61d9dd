/*
 * Passes scrolling notices to a script function through Call, which both overloads share. The text
 * arrives as a delegate, so the dictionary is read only when the notice will really be passed on.
 */
using Engine;
using GCGame;

/// <summary>Notices that scroll across the screen. A script displays them, except in the tutorial.</summary>
public static class KRRollNotice
{
    public static void AddNotice(int dicID, int showCount, bool addToHead, bool specialNotice, params string[] args) =>
        Call("KRRollNotice.AddNoticeForCS", () => Utils.GetDicByID(dicID, args), showCount, addToHead, specialNotice);

    public static void AddNotice(string text, int showCount, bool addToHead, bool specialNotice) =>
        Call("KRRollNotice.AddNoticeStrForCS", () => text, showCount, addToHead, specialNotice);

    static void Call(string function, Func<string?> text, int showCount, bool addToHead, bool specialNotice)
    {
        // Notices without a script manager or during the tutorial are dropped, not kept for later.
        if (!LuaManager.GetInstance().Lives(out var lua) || GameManager.gameManager.RunningScene == (int)GlobalDefine.SCENE_DEFINE.SCENE_NEWGUIDE) return;
        lua.CallFunction(function, [text(), showCount, addToHead, specialNotice]);
    }
}
