/*
 * Decides when the model, effects and name plate of a character are shown. For other players,
 * CheckVisible compares the position with the camera's view and, on a change, moves the character
 * between the lists of AutoHideChaHandler. HideOrShowModel carries out a decision through
 * ChangeModelState, which starts a load, changes the wish for a running one, or switches the layer
 * of a loaded model. When a load ends, OnModelLoaded picks a path by the kind of character, and
 * for other players DecideOnLoad settles the result from bIsVisible, ModelCommand and the model
 * state. Partners follow their owner.
 */
using Engine;
using GCGame.Table;
using static GlobalDefine;

// The models of other players are expensive, so they are only loaded and shown when they are in the camera's view, up to a maximum number.
public partial class ClientCha
{
    /// <summary>
    /// The viewport runs from 0 to 1 on each axis, so an x of 1.04 still counts as in view and 1.06
    /// does not. HighestPlate bounds the plate height in both directions, and exactly 10 is
    /// accepted.
    /// </summary>
    const float Margin = 0.05f, HighestPlate = 10f;
    const int ShownInPose = 1;

    static readonly int cityLayer = Layers.Number("CityCha"), actorLayer = Layers.Number("DramaActor");

    sealed class SightValues
    {
        /// <summary>Whether the character is in the camera's view, or null before the first check.</summary>
        public bool? bIsVisible;
        /// <summary>
        /// The result of the last camera check, kept to detect changes. It starts as false, so a
        /// character that is out of view at its first check triggers nothing and bIsVisible stays
        /// null.
        /// </summary>
        public bool isVisiable;
        public ModelCommandType ModelCommand;
        public VisibleListType currentInVisibleList;
    }

    SightValues ofSight = new();

    public ref bool? bIsVisible => ref ofSight.bIsVisible;
    public ref bool isVisiable => ref ofSight.isVisiable;
    public ref ModelCommandType ModelCommand => ref ofSight.ModelCommand;
    public ref VisibleListType currentInVisibleList => ref ofSight.currentInVisibleList;
    public LinkedListNode<ClientCha> visibleListNode = null!;
    public OnShowStateChanged? onShowStateChanged;

    static AutoHideChaHandler Limit => AutoHideChaHandler.Instance;

    /// <summary>
    /// Whether the character is still in the scene. Its body may remain after it has left, and its ID may belong to another character by then.
    /// </summary>
    bool IsInScene => ReferenceEquals(ObjManager.Instance.GetObj(objID), this);

    bool IsInVisibleList => currentInVisibleList is VisibleListType.Normal or VisibleListType.StrongFriend or VisibleListType.StrongEnemy;

    /// <summary>Checks whether the character is in the camera's view, with a margin on all sides.</summary>
    public void CheckVisible()
    {
        if (!IsOtherPlayer || !IsInScene || MainCameraControl.Instance() == null || !SceneCamera.Lives(out var camera)) return;
        var at = camera.WorldToViewport(transCached.Position);
        var inView = at.x >= -Margin && at.x <= 1f + Margin && at.y >= -Margin && at.y <= 1f + Margin;
        if (inView == isVisiable) return;
        if (inView) BecomeVisible();
        else BecomeInvisible();
        // Set last, so while the handlers above run, this still holds the old result and
        // bIsVisible already the new one.
        isVisiable = inView;
    }

    static Camera? SceneCamera => GameManager.gameManager.ActiveScene?.MainCamera;

    /// <summary>
    /// Sends no notification, unlike BecomeInvisible, because HideOrShowModel reports a shown model
    /// once its state has changed.
    /// </summary>
    void BecomeVisible()
    {
        bIsVisible = true;
        headInfoHodler?.SetNameBoardVisible(true);
        HandleVisibleListOnVisible();
    }

    void BecomeInvisible()
    {
        bIsVisible = false;
        headInfoHodler?.SetNameBoardVisible(false);
        HandleVisibleListOnInvisible();
        Limit.NotifyVisibleStateChanged(this, false);
    }

