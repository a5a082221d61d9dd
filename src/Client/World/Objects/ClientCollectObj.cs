// Stand-in: nothing can be gathered.
public class ClientCollectObj : ModelObjWLP
{
    public ClientCollectObj() => objType = GlobalDefine.ObjType.OBJTYPE_COLLECT;
    public override bool InitObjAttr() => GCGame.Table.TableManager.GetCollectAttrByID(objAttrID, 0) != null;
    public bool InitCollectObjModel() => true;
}
