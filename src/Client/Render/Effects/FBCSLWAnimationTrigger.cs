using Engine;

/// <summary>Wakes the wolves of their dungeon when the player comes near. Scripts say how.</summary>
public class FBCSLWAnimationTrigger : TriggerPlayerInRange
{
    const string luaFunc = "FBLangwangPlayAnimation1";
    const int Guide = 30;

    public void Set(float distance, Vector3 point)
    {
        Set(distance, Play);
        TriggerPoint = point;
    }

    public override void OnStart() => NewBieGuideManager.Instance.StartGuideGroup(Guide);
    public void Play() => Scripts.Call(luaFunc);
}
