/*
 * Animates scenery that either cycles through random clips or reacts when a character is near,
 * with each clip's particles and second animation following after a delay. OnStart checks the
 * setup and registers the object, SetQualityLevel turns its updates on or off, and UpdateLogic
 * advances the animation. In trigger mode the state goes from Start through Trigger to Over, and a
 * looping object returns to Start once it is off screen. AnimEffects and AnimIdleInterval share
 * their indices, so the list must keep its order and length after OnStart.
 */
using AreaTOD;
using Engine;

namespace EngineEffectSpace;

public enum CharacterTriggerType { MainPlayerOnly = 1, EqualPriority = 2 }
public enum TriggerType { Auto = 0, Trigger = 1 }
public enum PlayType { Once = 0, Loop = 1 }

/// <summary>An animation, and the particles and second animation that start after a delay.</summary>
public class AnimEffectGroup
{
    public string animName = "";
    public List<Particles> Effects = [];
    public ClipPlayer? specialAnim;
    public float EffectDelay;

    internal void Play()
    {
        foreach (var effect in Effects)
            if (effect != null) effect.Play();
        if (specialAnim != null) specialAnim.Play();
    }

    internal void Stop()
    {
        foreach (var effect in Effects)
            if (effect != null) effect.Stop();
        if (specialAnim != null) specialAnim.Stop();
    }
}

/// <summary>
/// A scene object, such as a gate, that plays an animation when a character comes near. With <see cref="TriggerType.Auto"/> it plays random
/// animations all the time.
/// </summary>
public class SceneAnimTrigger : Component, EngineEffect, UpdateEffect
{
    public enum LogicState { Start = 1, Trigger = 2, Over = 3 }

    /// <summary>
    /// BeyondView is a fraction of the viewport: 0.1 means that the object's position must be a
    /// tenth of the screen past an edge.
    /// </summary>
    const float Fade = 0.2f, Inside = 0.0001f, BeyondView = 0.1f;
    const int Idle = 0, Reaction = 1;

    /// <summary>The idle animation, followed by the one that plays when a character comes near.</summary>
    public List<AnimEffectGroup> AnimEffects = [];
    public CharacterTriggerType characterTriggerType = CharacterTriggerType.EqualPriority;
    public TriggerType triggerType = TriggerType.Trigger;
    public PlayType playType = PlayType.Loop;
    public float TriggerRange = 5f, Interval = 10f;
    public bool HideWhenOver = true;

    ClipPlayer? m_Animation;
    AreaShape? m_shape;
    Transform? targetObject;
    /// <summary>
    /// Clip lengths in seconds, parallel to AnimEffects, with 0 where the player has no clip of
    /// that name.
    /// </summary>
    readonly List<float> AnimIdleInterval = [];
    LogicState m_CurrentState = LogicState.Start;
    float m_fTriggeredTime, m_fIntervalTime, m_fIdleAnimTime, m_fIdleAnimInterval;
    /// <summary>
    /// m_bEffectPlayed limits a group's effects to one start per run of its clip, and isReady
    /// records that setup succeeded.
    /// </summary>
    bool m_bEffectPlayed, isReady;
    int m_iCurrentAEIndex;

    public override void OnStart()
    {
        m_Animation = Get<ClipPlayer>();
        m_shape = Get<AreaShape>();
        var clips = m_Animation != null ? m_Animation.Count : 0;
        // Without a ClipPlayer the clip count is 0, so every list fails one of the two tests. Code
        // after this check can therefore rely on m_Animation and on both fixed indices.
        if (AnimEffects.Count < 2 || AnimEffects.Count > clips)
        {
            var fault = AnimEffects.Count < 2 ? "less than 2 animation clip" : "more than animation clip";
            DebugLogger.LogError($"SceneAnimTrigger on {Name} configs error! AnimEffects are {fault} count!");
            Object.Active = false;
            return;
        }
        foreach (var group in AnimEffects) AnimIdleInterval.Add(m_Animation![group.animName]?.Length ?? 0f);
        isReady = true;
        EngineEffectsInterface.RegisiterEngineEffect(this);
    }

    public override void OnDestroyed()
    {
        if (isReady) Leave();
    }

    void Leave()
    {
        EngineEffectsInterface.UnRegisiterUpdateEffect(this);
        EngineEffectsInterface.UnRegisiterEngineEffect(this);
    }