    public void HandleVisibleListOnVisible()
    {
        currentInVisibleList = GetVisibleListType();
        Limit.AddToVisibleRelationList(currentInVisibleList, visibleListNode);
    }

    public void HandleVisibleListOnInvisible()
    {
        // The handler runs first, so during this call currentInVisibleList still names the list
        // that the character is leaving.
        Limit.AddToInVisibleRelationList(visibleListNode);
        currentInVisibleList = VisibleListType.OutOfView;
    }

    /// <summary>
    /// Without a main player there is nobody to be an enemy of, so the result is Normal.
    /// </summary>
    public VisibleListType GetVisibleListType()
    {
        var player = MainPlayer;
        return player != null && IsEnemy(player, this) ? VisibleListType.StrongEnemy : VisibleListType.Normal;
    }

    /// <summary>
    /// A node can be in one list at a time. AddLast throws if the given node still belongs to a
    /// list.
    /// </summary>
    public void AddToVisibleList(LinkedList<ClientCha> list, LinkedListNode<ClientCha>? node) => list.AddLast(node ?? new LinkedListNode<ClientCha>(this));
    public void RemoveFromVisibleList(LinkedList<ClientCha> list, LinkedListNode<ClientCha> node) => HandleVisibleListOnInvisible();

    public void RemoveListNode()
    {
        Limit.RemoveListNode(visibleListNode);
        // Invalid means in no list at all, while OutOfView means in the handler's list of
        // invisible characters. IsInVisibleList is false for both.
        currentInVisibleList = VisibleListType.Invalid;
    }

    /// <summary>Shows or hides the model together with its mount, effects and name plate.</summary>
    public bool HideOrShowModel(bool show)
    {
        var done = show ? ShowModel() : HideModel();
        // False if the load could not be requested or the model state is unknown. Mount, handler
        // and effects are then left as they were.
        if (done)
        {
            mountManager?.ValidMountVisibleState();
            // Check the list, because the player may have left the view while the model was loading.
            if (IsOtherPlayer) Limit.NotifyVisibleStateChanged(this, show && IsInVisibleList);
            HideOrShowEffect(show);
        }
        // Creates a missing plate late, because ValidHeadInfoState refuses to do so until the
        // model is shown.
        if (IsInVisibleList && headInfoHodler == null && GetIsModelShow()) ValidHeadInfoState();
        return done;
    }

    public bool ShowModel() => ChangeModelState(true);
    public bool HideModel() => ChangeModelState(false);

    bool ChangeModelState(bool show)
    {
        var done = GetModelState() switch
        {
            ModelState.NotLoad => ChangeModelState_UnLoaded_Internal(show),
            ModelState.LoadingAndToHide or ModelState.LoadingAndToShow => ChangeModelState_Loading_Internal(show),
            ModelState.LoadedAndHide or ModelState.LoadedAndShowed => ChangeModelState_Loaded_Internal(show),
            _ => false,
        };
        // Raised after each attempt, even if it failed or left the state as it was, so listeners
        // must compare states themselves.
        onShowStateChanged?.Invoke(this, GetModelState());
        return done;
    }

    bool ChangeModelState_UnLoaded_Internal(bool show)
    {
        // A model that is not loaded is already hidden, so this succeeds without starting a load.
        if (!show) return true;
        // Set before the request, so that DecideOnLoad finds a loading state even if the load ends
        // within the call.
        SetModelState(ModelState.LoadingAndToShow);
        return ObjManager.Instance.LoadChaModel(this);
    }

    bool ChangeModelState_Loading_Internal(bool show)
    {
        // Records only the latest wish. If a show is followed by a hide during the load,
        // DecideOnLoad finds LoadingAndToHide.
        SetModelState(show ? ModelState.LoadingAndToShow : ModelState.LoadingAndToHide);
        return true;
    }

