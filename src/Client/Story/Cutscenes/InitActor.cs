/*
 * Builds a cutscene actor from stored settings, keeps it configured while it lives, and gives it
 * up again. InitActorObject makes the model on demand, and SetAllActorAttr pushes the fields into
 * its character. Setters such as SetWeapon store their value before they look for a living
 * character, so a value set too early is applied when the actor is created, and again after
 * ReInitActorObject. DestoryActorObject clears the references, so the next InitActorObject builds
 * a new actor.
 */
using System.Collections;
using Engine;
using static GlobalDefine;

public struct ModelByProfession
{
    public Profession profession;
    public int modelID;
}

public enum CutsceneAIGroup { Enemy = 0, Self = 20 }

/// <summary>
/// Creates the actor for its tracks. This is the player's own character, an NPC from the tables, or a model that depends on the player's profession.
/// </summary>
public class InitActor : Component
{
    const int Sturdy = 999_999;

    public SceneObject? actor;
    public bool isMainPlayer, enablePhysics;
    /// <summary>
    /// In weaponID and objectAttr, -1 means that the model keeps what it was created with. objectID
    /// is a result, not a setting: InitActorObject fills it from the character, or with -1 if there
    /// is none.
    /// </summary>
    public int npcID = -1, weaponID = -1, objectAttr = -1, objectID = -1, MoveSpeed = 250, actorID = -1;

    /// <summary>Whether the actor starts at its own position rather than the player's.</summary>
    public bool usePosAndRot = true;
    public Vector3 position, rotation, scale = Vector3.One;

    /// <summary>Whether the actor stays on the ground.</summary>
    public bool fixedHeight = true;
    public bool showShadow = true;
    public bool availableChar = true;
    public CutsceneAIGroup AIGroup = CutsceneAIGroup.Self;
    public string ActorName = "";
    public ModelByProfession[] modelByProfession = [];
    ActorTrackGroup? actorTrackGroup;
    ClientCha? clientCha;

    public InitActor? TargetActor { get; set; }
    public ClientCha? ClientChar => clientCha != null ? clientCha : null;
    public ActorTrackGroup? actorTrack => actorTrackGroup != null ? actorTrackGroup : actorTrackGroup = Get<ActorTrackGroup>();

    /// <summary>False once the actor has become a ragdoll.</summary>
    public bool IsActorAvailable { get => availableChar; set => availableChar = value; }

    /// <summary>
    /// Creates the player's own actor on the first call and reports success at once; later calls
    /// check its visuals. Other actors are not created here, so the answer stays false until
    /// InitActorObject has run. A body that failed to load counts as loaded, or a caller that polls
    /// this would never get past it.
    /// </summary>
    public bool IsActorLoaded()
    {
        if (isMainPlayer && actor == null) return InitActorObject() != null;
        return ClientChar.Lives(out var cha) && cha.visualManager.Lives(out var visuals) && (visuals.isMainModelBoneLoadFinish || visuals.HasBodyFailed);
    }

    /// <summary>
    /// Can be called repeatedly, because an existing actor is returned unchanged. Null means that
    /// no model could be created, and a later call tries again.
    /// </summary>
    public SceneObject? InitActorObject()
    {
        if (actor != null) return actor;
        // The first match decides: with isMainPlayer set, modelByProfession and npcID are ignored,
        // and a filled modelByProfession overrides npcID.
        actor = isMainPlayer ? ActorObj.CreateMainPlayerModel() : modelByProfession.Length > 0 ? CreateModelByProfession() : ActorObj.CreateModel(npcID, true);
        if (actor == null) return null;
        // Must be set before SetAllActorAttr, because the setters called there reach the character
        // through ClientChar and would otherwise only store their values.
        clientCha = actor.Get<ClientCha>();
        if (clientCha != null) SetAllActorAttr(clientCha);
        if (ActorName.Length > 0) actor.Name = ActorName;
        (availableChar, objectID) = (true, clientCha != null ? clientCha.objID : -1);
        return actor;
    }

    SceneObject? CreateModelByProfession()
    {
        var role = GameManager.gameManager.PlayerDataPool.currentRoleData.ModelVisualID;
        // Falls back to the character's attribute when the role data holds no valid model, and to
        // 0 when there is no ClientCI either.
        if (role <= 0) role = ClientCI.GetClientCI()?.GetAtb(CharAtb.ChgAtb_RoleAttrID) ?? 0;
        var calling = (Profession)GCGame.Utils.GetProfessionID(role);
        foreach (var choice in modelByProfession)
            if (choice.profession == calling) return ActorObj.CreateModel(choice.modelID, true);
        DebugLogger.LogError($"Create Different Model by Profession Failed:{calling} Create Default Model NPC ID 1");
        return ActorObj.CreateModel(1, true);
    }

    void SetAllActorAttr(ClientCha cha)
    {
        cha.forceMoving = true;
        // Without a living player there is no position to copy, so the actor's own is used even if
        // usePosAndRot is false. In the other branch, the stored position, rotation and scale are
        // not applied.
        if (usePosAndRot || !ObjManager.Instance.PlayerCha.Lives(out var player))
        {
            BackToPlace();
            SetScale(scale.x, scale.y, scale.z);
        }
        else
        {
            cha.SetPositionWLP(player.Transform.Position.x, player.Transform.Position.z);
            cha.SetChaRotation(player.chaRotation, false, false);
        }
        // The track group must point to the new actor, since a recreated one has a different
        // transform.
        if (actorTrack.Lives(out var track)) track.Actor = actor!.Transform;
        // Comes before the health, attack and speed values below, so that they have the last word
        // over anything InitObjAttr sets.
        SetActorAttr(objectAttr);
        SetShowShadow(showShadow);
        SetWeapon(weaponID);
        // The maximum is raised first. In the other order, 999,999 health would for a moment
        // exceed a lower old maximum.
        foreach (var points in (ReadOnlySpan<CharAtb>)[CharAtb.ChgAtb_MaxHP, CharAtb.ChgAtb_HP]) cha.SetChaAtb((int)points, Sturdy, false);
        foreach (var power in (ReadOnlySpan<CharAtb>)[CharAtb.ChgAtb_AP, CharAtb.ChgAtb_FMAP]) cha.SetChaAtb((int)power, 1, false);
        SetMoveSpeed(MoveSpeed);
        SetAIGroup((int)AIGroup);
        if (enablePhysics) SetupPhysicsObject(false);
    }

