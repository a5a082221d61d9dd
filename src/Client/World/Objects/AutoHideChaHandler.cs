/// <summary>
/// Limits how many other players are visible, according to the player's settings. Friends take priority over enemies, and enemies over others.
/// Characters that enter or leave the view are updated immediately. The others receive a command and follow it on their next update.
/// </summary>
public class AutoHideChaHandler : Singleton<AutoHideChaHandler>
{
    readonly LinkedList<ClientCha> NormalRelationVisibleList = [], StrongFriendRelationVisibleList = [], StrongEnemeyRelationVisileList = [];
    readonly LinkedList<ClientCha> HideVisibleChaList = [];

    public readonly Dictionary<int, ClientCha> ShowModelListInView = [];

    /// <summary>Returns how many more players can be shown. Negative if there are too many.</summary>
    public int GetShowClientChaCount() => PlayerPreferenceData.MaxPlayerNum - ShowModelListInView.Count;
    public int GetHideClientChaCount() => -GetShowClientChaCount();
    public bool IsInShowModelList(int objID) => ShowModelListInView.ContainsKey(objID);

    public void AddToVisibleRelationList(VisibleListType kind, LinkedListNode<ClientCha> node)
    {
        node.List?.Remove(node);
        switch (kind)
        {
            case VisibleListType.Normal:
                NormalRelationVisibleList.AddLast(node);
                break;
            case VisibleListType.StrongFriend:
                StrongFriendRelationVisibleList.AddLast(node);
                break;
            case VisibleListType.StrongEnemy:
                StrongEnemeyRelationVisileList.AddLast(node);
                break;
            default:
                DebugLogger.LogError("Add to visible relation list error");
                break;
        }
        var cha = node.Value;
        var shown = cha.GetIsModelShow();
        if (GetShowClientChaCount() < 1)
        {
            if (!shown) return;
            cha.HideOrShowModel(false);
        }
        else
        {
            if (shown) NotifyVisibleStateChanged(cha, true);
            if (shown || !cha.isNeedShowInCamera()) return;
            cha.HideOrShowModel(true);
        }
        cha.ModelCommand = ClientCha.ModelCommandType.None;
    }

    public void AddToInVisibleRelationList(LinkedListNode<ClientCha>? node)
    {
        if (node == null)
        {
            DebugLogger.LogError("Remove from visible list linked node is null");
            return;
        }
        var wasInList = node.List != null;
        node.List?.Remove(node);
        HideVisibleChaList.AddLast(node);
        if (wasInList && GetShowClientChaCount() < 0 && node.Value.GetIsModelShow()) node.Value.HideOrShowModel(false);
    }

    public void NotifyVisibleStateChanged(ClientCha cha, bool isVisible)
    {
        if (isVisible) ShowModelListInView[cha.objID] = cha;
        else Uncount(cha);
    }

    /// <summary>Removes a character from the visible ones, unless its ID now belongs to a different character.</summary>
    void Uncount(ClientCha cha)
    {
        if (ShowModelListInView.TryGetValue(cha.objID, out var shown) && ReferenceEquals(shown, cha)) ShowModelListInView.Remove(cha.objID);
    }

    public void RemoveListNode(LinkedListNode<ClientCha>? node)
    {
        if (node == null) return;
        node.List?.Remove(node);
        Uncount(node.Value);
    }

    /// <summary>Shows or hides players to match the limit.</summary>
    public void CheckVisible()
    {
        int room = GetShowClientChaCount(), shown = ShowModelListInView.Count;
        if (room < 0) Hide(-room);
        else if (room > 0 && shown != NormalRelationVisibleList.Count + StrongFriendRelationVisibleList.Count + StrongEnemeyRelationVisileList.Count) Show(room);
        ShareEffects();
    }

    /// <summary>
    /// Shows shadows and attached effects that were hidden because of the quality limit, as soon as the limit allows it. Players out of view lose
    /// theirs first.
    /// </summary>
    void ShareEffects()
    {
        if (PlayerPreferenceData.HidePlayerEffect) return;
        foreach (var cha in ShowModelListInView.Values)
        {
            if (cha == null || cha.materialeffectController is not { HangEffectEnabled: false }) continue;
            if (!EngineEffectsInterface.CanOtherPlayerShowEffect() && !HideEffectsOutOfView()) return;
            cha.HideOrShowEffect(true);
        }
    }

    /// <summary>Hides the effects of one player who is out of view. Returns false if there is none.</summary>
    bool HideEffectsOutOfView()
    {
        foreach (var cha in HideVisibleChaList)
        {
            if (cha == null || cha.materialeffectController is not { HangEffectEnabled: true }) continue;
            cha.HideOrShowEffect(false);
            return true;
        }
        return false;
    }

    public void OnHidePlayerNumChanged() => CheckVisible();

    void Show(int room)
    {
        room -= ShowPlayerFromVisibleList(StrongFriendRelationVisibleList, room);
        room -= ShowPlayerFromVisibleList(StrongEnemeyRelationVisileList, room);
        ShowPlayerFromVisibleList(NormalRelationVisibleList, room);
    }

    void Hide(int need)
    {
        need -= HidePlayerFromVisibleList(NormalRelationVisibleList, need);
        need -= HidePlayerFromVisibleList(StrongEnemeyRelationVisileList, need);
        HidePlayerFromVisibleList(StrongFriendRelationVisibleList, need);
    }

    /// <summary>Shows players from a list, starting with the one that has been in view the longest. Returns the number of players shown.</summary>
    public int ShowPlayerFromVisibleList(LinkedList<ClientCha>? list, int maxCount)
    {
        var given = 0;
        for (var node = list?.First; node != null && given < maxCount; node = node.Next)
        {
            var cha = node.Value;
            if (cha == null || cha.GetIsModelShow() || !cha.isNeedShowInCamera()) continue;
            cha.ModelCommand = ClientCha.ModelCommandType.ShowCommand;
            given++;
        }
        return given;
    }

    /// <summary>Hides players from a list, starting with the one that came into view last. Returns the number of players hidden.</summary>
    public int HidePlayerFromVisibleList(LinkedList<ClientCha>? list, int maxCount)
    {
        var given = 0;
        for (var node = list?.Last; node != null && given < maxCount; node = node.Previous)
        {
            var cha = node.Value;
            if (cha == null)
            {
                DebugLogger.LogError("HidePlayerFromVisibleList client cha is null");
                continue;
            }
            if (!cha.GetIsModelShow()) continue;
            cha.ModelCommand = ClientCha.ModelCommandType.HideCommand;
            given++;
        }
        return given;
    }

    public virtual void OnChangeScene() => ClearAllRecord();
    public virtual void OnChangeRole() => ClearAllRecord();

    public void ClearAllRecord()
    {
        NormalRelationVisibleList.Clear();
        StrongFriendRelationVisibleList.Clear();
        StrongEnemeyRelationVisileList.Clear();
        HideVisibleChaList.Clear();
        ShowModelListInView.Clear();
    }
}
