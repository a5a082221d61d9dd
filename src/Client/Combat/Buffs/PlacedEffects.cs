/*
 * Handlers that play an effect on a character's body for as long as a buff lasts, plus one that
 * only carries skill bar data. Enter plays the effect and keeps its ID, and Exit stops it by that
 * ID. If the body isn't ready, Enter does nothing and the model-loaded callback tries again. The
 * foot effect shares the static helpers HasBody, Play and Stop with the attachment point handler.
 */
using Engine;
using GCGame.Table;

// Buffs with effects around the character or on the skill bar.

/// <summary>Plays an effect at an attachment point of the model, as soon as the model is loaded.</summary>
public class ObjectPlayEffectByAttachPoint : LogicHandler
{
    public string attachName = "";
    public int effectId;
    public float effectDuringTime;
    /// <summary>
    /// ID of the playing effect, needed to stop it on exit. 0 means that nothing was started.
    /// </summary>
    protected uint currentGloableEffectId;

    public void Init(string attachName, int effectId, float effectDuringTime) =>
        (this.attachName, this.effectId, this.effectDuringTime) = (attachName, effectId, effectDuringTime);

    public override void Enter(ClientCha cha, Buff buff)
    {
        // Returning before the flag is set lets OnChaModelLoadedFinish call Enter again later.
        if (!HasBody(cha)) return;
        // Set even if Play then finds no attachment point, so the effect isn't tried again at
        // later model loads.
        ModelLoadedFinishedWhenEnterExcute = true;
        currentGloableEffectId = Play(cha, attachName, true, effectId, effectDuringTime);
    }

    public override void Exit(ClientCha cha, Buff buff) => Stop(currentGloableEffectId);

    public override void OnChaModelLoadedFinish(ClientCha cha, Buff buff)
    {
        // The check prevents a second effect, whose ID would overwrite the first and leave that
        // one without a way to be stopped.
        if (!ModelLoadedFinishedWhenEnterExcute) Enter(cha, buff);
    }

    public override void Reset()
    {
        // The base call clears the loaded flag. Without it, a reused handler would ignore the
        // model-loaded callback.
        base.Reset();
        (attachName, effectId, effectDuringTime, currentGloableEffectId) = ("", 0, 0f, 0);
    }

    public override void Store() => BuffFactory.ObjectPlayEffectByAttachPointPool.Store(this);

    /// <summary>Whether the model is loaded and visible. False while it is being changed.</summary>
    internal static bool HasBody(ClientCha cha) =>
        cha.visualManager.Lives(out var visuals) && visuals.isMainModelBoneLoadFinish && cha.modelObj.Lives(out var body) && body.ActiveInTree;

    /// <summary>
    /// Returns the ID of the started effect, or 0 if the attachment point or the effect manager is
    /// missing. With evenHidden, a failed search is repeated with the last argument set to true.
    /// </summary>
    internal static uint Play(ClientCha cha, string part, bool evenHidden, int effect, float seconds)
    {
        uint id = 0;
        var place = GlobalFunction.FindClientChaChildByName(cha, part, false);
        if (place == null && evenHidden) place = GlobalFunction.FindClientChaChildByName(cha, part, true);
        if (place != null && GameManager.gameManager.EffectManager.Lives(out var effects))
            effects.PlayEffect(effect, place.Object, Vector3.Zero, Quaternion.Identity, seconds, out id, cha.Object.Layer, cha.IsMainPlayer());
        return id;
    }

    internal static void Stop(uint effect)
    {
        if (effect != 0 && GameManager.gameManager.EffectManager.Lives(out var effects)) effects.StopEffect(effect);
    }
}

/// <summary>The effect at the start of a duel, which depends on the character's model.</summary>
public class PlayDuelStartEffectByAttachPoint : ObjectPlayEffectByAttachPoint
{
    /// <summary>
    /// Looks up the effect at each attempt, because the model may only be known once it has loaded.
    /// Without a table row, the ID from Init is kept. It must be set before the base method, which
    /// plays it.
    /// </summary>
    public override void Enter(ClientCha cha, Buff buff)
    {
        if (TableManager.GetRoleModelByID(cha.objModelID, 0) is { } model) effectId = model.DeulStartEffectID;
        base.Enter(cha, buff);
    }

    /// <summary>
    /// Needs its own override, because the inherited one would put this handler into the pool of
    /// the base type.
    /// </summary>
    public override void Store() => BuffFactory.PlayDuelStartEffectByAttachPointPool.Store(this);
}

/// <summary>An effect on the ground under the character.</summary>
public class ObjectFootEffect : LogicHandler
{
    const string Feet = "SkillEffectPos2";

    public int effectId;
    public float effectDuringTime;
    uint currentGloableEffectId;

    public void Init(int effectId, float effectDuringTime) => (this.effectId, this.effectDuringTime) = (effectId, effectDuringTime);

    public override void Enter(ClientCha cha, Buff buff)
    {
        if (!ObjectPlayEffectByAttachPoint.HasBody(cha)) return;
        ModelLoadedFinishedWhenEnterExcute = true;
        // Passing false skips the second search, so a character whose foot point isn't found the
        // first time gets no effect.
        currentGloableEffectId = ObjectPlayEffectByAttachPoint.Play(cha, Feet, false, effectId, effectDuringTime);
    }

    public override void Exit(ClientCha cha, Buff buff) => ObjectPlayEffectByAttachPoint.Stop(currentGloableEffectId);

    public override void OnChaModelLoadedFinish(ClientCha cha, Buff buff)
    {
        if (!ModelLoadedFinishedWhenEnterExcute) Enter(cha, buff);
    }

    public override void Reset()
    {
        base.Reset();
        (effectId, effectDuringTime, currentGloableEffectId) = (0, 0f, 0);
    }

    public override void Store() => BuffFactory.ObjectFootEffectPool.Store(this);
}

/// <summary>Highlights buttons on the skill bar, which searches the player's buffs for this handler.</summary>
public class HighLightEffectHandler : LogicHandler
{
    public int[] highLightSkillID = [];
    public int highLightEffectID;

    /// <summary>
    /// Keeps the given array without copying it. Reset therefore assigns a new empty array and
    /// leaves the caller's untouched.
    /// </summary>
    public void Init(int[] skillID, int effectID) => (highLightSkillID, highLightEffectID) = (skillID, effectID);

    public override void Reset()
    {
        base.Reset();
        (highLightSkillID, highLightEffectID) = ([], 0);
    }

    public override void Store() => BuffFactory.HighLightEffectHandlerPool.Store(this);
}
