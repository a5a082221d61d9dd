using Engine;
using static HeadInfoHolderData;

/// <summary>
/// Gives a character or object access to its name plate. Plates are created a few frames after they were requested. Until then, calls are stored, and
/// they are carried out when the plate is ready.
/// </summary>
public partial class UIHeadInfoHolder
{
    public const int maxCachedHeadInfoData = 10;
    public const string headInfoAttachPointName = "HeadAttachPoint";

    /// <summary>Empty records for reuse.</summary>
    public static readonly List<HeadInfoHolderData> cacheHeadInfoData = [];

    static UIHeadInfoHolder() => GameStatics.EndWithGame(cacheHeadInfoData.Clear);

    public UIHeadInfo? headInfoLogic;

    /// <summary>The character or object that the plate belongs to. Null for dropped items.</summary>
    public EngineObject? headInfoObtainObj;
    public Transform? headAttachObj;
    public bool bHasLoadUIPrefab, bAttachInModel, bReleaseHeadInfo;
    public bool bNameBoardVisible = true;
    public HeadInfoHolderData? headInfoData;
    public NameBordType nameBoardType;

    ClientCha? Cha => headInfoObtainObj is ClientCha cha && cha != null ? cha : null;

    /// <summary>Creates the plate for anything except dropped items.</summary>
    public void CreateHeadInfo(SceneObject actorObject, EngineObject? headInfoObtainObj)
    {
        AttachTo(actorObject);
        this.headInfoObtainObj = headInfoObtainObj;
        CreateUIHeadInfoLogic();
    }

    /// <summary>Creates the plate for a dropped item.</summary>
    public void CreateHeadInfo(SceneObject actorObject, string name, Colour nameColor, int nameFont)
    {
        AttachTo(actorObject);
        var record = Record(CommandType.CreateHeadInfo_WithNameAndTitle);
        (record.name, record.nameColor, record.nameFont) = (name, nameColor, nameFont);
        CreateUIHeadInfoLogic();
    }

    void AttachTo(SceneObject actor)
    {
        var point = actor.Transform.Find(headInfoAttachPointName);
        if (point == null)
        {
            point = new SceneObject(headInfoAttachPointName).Transform;
            point.SetParent(actor.Transform, false);
        }
        headAttachObj = point;
    }

    /// <summary>Requests the plate. Only the first call has an effect, even if there was no manager at the time.</summary>
    public void CreateUIHeadInfoLogic()
    {
        if (bHasLoadUIPrefab) return;
        bHasLoadUIPrefab = true;
        if (!HeadInfoManager.Instance.Lives(out var manager) || headAttachObj == null) return;
        var modelShown = headInfoObtainObj is not ModelObjWLP model || model == null || model.GetIsModelShow();
        manager.CreateHeadInfo(headAttachObj, CreateUIHeadInfoCallBack, modelShown);
    }

    public void CreateUIHeadInfoCallBack(UIHeadInfo headInfo)
    {
        headInfoLogic = headInfo;
        headInfo._target = headAttachObj;
        if (Cha.Lives(out var cha) && headInfo.uiLogicModule.Lives(out var module) && module.List_Object.Length > 1) module.List_Object[1] = cha.cachedGameObject;
        if (bReleaseHeadInfo)
        {
            ReleaseHeadInfo();
            return;
        }
        UpdateHeadInfoPosition();
        ReplayStoredCalls();
        SetNameBoardVisible(bNameBoardVisible);
    }

    /// <summary>Carries out the stored calls. Some are stored again if they are not possible yet, so only the original ones are processed.</summary>
    void ReplayStoredCalls()
    {
        if (headInfoData is not { } record) return;
        for (var left = record.Commands.Count; left > 0; left--) Replay(record.Commands.Dequeue(), record);
        CacheHeadInfoData(record);
        headInfoData = null;
    }

