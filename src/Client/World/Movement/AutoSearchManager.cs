using Engine;

// Stand-in: nothing is searched.
public class AutoSearchManager : Component
{
    public static AutoSearchManager? instance;
    public bool isAutoSearching;
    public void StopSearch() { }
    public void ContinueRunToPos() { }
    public void OnMainPlayerReady() { }
    public void OnSearchFinish() { }

    public bool SearchToTarget(int scnID, Vector3 pos, int lineID, int objID, int attrID, GlobalDefine.ObjType objType, float searchRaduis,
        bool searchEachFrame, Delegate? delFinish, object? param1, object? param2) => false;
}
