/*
 * Numbers the kinds of message box, the game events and the text filters.
 */
namespace Games.GlobeDefine;

public class GameDefine_Globe
{
    /// <summary>
    /// TYPE_MAX is one above the last kind, so adding a kind means raising it.
    /// </summary>
    public enum MESSAGEBOX_TYPE { TYPE_INVALID = -1, TYPE_OK = 0, TYPE_OKCANCEL = 1, TYPE_WAIT = 2, TYPE_MAX = 3 }

    /// <summary>The IDs of <see cref="Games.Events.GameEvent"/>.</summary>
    public enum EVENT_DEFINE
    {
        EVENT_INVALID = -1, EVENT_ENTERGAME = 0, EVENT_CHANGESCENE = 1, EVENT_CONNECT_SUCCESS = 2, EVENT_CONNECT_FAIL = 3,
        EVENT_MISSION_COLLECTITEM = 4, EVENT_COLLECTITEM_RESEED = 5, EVENT_QINGGONG = 6,
    }

    public enum STRFILTER_TYPE { STRFILTER_CHAT = 0, STRFILTER_NAME = 1 }
}
