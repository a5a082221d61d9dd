// Assigns positions to models that have their own camera. They are so far apart that no camera sees another model.
public partial class FakeModelObj
{
    public const int MaxFakeModelNum = 40;

    static readonly bool[] UseedFakeModelIDs = new bool[MaxFakeModelNum];
    static int CurFreeFakeObjID;

    int m_FakeModelObjID = -1;

    public int GetFakeObjID() => m_FakeModelObjID;
    public void SetFakeObjID(int id) => m_FakeModelObjID = id;

    public static bool IsHasFreeFakeObjID() => Array.IndexOf(UseedFakeModelIDs, false) >= 0;

    /// <summary>Reserves a free position and returns its number, or -1 if there is none.</summary>
    public static int AllocFakeObjID()
    {
        var free = Array.IndexOf(UseedFakeModelIDs, false, CurFreeFakeObjID);
        if (free < 0) free = Array.IndexOf(UseedFakeModelIDs, false);
        if (free < 0) return -1;
        UseedFakeModelIDs[free] = true;
        CurFreeFakeObjID = free + 1;
        return free;
    }

    void LeavePlace()
    {
        if (m_FakeModelObjID is >= 0 and < MaxFakeModelNum) UseedFakeModelIDs[m_FakeModelObjID] = false;
        m_FakeModelObjID = -1;
    }

    static void ForgetPlaces()
    {
        Array.Clear(UseedFakeModelIDs);
        CurFreeFakeObjID = 0;
    }
}
