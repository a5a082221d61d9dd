/*
 * Turns events that animation clips fire into sounds and effects at the position of the model's
 * owner. CreateAnimationEventListener reuses or adds the listener on a model object, and
 * InitAnimationEventListener must then bind it to an owner. Until that has happened both handlers
 * return without doing anything.
 */
using Engine;
using GCGame.Table;

/// <summary>Hears what clips tell while they play: steps and sounds.</summary>
public class AnimationEventListener : Component
{
    const int Footstep = 0, StepEffect = 104;

    public ModelObjWLP? ownerModelObj;
    bool isInitialized;

    public static AnimationEventListener? CreateAnimationEventListener(SceneObject? model) =>
        model == null ? null : model.Get<AnimationEventListener>().Lives(out var present) ? present : model.Add<AnimationEventListener>();

    public bool InitAnimationEventListener(ModelObjWLP? owner)
    {
        // The first owner stays: a later call with another one, or with null, still returns true
        // but changes nothing.
        if (isInitialized) return true;
        if (owner == null) return false;
        ownerModelObj = owner;
        return isInitialized = true;
    }

    /// <summary>Only the main player's steps are heard and seen.</summary>
    public void OnAnimationEvent(int type)
    {
        if (type != Footstep || ownerModelObj is not ClientCha owner || owner == null || owner != ObjManager.Instance.PlayerCha) return;
        var game = GameManager.gameManager;
        // An effect level below 1 silences the step as well as hiding its effect, because this
        // return comes before both.
        if (EngineEffectsInterface.GetSingleEffectQualityConf(SingleEffectQualityConf.ActorEffectLevel) < 1 || game.SoundManager == null) return;
        if (TableManager.GetRoleModelByID(owner.objModelID, 0) is not { } model) return;
        if (model.FootStepSound >= 1) game.SoundManager.PlaySoundEffectAtPos(model.FootStepSound, owner.Transform.Position, 1f);
        if (game.EffectManager.Lives(out var effects))
            effects.PlayEffect(StepEffect, null, owner.Transform.Position, owner.Transform.Rotation, 1f, out _, 0, true);
    }

    public void PlayAudio(int sound)
    {
        // Unlike steps, these sounds play for whichever object owns the model, and an id of 0 or
        // less means silence.
        if (sound > 0 && ownerModelObj != null && GameManager.gameManager.SoundManager.Lives(out var sounds))
            sounds.PlaySoundEffectAtPos(sound, ownerModelObj.Transform.Position, 1f);
    }
}