    bool ChangeModelState_Loaded_Internal(bool show)
    {
        var isActor = clientChaType == ClientChaType.ClientCha_CutScene_Actor && this is not ActorObj { BelongsToScene: true };
        // Hiding only changes the layer. The model stays loaded, so showing it again needs no new
        // load.
        if (modelObj != null) Object.SetLayer(!show ? HideLayer : isActor ? actorLayer : cityLayer, true);
        SetModelState(show ? ModelState.LoadedAndShowed : ModelState.LoadedAndHide);
        return true;
    }

    /// <summary>Called when the model has loaded.</summary>
    public override void OnModelLoaded()
    {
        if (bMainPlayer) MainPlayer_NotifyModelLoaded();
        else if (bPlayer) OtherPlayer_NotifyModelLoaded();
        else Npc_NotifyModelLoaded();
        buffManager?.OnModelLoadFinish();
        PrepareSkillEffects();
    }

    void MainPlayer_NotifyModelLoaded()
    {
        SetModelState(ModelState.LoadedAndShowed);
        HideOrShowEffect(!PlayerPreferenceData.HideSelfEffect);
    }

    void Npc_NotifyModelLoaded()
    {
        // The var pattern only copies the field. The comparison with != then treats a pooled owner
        // as null, which a pattern such as "is not null" would not do.
        if (myOwner is var owner && owner != null) OnOtherChaModelState(owner, owner.GetModelState());
        else HideOrShowModel(isNeedShowInCamera());
    }

    void OtherPlayer_NotifyModelLoaded()
    {
        if (DecideOnLoad() is not { } show) return;
        // Make the model visible first. Otherwise, hiding it would not change its layer.
        SetModelState(ModelState.LoadedAndShowed);
        HideOrShowModel(show);
    }

    /// <summary>Decides whether a model that has just loaded is shown. Null leaves the decision to the pending command.</summary>
    bool? DecideOnLoad()
    {
        var state = GetModelState();
        if (bIsVisible == null)
        {
            if (ModelCommand != ModelCommandType.Invalid)
                DebugLogger.LogError($"has not call callback function but modelCommand is wrong :{ModelCommand}");
            if (state is not (ModelState.LoadingAndToShow or ModelState.LoadingAndToHide))
            {
                DebugLogger.LogError($"modelState is Wrong : {state}");
                return null;
            }
            SetModelState(ModelState.LoadedAndShowed);
            // No camera check has set a value yet, so the wish stored during the load stands in
            // for it and also picks the list.
            bIsVisible = state == ModelState.LoadingAndToShow;
            if (bIsVisible.Value) HandleVisibleListOnVisible();
            else HandleVisibleListOnInvisible();
            return bIsVisible;
        }
        switch (ModelCommand)
        {
            case ModelCommandType.HideCommand:
                // The command is used up here. With None, the next decision follows the loading
                // state.
                ModelCommand = ModelCommandType.None;
                return false;
            case ModelCommandType.ShowCommand:
                SetModelState(ModelState.LoadedAndShowed);
                // The command stays pending and the caller skips HideOrShowModel, so the layer and
                // effects are not touched here.
                return null;
            case ModelCommandType.None:
                return state switch { ModelState.LoadingAndToShow => true, ModelState.LoadingAndToHide => false, _ => null };
            default:
                // Without a command, three conditions must hold: the handler's count is above
                // zero, the character is in view, and photo mode does not exclude it.
                return Limit.GetShowClientChaCount() > 0 && bIsVisible.Value && isNeedShowInCamera();
        }
    }

    /// <summary>Keeps a partner visible only while its owner is.</summary>
    public void OnOtherChaModelState(ClientCha? sender, ModelState modelState)
    {
        if (sender == null || sender != myOwner) return;
        var show = sender.GetIsModelShow();
        // HideOrShowModel also updates the effects when it succeeds. If the models already agree,
        // only differing effects need the call below.
        if (show != GetIsModelShow()) HideOrShowModel(show);
        else if (ShowsEffectsLike(sender)) return;
        HideOrShowEffect(show);
    }

