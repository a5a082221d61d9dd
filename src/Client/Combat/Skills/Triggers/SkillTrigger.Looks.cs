/*
 * Plays sounds and effects, sets the caster's animation speed and fades the caster. The properties
 * are views of the raw data arrays and only make sense for the matching kind of trigger:
 * floatData[0] is an effect ID in one, a speed or an alpha value in another. PlayEffect finds its
 * place through PlaceOfEffect, and Fade records its outcome in the skill group through MakesSolid.
 */
using Engine;
using static GlobalDefine;

// Triggers for effects, sounds and the caster's appearance.
public partial class SkillTrigger
{
    internal int EffectId => (int)floatData[0];
    float EffectTime => floatData[1] / ANIM_FPS;
    float EffectScale => floatData[2];

    /// <summary>The part of the model where the effect is shown.</summary>
    string EffectPlace => stringData[0];
    bool StaysInWorld => byteData[0] != 0;
    bool EndsWithBreak => byteData[1] != 0;

    void PlaySound(MethodBase run)
    {
        if (GameManager.gameManager.SoundManager.Lives(out var sounds) && run.GetTriggerTransform().Lives(out var place))
            sounds.PlaySoundEffectAtPos(shortData[0], place.Position, floatData[0]);
    }

    void PlayEffect(MethodBase run, ClientCha source)
    {
        if (!GameManager.gameManager.EffectManager.Lives(out var effects) || !PlaceOfEffect(run, source).Lives(out var place)) return;
        // An effect in the world copies the place once, whereas an attached one sits at its
        // parent's origin.
        var (parent, position, rotation) = StaysInWorld ? (null, place.Position, place.Rotation) : (place.Object, Vector3.Zero, Quaternion.Identity);
        var plays = effects.PlayEffect(EffectId, parent, position, rotation, EffectTime, out var id, source.Object.Layer, source.IsMainPlayer(), EffectScale);
        if (plays && EndsWithBreak) run.AddBreakDestroyEffect(id);
    }

    /// <summary>
    /// Falls back to the whole transform if the named part is missing. If that is null too, no
    /// effect is played.
    /// </summary>
    Transform? PlaceOfEffect(MethodBase run, ClientCha source)
    {
        var whole = run.GetTriggerTransform();
        var part = run.GetMethodType() == MethodType.METHODTYPE_METHODMAIN ? GlobalFunction.FindClientChaChildByName(source, EffectPlace, false)
            : whole != null ? GlobalFunction.FindChildByName(whole, EffectPlace, false) : null;
        return part != null ? part : whole;
    }

    void SetAnimationSpeed(ClientCha source)
    {
        if (source.animationController.Lives(out var animations)) animations.SetCurrAnimationSpeed(floatData[0]);
    }

    /// <summary>
    /// The method is checked first because floatData[0] means something else in other triggers.
    /// </summary>
    internal bool MakesSolid => triggerMethod == TriggerMethod.TRIGGER_METHOD_FADETOALPHA && floatData[0] > MaterialEffectController.Opaque;

    void Fade(MethodBase run, ClientCha source)
    {
        source.materialeffectController?.FadeToAlpha(floatData[0], 0, floatData[1] / ANIM_FPS);
        if (run.ownerGroup is { } cast) cast.fadesCaster = !MakesSolid;
    }
}
