using Engine;

// Stand-in: dropped items lie where they fell.
public class ClientItemObj : ObjWLP
{
    public int ItemModelID, ItemNum;
    public ClientCha? Owner;

    public ClientItemObj() => objType = GlobalDefine.ObjType.OBJTYPE_ITEM;
    public bool InitItemRoleModel() => GCGame.Table.TableManager.GetItemBaseByID(ItemModelID, 0) != null;
    public bool InitVisualManager(SceneObject root) => true;
    public bool SetEquipVisual(int[] equipVisuals, ModelVisualManager.LoadMainBoneFinish loadFinish, object? param1, object? param2, object? param3) => true;
}
