/// <summary>The key bindings for movement and skills, which are set by scripts.</summary>
public class KeyBoardManager
{
    public enum keyIndexEnum
    {
        NONE = -1, MOVE_FORWARD = 0, MOVE_DOWN = 1, MOVE_LEFT = 2, MOVE_RIGHT = 3, SKILL_NORMAL_ATTACK = 4, SKILL_SIDEWAY = 5,
        SKILL_CONFIG_1 = 6, SKILL_CONFIG_2 = 7, SKILL_CONFIG_3 = 8, SKILL_CONFIG_4 = 9, SKILL_CONFIG_5 = 10, SKILL_CONFIG_6 = 11,
        SKILL_CONFIG_7 = 12, SKILL_CONFIG_8 = 13, SKILL_QIBAO_BISHA = 14,
    }

    const int MAX_NEED_KEYNUM = 15;

    int[] m_KeyDatas = new int[MAX_NEED_KEYNUM];

    /// <summary>Gets or sets the key code of each slot. 0 or less means that no key is bound.</summary>
    public int[] KeyDatas { get => m_KeyDatas; set => m_KeyDatas = value; }

    public static KeyBoardManager Instance() => Singleton<KeyBoardManager>.Instance;

    public void SetKeyData(int key, int value)
    {
        if (key is >= 0 and < MAX_NEED_KEYNUM) m_KeyDatas[key] = value;
    }

    /// <summary>Returns the slot that a key is bound to, or -1.</summary>
    public int GetkeyIndex(int keyCode) => keyCode <= 0 ? (int)keyIndexEnum.NONE : Array.IndexOf(m_KeyDatas, keyCode);

    /// <summary>Converts held keys to a direction. If two opposite keys are held, the later one in the list is used.</summary>
    public void GetPlayerMoveDirection(List<int>? keyCodeList, ref float h, ref float v)
    {
        if (keyCodeList == null) return;
        foreach (var code in keyCodeList)
        {
            if (code <= 0) continue;
            if (code == Key(keyIndexEnum.MOVE_LEFT)) h = -1f;
            else if (code == Key(keyIndexEnum.MOVE_RIGHT)) h = 1f;
            else if (code == Key(keyIndexEnum.MOVE_DOWN)) v = -1f;
            else if (code == Key(keyIndexEnum.MOVE_FORWARD)) v = 1f;
        }
    }

    public void CleanKeyDatas() => Array.Fill(m_KeyDatas, -1);

    int Key(keyIndexEnum slot) => m_KeyDatas[(int)slot];
}
