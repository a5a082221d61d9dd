using Engine;

// Stand-in: models in windows have no camera, no turning by hand and a single place.
public class FakeModelObj : ModelObjWLP
{
    static FakeModelObj? user;

    public int FakeObjID, objProfession;
    public static bool IsHasFreeFakeObjID() => user == null;
    public static int AllocFakeObjID() => 0;
    public static void SetFakeLightDir(Vector3 euler) { }

    public void SetFakeObjID(int id)
    {
        FakeObjID = id;
        user = this;
    }

    public bool InitFakeRoleAttr() => true;
    public bool InitFakeRoleModel() => true;
    public bool InitVisualManager(int profession, int roleModelID) => InitVisualManager(Object);
    public void AdjustModelPos(int roleModelID) { }
}
