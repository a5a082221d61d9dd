using Engine;
using GCGame;
using static GlobalDefine;

/// <summary>A character that only the client knows: it plays in a cutscene or belongs to the scene's look.</summary>
public class ActorObj : ClientCha
{
    public int objDefaultWeaponVisualID;
    public LifeTimeType ActorLifeTimeType = LifeTimeType.Invalid;

    /// <summary>It stands in the scene as others do, and in no cutscene.</summary>
    internal bool BelongsToScene;

    static int[] NoVisuals => new int[(int)EquipVisual.EQUIPVISUAL_MAX];

    /// <summary>The id given out last.</summary>
    public static int actorID { get => GlobeVariable.ClientNPCObjID; set => GlobeVariable.ClientNPCObjID = value; }

    /// <summary>A copy of the main player; before there is one, of the role that was chosen.</summary>
    public static SceneObject? CreateMainPlayerModel()
    {
        if (ClientCI.GetClientCI() is not { } data) return null;
        actorID++;
        if (data.GetClientCha().Lives(out var player))
            return ObjManager.Instance.CreateMainPlayerActorObj(player.chaEquipVisual, player.chaProfession, player.objModelID, player.objAttrID, actorID,
                player.GetFashionHairColorHSB(), player.GetFashionEquipColorHSB(), data.GetFlag(WlpFlag.LingYunBuffID), data.GetFlag(WlpFlag.FaXiangBuffID));
        if (GameManager.gameManager.PlayerDataPool.currentRoleData is not { ModelVisualID: >= 1 } role)
            return ObjManager.Instance.CreateMainPlayerActorObj(data.chaEquipVisual, data.GetAtb(CharAtb.ChgAtb_Profesion), 0,
                data.GetAtb(CharAtb.ChgAtb_RoleAttrID), actorID, 0, 0, data.GetFlag(WlpFlag.LingYunBuffID), data.GetFlag(WlpFlag.FaXiangBuffID));
        return ObjManager.Instance.CreateMainPlayerActorObj(role.chaEquipVisual, Utils.GetProfessionID(role.ModelVisualID),
            Utils.GetRoleModelIdFromRoleAttrId(role.ModelVisualID), role.ModelVisualID, actorID, role.nFashionHairColor, role.nFashionEquipColor,
            role.nLingYunBuffID, role.nFaXiangBuffID);
    }

    /// <summary>An actor that was made ahead, if one may be used; else a new one.</summary>
    public static SceneObject? CreateModel(int roleModelID, bool usePreLoadCache)
    {
        if (usePreLoadCache && BundlePreLoadManager.Instance.ActorObjDic.TryGetValue(roleModelID, out var waiting) && waiting.Count > 0)
        {
            var actor = waiting[^1];
            waiting.RemoveAt(waiting.Count - 1);
            if (actor != null)
            {
                actor.Object.Active = true;
                actor.TakeSceneLight();
                return actor.Object;
            }
        }
        return ObjManager.Instance.CreateAcotrObjModel(NoVisuals, 0, roleModelID, ++actorID);
    }

    public static SceneObject? CreatePreLoadModel(int roleModelID) => ObjManager.Instance.CreatePreLoadActorObjModel(NoVisuals, 0, roleModelID, ++actorID);
    public static SceneObject? CreatePreLoadSceneNpc(int roleModelID) => ObjManager.Instance.CreateSceneNPCModel(NoVisuals, 0, roleModelID, ++actorID);

    /// <summary>An actor that was made ahead stands in a scene that wasn't there yet.</summary>
    void TakeSceneLight()
    {
        if (CastShadowFromSceneLight()) materialeffectController?.RefreshShadowIntensity();
    }

    public void ReleaseByIsCacheObj()
    {
        LeaveRegistry();
        Destroy(Object);
    }

    /// <summary>Ids begin again with each scene: an actor that was made ahead may share its id with one that plays.</summary>
    void LeaveRegistry()
    {
        if (objID > 0 && ReferenceEquals(ObjManager.Instance.GetObj(objID), this)) ObjManager.Instance.RemoveObj(objID, 0f);
    }

    public override void OnDestroyed()
    {
        LeaveRegistry();
        base.OnDestroyed();
    }
}
