using static GlobalDefine;

/// <summary>What a character or a dropped item is made from. Positions in units, the facing in radians.</summary>
public class Obj_Init_Data
{
    /// <summary>Shared by the announcements of the server: whoever keeps something of it copies it.</summary>
    public static readonly Obj_Init_Data Instance = new();
    static Obj_Init_Data() => GameStatics.EndWithGame(Instance.CleanUp);

    public float m_fX, m_fZ, m_fDir;

    /// <summary>For a dropped item: the item's id.</summary>
    public int m_RoleAttrID;
    public int m_RoleModelID, m_ObjID, m_nProfession, m_nSex;
    public string m_strTitleName = "";
    public bool m_IsDie;
    public int m_PkModel, m_MountID;
    public float m_MoveSpeed;
    public readonly int[] m_EquipVisual = new int[(int)EquipVisual.EQUIPVISUAL_MAX];

    /// <summary>0 for everybody who is no player.</summary>
    public long m_CharID;

    /// <summary>A character's camp, an item's count.</summary>
    public int m_Param1;
    public RoleState m_CurrState;

    /// <summary>Seconds already spent in that state.</summary>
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

    /// <summary>Takes as many visuals as there are slots; the rest stay empty.</summary>
    public void SetEquipVisuals(IReadOnlyList<uint> visuals)
    {
        for (var i = 0; i < Math.Min(visuals.Count, m_EquipVisual.Length); i++) m_EquipVisual[i] = (int)visuals[i];
    }
}

/// <summary>What a thing to gather is made from.</summary>
public class Collect_Init_Data
{
    public static readonly Collect_Init_Data Instance = new();
    static Collect_Init_Data() => GameStatics.EndWithGame(Instance.CleanUp);

    public int m_ObjID = -1, m_AttrID = -1;
    public float m_fX, m_fZ, m_fDir;

    public void CleanUp() => (m_ObjID, m_AttrID, m_fX, m_fZ, m_fDir) = (-1, -1, 0f, 0f, 0f);
}
