/*
 * Turns the footstep events of a model's clips into a sound and a ground effect.
 * CreateAnimationEventListener puts the component on the model, and InitAnimationEventListener
 * must then name the owner, because events without one are ignored. Each event is checked against
 * the owner and the quality settings before the ground under the character decides what is played.
 */
using Engine;
using GCGame.Table;

/// <summary>Handles events in animation clips, such as footsteps.</summary>
public class AnimationEventListener : Component
{
    const int ShallowWaterSound = 142, DeepWaterSound = 258, DustEffect = 104, SplashEffect = 105;

    public ModelObjWLP? ownerModelObj;
    bool isInitialized;

    public static AnimationEventListener? CreateAnimationEventListener(SceneObject? model) =>
        model == null ? null : model.Get<AnimationEventListener>().Lives(out var present) ? present : model.Add<AnimationEventListener>();

    public bool InitAnimationEventListener(ModelObjWLP? owner)
    {
        // The first owner stays. Later calls return true without looking at their argument.
        if (isInitialized) return true;
        if (owner == null) return false;
        ownerModelObj = owner;
        return isInitialized = true;
    }

    /// <summary>Plays the sound and effect of a footstep, but only for the main player.</summary>
    public void OnAnimationEvent(int type)
    {
        if (type != (int)GlobalDefine.AnimationEventType.ANIMATIONEVENTTYPE_FOOTSTEP) return;
        if (ownerModelObj is not ClientCha owner || owner == null || owner != ObjManager.Instance.PlayerCha) return;
        // Below level 1 the sound is dropped together with the effect.
        if (EngineEffectsInterface.GetSingleEffectQualityConf(SingleEffectQualityConf.ActorEffectLevel) < 1) return;
        if (!GameManager.gameManager.SoundManager.Lives(out var sounds)) return;
        // In deep water there is no effect, and the sound starts only if it is not already
        // playing, so that quick steps do not pile it up.
        if (!EngineEffectsInterface.IsCharacterInWaterArea(owner.Transform, out var isShallow)) StepOnLand(owner);
        else if (isShallow) Step(owner, ShallowWaterSound, SplashEffect);
        else if (!sounds.IsSoundPlaying(DeepWaterSound)) PlayAudio(DeepWaterSound);
    }

    /// <summary>Plays the footstep of the character's model, or that of its mount.</summary>
    void StepOnLand(ClientCha owner)
    {
        var walker = owner.mountManager is { isOnMount: true } mount ? mount.mountModelID : owner.objModelID;
        // Without a table row for the model, the step is silent and raises no dust.
        if (TableManager.GetRoleModelByID(walker, 0) is { } model) Step(owner, model.FootStepSound, DustEffect);
    }

    void Step(ClientCha owner, int sound, int effect)
    {
        PlayAudio(sound);
        // The setting for foot effects does not silence the step, as the sound has already been
        // started.
        if (EngineEffectsInterface.IsActorFootEffectEnable() && GameManager.gameManager.EffectManager.Lives(out var effects))
            effects.PlayEffect(effect, null, owner.Transform.Position, owner.Transform.Rotation, 1f, out _, 0, true, 1f);
    }

    public void PlayAudio(int sound)
    {
        // An ID of 0 or less means no sound.
        if (sound > 0 && ownerModelObj != null && GameManager.gameManager.SoundManager.Lives(out var sounds))
            sounds.PlaySoundEffectAtPos(sound, ownerModelObj.Transform.Position, 1f);
    }
}
