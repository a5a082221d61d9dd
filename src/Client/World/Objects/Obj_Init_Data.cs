using static GlobalDefine;

/// <summary>The values for creating a character or a dropped item. Positions are in units, and the direction is in radians.</summary>
public class Obj_Init_Data
{
    /// <summary>Reused for each message from the server, so its values must be copied if they are needed later.</summary>
    public static readonly Obj_Init_Data Instance = new();
    static Obj_Init_Data() => GameStatics.EndWithGame(Instance.CleanUp);

    public float m_fX, m_fZ, m_fDir;

    /// <summary>The attribute ID of a character, or the item ID of a dropped item.</summary>
    public int m_RoleAttrID;
    public int m_RoleModelID, m_ObjID, m_nProfession, m_nSex;
    public string m_strTitleName = "";
    public bool m_IsDie;
    public int m_PkModel, m_MountID;
    public float m_MoveSpeed;
    public readonly int[] m_EquipVisual = new int[(int)EquipVisual.EQUIPVISUAL_MAX];

    /// <summary>The character ID of a player, or 0 for all other objects.</summary>
    public long m_CharID;

    /// <summary>The side that a character is on, or the number of items.</summary>
    public int m_Param1;
    public RoleState m_CurrState;

    /// <summary>The duration of the state in seconds.</summary>
    public float m_CurrStateTime;

    public Obj_Init_Data() => CleanUp();

    public void CleanUp()
    {
        m_fX = m_fZ = m_fDir = m_MoveSpeed = m_CurrStateTime = 0f;
        m_RoleAttrID = m_RoleModelID = m_ObjID = m_PkModel = m_MountID = -1;
        m_nProfession = m_nSex = m_Param1 = 0;
        m_strTitleName = "";
        m_IsDie = false;
        m_CharID = 0;
        m_CurrState = RoleState.STATE_INVALID;
        Array.Clear(m_EquipVisual);
    }

    /// <summary>Copies the visual IDs of the equipment. Any beyond the number of slots are ignored.</summary>
    public void SetEquipVisuals(IReadOnlyList<uint> visuals)
    {
        for (var i = 0; i < Math.Min(visuals.Count, m_EquipVisual.Length); i++) m_EquipVisual[i] = (int)visuals[i];
    }
}

/// <summary>The values for creating an object that can be gathered.</summary>
public class Collect_Init_Data
{
    public static readonly Collect_Init_Data Instance = new();
    static Collect_Init_Data() => GameStatics.EndWithGame(Instance.CleanUp);

    public int m_ObjID = -1, m_AttrID = -1;
    public float m_fX, m_fZ, m_fDir;

    public void CleanUp() => (m_ObjID, m_AttrID, m_fX, m_fZ, m_fDir) = (-1, -1, 0f, 0f, 0f);
}