    /// <summary>
    /// If either side has no effect controller, there is nothing to compare and they count as
    /// alike.
    /// </summary>
    bool ShowsEffectsLike(ClientCha other) => m_MaterialeffectController is not { } own
        || other.m_MaterialeffectController is not { } others || own.HangEffectEnabled == others.HangEffectEnabled;

    /// <summary>Whether the character should be visible. In photo mode, players choose who is in the picture.</summary>
    public bool isNeedShowInCamera()
    {
        if (!IsInPose || bMainPlayer) return true;
        if (!bPlayer) return IsChosen("keyCameraNPC");
        // One match is enough. A friend who is also in the guild is shown if only keyCameraFriend
        // is chosen.
        return IsChosen("keyCameraOther") || Is(ClientRelationType.Friend, "keyCameraFriend") || Is(ClientRelationType.Tong, "keyCameraTong")
            || Is(ClientRelationType.Marry, "keyCameraMarry") || Is(ClientRelationType.Sworn, "keyCameraSworn");

        bool Is(ClientRelationType relation, string choice) => (clientChaRelationType & (int)relation) != 0 && IsChosen(choice);
        // A choice that was never saved reads as 0, which differs from ShownInPose, so that group
        // is left out.
        static bool IsChosen(string choice) => Preferences.GetInt(choice, 0) == ShownInPose;
    }

    static bool IsInPose => GameManager.Photographer is var photographer && photographer != null && photographer.inPose;

    public void HideOrShowEffect(bool show)
    {
        if (m_MaterialeffectController == null) return;
        if (show) EngineEffectsInterface.HangEffectAutoHideApply(m_MaterialeffectController);
        else EngineEffectsInterface.HangEffectAutoHideRelease(m_MaterialeffectController);
    }

    /// <summary>Creates the name plate. Login scenes do not have any.</summary>
    public void CreateHeadInfo()
    {
        // The old plate is released first, so repeated calls never leave two. Each early return
        // below leaves the field null, and InitHeadInfo then does nothing.
        headInfoHodler?.ReleaseHeadInfo();
        headInfoHodler = null;
        if (GameManager.gameManager.ActiveScene == null || GameManager.gameManager.RunningScene is 0 or -1) return;
        if (TableManager.GetRoleAttrByID(objAttrID, 0) == null) return;
        // Only a row with a height out of range prevents the plate. A missing model row does not
        // match the pattern.
        if (TableManager.GetRoleModelByID(objModelID, 0) is { HeadInfoHeight: < -HighestPlate or > HighestPlate }) return;
        headInfoHodler = new UIHeadInfoHolder();
        headInfoHodler.CreateHeadInfo(Object, this);
    }

    public void InitHeadInfo()
    {
        if (headInfoHodler is not { } plate) return;
        if (!bPlayer && TableManager.GetRoleAttrByID(objAttrID, 0) is { } row)
        {
            // The table only fills an empty title, so one that was set earlier is kept.
            if (Title_.Length == 0) Title = row.Title;
            if (row.TitleFont > 0) TitleStyle = row.TitleFont;
            if (!string.IsNullOrEmpty(row.OverHeadMark)) plate.RefreshOverHeadMark();
        }
        plate.UpdateHeadAttachDeltHeight(0f);
        plate.RefreshClientChaNameBoard();
    }

    public void ValidHeadInfoState()
    {
        if (!GetIsModelShow()) return;
        if (headInfoHodler != null)
        {
            // An existing plate is only made visible again. Its title and name board are not
            // rebuilt.
            headInfoHodler.SetNameBoardVisible(true);
            return;
        }
        CreateHeadInfo();
        InitHeadInfo();
    }
}
