namespace Games.Mission;

// Stand-in: only the stored fields.
public class CurOwnMission
{
    public int m_nMissionID = -1;
    public byte m_yStatus;
    public byte m_yFlags;
    public byte m_yQuality;
    public int[] m_nParam = new int[8];
}
