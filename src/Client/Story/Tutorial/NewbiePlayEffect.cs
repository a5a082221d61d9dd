using Engine;
using WidgetKit;

/// <summary>Plays effects that fly from one point to another. They repeat for as long as their group is active.</summary>
public class NewbiePlayEffect : Component
{
    const float ArrivalSeconds = 1f, Earlier = 0.01f;

    static readonly Dictionary<int, List<NewbiePlayEffect>> allNewbieEffect = [];
    static Vector3 randomPos;
    static Curve? anim;

    public int sceneEffectGroup, effectId;
    /// <summary>The effect to play when the flying effect reaches its target.</summary>
    public int secondEffectId;
    public float cameraShakeTime;
    public bool bCameraShake;
    public Vector3 cameraShakeDir;

    /// <summary>The object that all positions are relative to, or null for this component's own object.</summary>
    public SceneObject? effectGameObject;
    public Vector3 offsetPosition, targetPosition;
    public Quaternion offsetRotation = Quaternion.Identity;
    public float effectDuration, randomScale, randomTime, delayTime;
    public Vector2 randomXZ;
    public float currentTime, waitTime;
    public bool bTriggerPlay;

    static NewbiePlayEffect() => GameStatics.EndWithGame(static () =>
    {
        ClearAllSceneEffectGroup();
        randomPos = Vector3.Zero;
    });

    Vector3 Anchor => (effectGameObject != null ? effectGameObject.Transform : Transform).Position;

    public override void OnWake()
    {
        if (!allNewbieEffect.TryGetValue(sceneEffectGroup, out var group)) allNewbieEffect.Add(sceneEffectGroup, group = []);
        group.Add(this);
        anim = new Curve(new CurveKey(0f, 0f), new CurveKey(1f, 1f, 3f, 3f)) { Before = CurveWrap.Once };
    }

    public static void TriggerPlaySceneEffectGroup(int sceneEffectGroupId) => Switch(sceneEffectGroupId, true);
    public static void TriggerStopSceneEffectGroup(int sceneEffectGroupId) => Switch(sceneEffectGroupId, false);

    static void Switch(int group, bool plays)
    {
        foreach (var effect in allNewbieEffect.GetValueOrDefault(group) ?? []) effect.bTriggerPlay = plays;
    }

    public static void ClearAllSceneEffectGroup()
    {
        allNewbieEffect.Clear();
        anim = null;
    }

    public override void OnFrame()
    {
        if (!bTriggerPlay || (currentTime += Clock.Delta) <= waitTime || !GameManager.gameManager.EffectManager.Lives(out var effects)) return;
        (randomPos.x, randomPos.z) = (Dice.Range(-randomXZ.x, randomXZ.x), Dice.Range(-randomXZ.y, randomXZ.y));
        effects.PlayEffect(effectId, null, randomPos + offsetPosition + Anchor, offsetRotation, effectDuration, out _, scale: Dice.Range(1f, randomScale), callBack: PlayEffectCallBack);
        (currentTime, waitTime) = (0f, delayTime + Dice.Range(0f, randomTime));
    }

    public void PlayEffectCallBack(SceneObject? effect, object? param)
    {
        if (effect == null) return;
        var flight = Tween.Begin<TweenPosition>(effect, effectDuration - Earlier);
        flight.worldSpace = true;
        flight.SetStartToCurrentValue();
        (flight.to, flight.Curve) = (targetPosition + Anchor, anim);
        if (secondEffectId > 0) flight.Finished.Add(new EventBinding(OnTweenFinish));
    }

    public void OnTweenFinish()
    {
        if (Tween.Current is not TweenPosition flight) return;
        if (GameManager.gameManager.EffectManager.Lives(out var effects)) effects.PlayEffect(secondEffectId, null, flight.to, Quaternion.Identity, ArrivalSeconds, out _);
        if (bCameraShake && MainCameraControl.Instance().Lives(out var camera)) camera.ShakeCamera(cameraShakeDir, cameraShakeTime);
    }
}
