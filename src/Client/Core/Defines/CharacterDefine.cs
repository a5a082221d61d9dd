/*
 * Numbers the online states and the maximum sizes of relation lists.
 */
namespace Games.GlobeDefine;

public class CharacterDefine
{
    public enum RELATION_TYPE { OFFLINE = 0, ONLINE = 1 }

    public enum PlayerRelationMaxNum { MAX_FRIEND_NUM = 100, MAX_STRAGER_NUM = 60, MAX_BLACK_NUM = 30 }
}
