/*
 * Represents a gatherable object whose data comes from its attribute row and whose body comes from
 * a role model row. InitObjAttr has to run before InitCollectObjModel, because it supplies
 * objModelID. After that, OnFrame keeps the glow and the name plate in step with
 * IsMissionCollectObj, which scripts set. The plate follows CanInteract and so also depends on
 * level and role flags, while the glow does not. CheckMission is a separate question to the
 * mission scripts, with answers shared by all objects of the same type.
 */
using Engine;
using GCGame.Table;
using static GlobalDefine;

/// <summary>An object that can be gathered. Players can only take objects that scripts mark as needed. These glow and show their name.</summary>
public class ClientCollectObj : ModelObjWLP
{
    const int Level = (int)CharAtb.ChgAtb_Level, LevelTooLow = 12993, NameStyle = 12;
    const float HighestStep = 0.5f, SteepestSlope = 90f;

    // The cached results of the mission scripts for each type of object. They are only valid for one frame.
    static readonly Dictionary<int, int> m_CollectMap = [];
    static readonly Dictionary<int, bool> m_ChkMissionMap = [];

    /// <summary>
    /// The handle of the running glow. 0 means that none is playing, which is what allows
    /// PlayWantedEffect to start one.
    /// </summary>
    public uint effectGlobalID;

    /// <summary>Whether the object is needed for a mission. Set by scripts.</summary>
    public bool IsMissionCollectObj;
    public UIHeadInfoHolder? Holder = new();
    public int[]? missionIDs;
    object?[]? temp;

    /// <summary>
    /// The dictionaries are static and outlive the objects, so they are emptied when the game ends.
    /// </summary>
    static ClientCollectObj() => GameStatics.EndWithGame(static () =>
    {
        m_CollectMap.Clear();
        m_ChkMissionMap.Clear();
    });

    public ClientCollectObj() => objType = ObjType.OBJTYPE_COLLECT;

    /// <summary>
    /// Looked up on each access. Without a row, the properties below give "" or -1, which the other
    /// methods read as no name plate, no effect, no required level and no limit.
    /// </summary>
    Tab_CollectAttr? Row => TableManager.GetCollectAttrByID(objAttrID, 0);

    public string objName => Row?.Name ?? "";
    public int effectID => Row?.EffectID ?? -1;
    public int collectLevel => Row?.CollectLevel ?? -1;
    public int collectLimitFlag => Row?.CollectLimitFlag ?? -1;

    public override bool InitObjAttr()
    {
        if (Row is not { } row) return false;
        (objModelID, missionIDs) = (row.ModelId, row.MissionID);
        Object.SetLayer(Layers.Number("CityCha"), true);
        return true;
    }

    public bool InitCollectObjModel()
    {
        if (TableManager.GetRoleModelByID(objModelID, 0) is not { } model) return false;
        (animationPath, modelPath, objScale) = (model.AnimPath, model.ResPath, model.Scale);
        // Reuses a Mover that is already present, so that a repeated call does not add a second
        // one.
        var body = Get<Mover>().Lives(out var present) ? present : Object.Add<Mover>();
        SetRadius(model.Radius);
        // The centre lies at half the height, so a body 2 high spans 0 to 2 above the object's
        // origin. The step is limited by both the constant and the model: a height of 2 gives 0.5,
        // a height of 0.3 gives 0.3.
        SetHeight(model.Height);
        (body.Radius, body.Height, body.Center) = (model.Radius, model.Height, new Vector3(0f, model.Height * 0.5f, 0f));
        (body.StepOffset, body.SlopeLimit) = (MathF.Min(model.Height, HighestStep), SteepestSlope);
        InitNameBord(model.HeadInfoHeight);
        return true;
    }

