using Engine;
using GCGame;
using static GlobalDefine;

/// <summary>A character that exists only on this client, such as an actor in a cutscene or a background character.</summary>
public class ActorObj : ClientCha
{
    public int objDefaultWeaponVisualID;
    public LifeTimeType ActorLifeTimeType = LifeTimeType.Invalid;

    /// <summary>Whether the actor belongs to the scene itself rather than to a cutscene.</summary>
    internal bool BelongsToScene;

    static int[] NoVisuals => new int[(int)EquipVisual.EQUIPVISUAL_MAX];

    /// <summary>The last ID that was assigned.</summary>
    public static int actorID { get => GlobeVariable.ClientNPCObjID; set => GlobeVariable.ClientNPCObjID = value; }

    /// <summary>Creates a copy of the main player, or of the selected character if the player does not exist yet.</summary>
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

    /// <summary>Returns a preloaded actor if this is allowed and there is one. Otherwise, creates a new one.</summary>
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

    /// <summary>Aligns the shadow of a preloaded actor with the scene's light, which did not exist when the actor was created.</summary>
    void TakeSceneLight()
    {
        if (CastShadowFromSceneLight()) materialeffectController?.RefreshShadowIntensity();
    }

    public void ReleaseByIsCacheObj()
    {
        LeaveRegistry();
        Destroy(Object);
    }

    /// <summary>
    /// Removes the actor from the object manager, unless its ID now belongs to another object. This can happen to preloaded actors, because IDs
    /// restart with each scene.
    /// </summary>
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
