using Engine;

namespace AIToolkit;

public enum BehaviorType { AUTO_FIGHT = 0, AUTO_MINING = 1, AUTO_FIGHT_MONSTER = 2, AUTO_FOLLOW = 3, AUTO_FOLLOW_AND_FIGHT = 4 }

// Stand-in: nobody acts by itself.
public class AIEntity : Component
{
    public void Init(bool isActive) { }
    public void Reset() { }
    public void SetTargetPosition(Vector3 position) { }
    public void SetBehaviourType(BehaviorType behaviour) { }
    public void SetBBValue(string key, object? value) { }
}

public class AIEnityManager : Quorvel.TSingleton<AIEnityManager>
{
    public void AddEntity(AIEntity entity) { }
    public void RemoveEntity(AIEntity entity) { }
}
