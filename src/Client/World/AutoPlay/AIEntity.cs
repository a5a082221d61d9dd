using Engine;
using GCGame.Table;
using Quorvel;
using static GlobalDefine;

namespace AIToolkit;

public enum BehaviorType { AUTO_FIGHT = 0, AUTO_MINING = 1, AUTO_FIGHT_MONSTER = 2, AUTO_FOLLOW = 3, AUTO_FOLLOW_AND_FIGHT = 4 }

/// <summary>Controls a character with one of the behaviour trees from <see cref="AIEntityBehaviorTreeFactory"/>.</summary>
public class AIEntity : Component
{
    public const string BBKEY_TARGETPOSITION = "TargetPosition", BBKEY_INITPOSITION = "InitPosition", BBKEY_CURRRANDMETHODGROUP = "CurrModelMethodGroup",
        BBKEY_NEEDRETURNTOINIT = "NeedReturnToInit", BBKEY_TARGETCOLLECT = "TargetCollect", BBKEY_RANDOMMININGPOSITION = "RandomMiningPosition",
        BBKEY_ATTACKINTERVAL = "AttackInterval", BBKEY_GROUPFOLLOWDATA = "GroupFollowData", BBKEY_CAPTAINPOSITION = "CaptainPosition";

    public ClientCha clientCha = null!;
    public int AITargetObjID;

    /// <summary>The game time of the next update.</summary>
    public float updateIntenal;

    /// <summary>The time from the previous update to the next one, in seconds. Nodes use it as the elapsed time.</summary>
    public float updateInterval;
    public float lastFindPathTime;

    TBTAction? _behaviorTreeRuning;
    AIEntityWorkingData _behaviorWorkingData = null!;
    TBlackBoard _blackboard = new();
    AIBehaviorRequest? _currentRequest, _nextRequest;

    /// <summary>Whether a behaviour tree is set. If not, the character is not updated.</summary>
    public bool HasTree => _behaviorTreeRuning != null;

    /// <param name="isMainPlayer">Whether to use the behaviour of players instead of that of monsters.</param>
    /// <returns>This object, or null if the character is not in the tables.</returns>
    public AIEntity? Init(bool isMainPlayer)
    {
        clientCha = Get<ClientCha>()!;
        _behaviorWorkingData = new AIEntityWorkingData { entity = this, entityTF = Transform, entityCha = clientCha };
        _blackboard = new TBlackBoard();
        _behaviorTreeRuning = null;
        if (clientCha == null || TableManager.GetRoleAttrByID(clientCha.objAttrID, 0) is not { } row) return null;
        var player = ClientCI.GetClientCI();
        if (clientCha.IsMainPlayer()) clientCha.IsDoingAI = player?.isDoingAI == true;
        else if (row.Character == 0) clientCha.IsDoingAI = false;
        AITarget = null;
        if (!isMainPlayer)
        {
            SetBehaviourType(BehaviorType.AUTO_FIGHT_MONSTER);
        }
        else if (player is { isAutoFollowing: true })
        {
            SetBehaviourType(BehaviorType.AUTO_FOLLOW_AND_FIGHT);
            SetGroupFollowData(Singleton<GroupFollowData>.Instance);
        }
        else
        {
            SetBehaviourType(BehaviorType.AUTO_FIGHT);
        }
        SetBBValue(BBKEY_INITPOSITION, Transform.Position);
        return this;
    }

    public void SetBehaviourType(BehaviorType type) => _behaviorTreeRuning = type switch
    {
        BehaviorType.AUTO_FIGHT => AIEntityBehaviorTreeFactory.GetActionBehaviorPlayerAutoFight(),
        BehaviorType.AUTO_MINING => AIEntityBehaviorTreeFactory.GetActionBehaviorMining(),
        BehaviorType.AUTO_FIGHT_MONSTER => AIEntityBehaviorTreeFactory.GetActionBehaviorMonster(),
        BehaviorType.AUTO_FOLLOW => AIEntityBehaviorTreeFactory.GetActionBehaviorFollow(),
        BehaviorType.AUTO_FOLLOW_AND_FIGHT => AIEntityBehaviorTreeFactory.GetActionBehaviorFollowFight(),
        _ => _behaviorTreeRuning,
    };