    internal void BackToPlace()
    {
        SetPosition(position.x, position.y, position.z);
        SetRotation(rotation.x, rotation.y, rotation.z);
    }

    /// <summary>
    /// Height counts only if fixedHeight is false. For (3, 5, 7) with fixedHeight set, the
    /// character is given 3 and 7, while the 5 is merely stored.
    /// </summary>
    public void SetPosition(float x, float y, float z)
    {
        position = new Vector3(x, y, z);
        if (!ClientChar.Lives(out var cha)) return;
        cha.SetPositionWLP(x, z);
        if (!fixedHeight) cha.Transform.Position = position;
    }

    public void SetRotation(float x, float y, float z)
    {
        rotation = new Vector3(x, y, z);
        if (ClientChar.Lives(out var cha)) cha.SetChaRotation(rotation, true, true);
    }

    public void SetScale(float x, float y, float z)
    {
        scale = new Vector3(x, y, z);
        if (ClientChar.Lives(out var cha)) cha.Transform.LocalScale = scale;
    }

    public void SetAIGroup(int group)
    {
        AIGroup = (CutsceneAIGroup)group;
        if (ClientChar.Lives(out var cha)) cha.GetGroup = group;
    }

    public void SetMoveSpeed(int speed)
    {
        MoveSpeed = speed;
        if (ClientChar.Lives(out var cha)) cha.SetChaAtb((int)CharAtb.ChgAtb_SP, speed, false);
    }

    /// <summary>
    /// Passing -1 does not take a weapon away; it leaves the character as it is. Any other value
    /// goes into slot 0 of the equipment array, and the remaining slots stay 0.
    /// </summary>
    public void SetWeapon(int weapon)
    {
        weaponID = weapon;
        if (weapon == -1 || !ClientChar.Lives(out var cha) || cha.visualManager == null) return;
        var worn = new int[(int)EquipVisual.EQUIPVISUAL_MAX];
        worn[0] = weapon;
        cha.visualManager.SetEquipVisual(worn, null, null, null, null);
    }

    public void SetShowShadow(bool show)
    {
        showShadow = show;
        if (!ClientChar.Lives(out var cha)) return;
        if (show) cha.materialeffectController?.EnableFakeShadow();
        else cha.materialeffectController?.DisableFakeShadow();
    }

    /// <summary>
    /// Only stores the flag, which is read when the actor is next created. SetupPhysicsObject
    /// changes an existing actor.
    /// </summary>
    public void SetUsePhysics(bool use) => enablePhysics = use;

    public void SetActorAttr(int attribute)
    {
        objectAttr = attribute;
        if (attribute == -1 || !ClientChar.Lives(out var cha)) return;
        cha.objAttrID = attribute;
        cha.InitObjAttr();
    }

    /// <summary>
    /// Switches the bodies between simulation (true) and being moved by animation or code (false).
    /// Inactive children are included, but only a collider on the same object as a body is
    /// switched.
    /// </summary>
    public void SetupPhysicsObject(bool enable)
    {
        if (actor == null) return;
        ListPool.Instance.Get(out List<Body> bodies, 20);
        actor.GetAllInTree(inactive: true, bodies);
        foreach (var body in bodies)
        {
            (body.Gravity, body.Collisions, body.Kinematic) = (enable, enable, !enable);
            if (body.Get<Collider>().Lives(out var collider)) collider.Enabled = enable;
        }
        ListPool.Instance.Remove(bodies);
    }

    public void StopAllAction()
    {
        if (!ClientChar.Lives(out var cha)) return;
        cha.StopRun();
        cha.stateManager?.ChangeState(RoleState.STATE_IDLE, 0f, true);
    }

    /// <summary>Destroys the actor. One that was preloaded for the whole scene is returned to the cache instead.</summary>
    public void DestoryActorObject()
    {
        if (actor != null && actor.Get<ActorObj>().Lives(out var figure) && figure.ActorLifeTimeType == LifeTimeType.ForSceneLifeTime)
        {
            // The cache now holds this actor, so the references are dropped. If they were kept, a
            // later ForceDestroyActorObject would destroy it there.
            BundlePreLoadManager.Instance.AddActorObjToDic(figure);
            (actor, clientCha) = (null, null);
            return;
        }
        ForceDestroyActorObject();
    }

    /// <summary>
    /// Destroys even an actor preloaded for the whole scene. Does nothing to the scene if there is
    /// no actor.
    /// </summary>
    public void ForceDestroyActorObject()
    {
        if (actor != null) Destroy(actor);
        (actor, clientCha) = (null, null);
    }

    public void ReInitActorObject() => StartTask(MakeAgain());

    /// <summary>
    /// The actor is missing during the frame in between. If IsActorLoaded creates the player's
    /// actor in that time, InitActorObject just returns it.
    /// </summary>
    IEnumerator MakeAgain()
    {
        DestoryActorObject();
        yield return Wait.Frame;
        InitActorObject();
    }

    public override void OnDestroyed() => DestoryActorObject();
}