    void InitNameBord(float height)
    {
        if (objName == "" || Holder == null) return;
        Holder.CreateHeadInfo(Object, this);
        Holder.RefreshNameBoardNotClientCha(NameBordType.Teleport, objName, NameStyle, Colour.White, false);
        Holder.UpdateHeadAttachDeltHeight(height);
        // The plate starts hidden. UpdateNameBoard shows it once CanInteract allows it.
        Holder.SetNameBoardVisible(false);
    }

    public override void OnStart() => PlayWantedEffect();

    public override void OnFrame()
    {
        UpdateEffect();
        UpdateNameBoard();
        materialeffectController?.Update();
    }

    public void UpdateEffect()
    {
        // Without a player or an effect manager, a running effect and its handle are left as they
        // are.
        if (ObjManager.Instance.PlayerCha == null || GameManager.gameManager == null || !GameManager.gameManager.EffectManager.Lives(out var effects)) return;
        if (NeedPlayEffect())
        {
            PlayWantedEffect();
        }
        else if (effectGlobalID != 0)
        {
            effects.StopEffect(effectGlobalID);
            // Clearing the handle lets the glow start again if scripts mark the object once more.
            effectGlobalID = 0;
        }
    }

    void PlayWantedEffect()
    {
        if (effectGlobalID != 0 || !NeedPlayEffect() || GameManager.gameManager == null || !GameManager.gameManager.EffectManager.Lives(out var effects)) return;
        effects.PlayEffect(effectID, Object, Vector3.Zero, Quaternion.Identity, -1f, out effectGlobalID, Object.Layer);
    }

    /// <summary>
    /// Passes false because this runs in each frame and would otherwise repeat the notice.
    /// </summary>
    public void UpdateNameBoard() => Holder?.SetNameBoardVisible(CanInteract(false));

    public bool NeedPlayEffect() => effectID >= 1 && IsMissionCollectObj;

    /// <summary>Whether the player can take the object.</summary>
    public override bool CanInteract(bool showNotice)
    {
        if (ClientCI.GetClientCI() is not { } data || !IsMissionCollectObj) return false;
        if (ObjManager.Instance.PlayerCha.Lives(out var player) && (player.IsEnbleFlag(RoleFlagType.ESCORT) || player.IsEnbleFlag(RoleFlagType.YOUJIE))) return false;
        // A collectLevel below 1 means no requirement. With 30, a player at level 29 is refused
        // and, if asked for, gets a notice naming 30.
        if (collectLevel < 1 || data.GetAtb(Level) >= collectLevel) return true;
        if (showNotice) CentreNoticeLogic.AddNotice(LevelTooLow, collectLevel);
        return false;
    }

    /// <summary>
    /// True only if a flag is configured and the player's flag is 0. Without player data the
    /// comparison is with null and gives false.
    /// </summary>
    public bool IsCollectLimit() => collectLimitFlag > 0 && ClientCI.GetClientCI()?.GetFlag(collectLimitFlag) == 0;

    /// <summary>Whether a mission requires this type of object. Also true for types that do not belong to a mission.</summary>
    public bool CheckMission()
    {
        if (missionIDs is not { Length: > 0 }) return true;
        // Both maps are written together below, so an entry for this frame guarantees that an
        // answer is stored too.
        if (m_CollectMap.TryGetValue(objAttrID, out var frame) && frame == Clock.Frame) return m_ChkMissionMap[objAttrID];
        // Only the first returned value counts. A number that converts to 1, or the boolean true,
        // means required. A string never does.
        temp = Scripts.CallModule("MissionManager", "CheckCollectMission", objAttrID);
        m_CollectMap[objAttrID] = Clock.Frame;
        // If the scripts return nothing, the object is not required.
        return m_ChkMissionMap[objAttrID] = temp is [IConvertible answer, ..] && answer is not string && Convert.ToInt32(answer) == 1;
    }

    public override void OnDestroyed()
    {
        Holder?.ReleaseHeadInfo();
        Holder = null;
        base.OnDestroyed();
        Scripts.Call("ClientCollectObjManager.RemoveCollectObj", objID, objAttrID);
    }
}