    /// <summary>Cancels the current actions.</summary>
    public void Reset()
    {
        foreach (var key in (ReadOnlySpan<string>)[BBKEY_CURRRANDMETHODGROUP, BBKEY_NEEDRETURNTOINIT, BBKEY_TARGETCOLLECT, BBKEY_GROUPFOLLOWDATA]) _blackboard.Remove(key);
        _behaviorTreeRuning?.Transition(_behaviorWorkingData);
        AITarget = null;
    }

    public void SetBBValue<T>(string key, T value) => _blackboard.SetValue(key, value);
    public T? GetBBValue<T>(string key, T? defaultValue) => _blackboard.GetValue(key, defaultValue);
    public void SetGroupFollowData(GroupFollowData followData) => SetBBValue(BBKEY_GROUPFOLLOWDATA, followData);

    /// <summary>
    /// Sets a destination. The character fights any enemies on the way. Zero clears the destination, and positions inside obstacles are ignored.
    /// </summary>
    public void SetTargetPosition(Vector3 targetPos)
    {
        if (targetPos != Vector3.Zero)
        {
            if (!SceneMng.Instance.IsPass((int)PathFinder.ToMapPos(targetPos.x), (int)PathFinder.ToMapPos(targetPos.z))) return;
            SetBBValue(BBKEY_INITPOSITION, targetPos);
        }
        SetBBValue(BBKEY_TARGETPOSITION, targetPos);
    }

    /// <summary>Gets or sets the target. Returns null once it can no longer be attacked.</summary>
    public ClientCha? AITarget
    {
        get => AITargetObjID != 0 && ObjManager.Instance.GetObj(AITargetObjID).Lives(out var target) && Enemy_Filter.Instance.Filt(target, clientCha) ? target : null;
        set => AITargetObjID = value != null ? value.objID : 0;
    }

    /// <summary>Gets the range of the selected skill, including the size of the target.</summary>
    public float AttackDistance
    {
        get
        {
            var skill = GetBBValue<ModelMethodGroup>(BBKEY_CURRRANDMETHODGROUP, null);
            var targetRadius = !AITarget.Lives(out var target) ? 0f : skill != null ? target.GetCollisionRadius() : target.GetRadius();
            return MathF.Max((skill?.aiUseSkillDistance ?? clientCha.GetRadius()) + targetRadius, GameManager.gameManager.fMinAttackDistance);
        }
    }

    public ClientCha? FindTarget() => TargetScan.FindNearestEnemy(clientCha, clientCha.GetAutoFightRange());

    public int UpdateAI(float gameTime, float deltaTime) => 0;

    public int UpdateReqeust(float gameTime, float deltaTime)
    {
        if (_currentRequest == _nextRequest) return 0;
        _behaviorTreeRuning?.Transition(_behaviorWorkingData);
        _currentRequest = _nextRequest;
        return 0;
    }

    public int UpdateBehavior(float gameTime, float deltaTime)
    {
        if (_behaviorTreeRuning is not { } tree) return 0;
        (_behaviorWorkingData.gameTime, _behaviorWorkingData.deltaTime) = (gameTime, deltaTime);
        if (tree.Evaluate(_behaviorWorkingData)) tree.Update(_behaviorWorkingData);
        else tree.Transition(_behaviorWorkingData);
        return 0;
    }
}

/// <summary>The data that is passed to the nodes of a tree.</summary>
public class AIEntityWorkingData : TBTWorkingData
{
    public AIEntity entity = null!;
    public Transform entityTF = null!;
    public ClientCha entityCha = null!;
    public float gameTime, deltaTime;
}

public class AIBehaviorRequest(float timeStamp, Vector3 nextMovingTarget)
{
    public float timeStamp { get; set; } = timeStamp;
    public Vector3 nextMovingTarget { get; set; } = nextMovingTarget;
}
