using Engine;

/// <summary>Runs the script that wakes the wolves in their dungeon when the player comes near.</summary>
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