    void Replay(CommandType command, HeadInfoHolderData record)
    {
        switch (command)
        {
            case CommandType.SetNameBoardAndBloodState: SetNameBoardAndBloodState(record.bShowNameInfo, record.bShowBlood); break;
            case CommandType.SetNameSuffix: SetNameSuffix(record.NameSuffix); break;
            case CommandType.ReleaseHeadInfo: ReleaseHeadInfo(); break;
            case CommandType.ChangeHeadInfoShowState: ChangeHeadInfoShowState(record.bChangeHeadInfoShowState_State); break;
            case CommandType.ChangeAttachPointToModel: ChangeAttachPointToModel(record.attachToModelHeight); break;
            case CommandType.ChangeAttachPointToChaRoot: ChangeAttachPointToChaRoot(); break;
            case CommandType.RefreshPKModel: RefreshPkModel(); break;
            case CommandType.SetDie: Die(); break;
            case CommandType.RefreshTongFlag: RefreshTongFlag(record.tongInfo, true); break;
            case CommandType.RefreshTongAndPost: RefreshTongAndPost(record.tongInfo, true); break;
            case CommandType.RefreshTitle: RefreshTitle(record.title, record.titleFontStyle, true); break;
            case CommandType.RefreshOverHeadMark: RefreshOverHeadMark(); break;
            case CommandType.RefreshMissionNPCMissionSprite: RefreshMissionNPCMissionSprite(record.allMission); break;
            case CommandType.RefreshCaption: RefreshCaption(record.bIsCaption); break;
            case CommandType.CreateBlood: RefreshBlood(true); break;
            case CommandType.RefreshBlood: RefreshBlood(false); break;
            case CommandType.CreateHeadInfo_WithNameAndTitle: SetNameAndNameColorSize(record.name, record.nameColor, record.nameFont); break;
            case CommandType.RefreshNameBoardNotClientCha:
                RefreshNameBoardNotClientCha((NameBordType)record.nameBoardType, record.name, record.nameFont, record.nameColor, true);
                break;
            case CommandType.RefreshClientChaNameBoard: RefreshClientChaNameBoard(); break;
            case CommandType.RefreshFarmOverHeadMark: RefreshFarmOverHeadMark(record.FarmOverHeadMarkState, false); break;
            case CommandType.RefreshSpeechBubble: RefreshSpeechBubble(record.speechBubbleText, record.chatBubbleInfo); break;
            case CommandType.RefreshEscortIcon: RefreshEscortIcon(record.escortStatus, record.escortSafe, true); break;
            case CommandType.FSBangMonsterBeHit: RefreshFSBangMonsterHeadInfo(record.FSBangMonsterHeadInfo); break;
        }
    }

    /// <summary>Stores a call for later. The caller writes the values into the record.</summary>
    HeadInfoHolderData Record(CommandType command)
    {
        var record = ValidCommandQueue();
        record.Commands.Enqueue(command);
        return record;
    }

    public HeadInfoHolderData ValidCommandQueue()
    {
        if (headInfoData is not null) return headInfoData;
        if (cacheHeadInfoData.Count == 0) return headInfoData = new HeadInfoHolderData();
        headInfoData = cacheHeadInfoData[^1];
        cacheHeadInfoData.RemoveAt(cacheHeadInfoData.Count - 1);
        return headInfoData;
    }

    public static void CacheHeadInfoData(HeadInfoHolderData? data)
    {
        if (data is null || cacheHeadInfoData.Count >= maxCachedHeadInfoData) return;
        data.Clear();
        cacheHeadInfoData.Add(data);
    }

    /// <summary>Releases the plate. If it has not been created yet, it is released as soon as it has been.</summary>
    public void ReleaseHeadInfo()
    {
        if (headInfoLogic == null)
        {
            bReleaseHeadInfo = true;
            return;
        }
        if (HeadInfoManager.Instance.Lives(out var manager)) manager.ReleaseHeadInfo(headInfoLogic);
        headInfoLogic = null;
    }
}

/// <summary>The type of a name plate, which determines its font styles and depths.</summary>
public enum NameBordType { MainPlayer = 0, OtherPlayer = 1, NPC = 2, Monster = 3, Pet = 4, Teleport = 5, Other = 6, Item = 7, Escort = 8, CollectObj = 9 }