    public void SetQualityLevel(QualityLevel level)
    {
        var isShown = EngineEffectsInterface.GetSingleEffectQualityConf(SingleEffectQualityConf.SceneSmallObjDisable) >= 1;
        Object.Active = isShown;
        // Unregistering first keeps repeated quality changes from adding a second registration.
        EngineEffectsInterface.UnRegisiterUpdateEffect(this);
        if (isShown)
        {
            EngineEffectsInterface.RegisiterUpdateEffect(this);
            m_Animation!.Play(AnimEffects[Idle].animName);
            m_CurrentState = LogicState.Start;
            return;
        }
        foreach (var group in AnimEffects) group.Stop();
    }

    public void SetTarget(Transform target) => targetObject = target;

    public void UpdateLogic()
    {
        // Falls back to the main player when no target is set. Even Auto mode, which ignores the
        // position, stands still until a target exists.
        if (targetObject == null) targetObject = EngineEffectsInterface.MainPlayerTrans;
        if (targetObject == null) return;
        if (triggerType == TriggerType.Auto) MoveByItself();
        else MoveForOthers(targetObject.Position);
    }

    void MoveByItself()
    {
        var now = Clock.SinceSceneLoad;
        // Both fields start at 0, so the first update after time 0 picks a clip. A 3-second clip
        // picked at 10 is replaced in the first update after 13.
        if (now - m_fIdleAnimTime > m_fIdleAnimInterval)
        {
            AnimEffects[m_iCurrentAEIndex].Stop();
            m_iCurrentAEIndex = Dice.Range(0, AnimEffects.Count);
            (m_fIdleAnimTime, m_fIdleAnimInterval, m_bEffectPlayed) = (now, AnimIdleInterval[m_iCurrentAEIndex], false);
            m_Animation!.CrossFade(AnimEffects[m_iCurrentAEIndex].animName, Fade);
        }
        else
        {
            PlayEffects(AnimEffects[m_iCurrentAEIndex], now - m_fIdleAnimTime);
        }
    }

    void PlayEffects(AnimEffectGroup group, float after)
    {
        if (m_bEffectPlayed || after <= group.EffectDelay) return;
        m_bEffectPlayed = true;
        group.Play();
    }

    void MoveForOthers(Vector3 player)
    {
        switch (m_CurrentState)
        {
            case LogicState.Start when characterTriggerType == CharacterTriggerType.MainPlayerOnly: TriggeredSelf(player); break;
            case LogicState.Start:
                // The first character in range starts the reaction, and the rest are skipped so
                // that they don't restart it.
                foreach (var other in EngineEffectsInterface.CollisionObjTransPos)
                    if (other.needCollide && TriggeredSelf(other.position)) break;
                break;
            case LogicState.Trigger:
                var since = Clock.SinceSceneLoad - m_fTriggeredTime;
                PlayEffects(AnimEffects[Reaction], since);
                if (since > m_fIntervalTime) End();
                break;
            // Play switches to the idle clip without a cross-fade, so waiting until the object is
            // out of view hides the jump.
            case LogicState.Over when IsOutOfView():
                m_Animation!.Play(AnimEffects[Idle].animName);
                m_CurrentState = LogicState.Start;
                break;
        }
    }

    void End()
    {
        m_CurrentState = LogicState.Over;
        if (playType == PlayType.Loop)
        {
            m_bEffectPlayed = false;
            AnimEffects[Reaction].Stop();
            return;
        }
        // A one-time object stops receiving updates here, so it stays in Over.
        Leave();
        if (HideWhenOver) Object.Active = false;
    }

    bool IsOutOfView()
    {
        if (!Camera.Main.Lives(out var camera)) return false;
        var at = camera.WorldToViewport(Transform.Position);
        return at.x < -BeyondView || at.x > 1f + BeyondView || at.y < -BeyondView || at.y > 1f + BeyondView;
    }

    public bool TriggeredSelf(Vector3 collisionObjPos)
    {
        // The shape adds to the radius and does not replace it: either one is enough. The radius
        // is exclusive, so with a range of 5 an offset of (3, 0, 4) gives 25 >= 25 and does not
        // trigger.
        if (!(m_shape != null && m_shape.PointDistance(collisionObjPos) < Inside) && (collisionObjPos - Transform.Position).LengthSquared >= TriggerRange * TriggerRange)
            return false;
        (m_CurrentState, m_bEffectPlayed) = (LogicState.Trigger, false);
        m_Animation!.CrossFade(AnimEffects[Reaction].animName, Fade);
        m_fTriggeredTime = Clock.SinceSceneLoad;
        // A looping object stays in Trigger for the longer of clip and Interval: with an Interval
        // of 10, a 4-second clip gives 10 and a 12-second clip gives 12.
        m_fIntervalTime = playType == PlayType.Loop ? MathF.Max(AnimIdleInterval[Reaction], Interval) : AnimIdleInterval[Reaction];
        return true;
    }
}
