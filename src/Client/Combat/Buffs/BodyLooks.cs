/*
 * Applies outlines, ice, gold and model changes to a character while a buff lasts. Buff creates
 * the handlers from table values, then calls Enter, Update and Exit. The material handlers set a
 * flag once Enter has found a materials controller, and OnChaModelLoadedFinish calls Enter again
 * only while that flag is clear. Reset must clear all state, because Store puts the handler into a
 * pool from which another buff can take it.
 */
using Engine;
using static GlobalDefine;

// Buffs that change how the model looks. If the materials are not loaded yet, the effect starts when they are.

/// <summary>A glowing outline around the character.</summary>
public class RimLightEffectHandler : LogicHandler
{
    const float Power = 1.5f, Rise = 0.1f;

    public Colour color;

    public void Init(Colour inRimColor) => color = inRimColor;

    public override void Enter(ClientCha cha, Buff buff)
    {
        // Leaving here keeps the flag clear, which is what lets OnChaModelLoadedFinish try again.
        if (cha.materialeffectController is not { } materials) return;
        materials.EnableRimLightEffect(color, Power, 0, Rise);
        ModelLoadedFinishedWhenEnterExcute = true;
    }

    public override void Exit(ClientCha cha, Buff buff) => cha.materialeffectController?.DisableRimLightEffect(0);

    public override void OnChaModelLoadedFinish(ClientCha cha, Buff buff)
    {
        if (!ModelLoadedFinishedWhenEnterExcute) Enter(cha, buff);
    }

    public override void Reset()
    {
        base.Reset();
        color = default;
    }

    public override void Store() => BuffFactory.RimLightEffectHandlerPool.Store(this);
}

/// <summary>A glowing outline that alternates between two colours.</summary>
public class RimLightTwoColorHandler : LogicHandler
{
    const float Power = 0.5f;

    /// <summary>
    /// Update swaps these two, so first is the colour that the current run starts from and second
    /// the one it ends with.
    /// </summary>
    public Colour first, second;
    /// <summary>The time from one colour to the other, in seconds.</summary>
    public float during;
    float _internalTime;

    public void Init(Colour firstColor, Colour secondColor, float during) => (first, second, this.during) = (firstColor, secondColor, during);

    public override void Enter(ClientCha cha, Buff buff)
    {
        if (cha.materialeffectController is not { } materials) return;
        materials.EnableRimLightEffect(first, second, Power, 0, during);
        // The timer starts with the effect and not with the buff, so the first run has its full
        // length even if the model loaded late.
        _internalTime = 0f;
        ModelLoadedFinishedWhenEnterExcute = true;
    }

    /// <summary>
    /// Runs only because Buff registers this handler with AddUpdated. Until the materials exist no
    /// time is counted and the colours keep their order.
    /// </summary>
    public override void Update(ClientCha cha, float deltTime, Buff buff)
    {
        if (cha.materialeffectController is not { } materials) return;
        _internalTime += deltTime;
        if (_internalTime <= during) return;
        // Subtracting keeps the excess, so the rhythm does not drift. With a duration of 1 and
        // steps of 0.4, the timer reaches 1.2, the colours swap and 0.2 is carried over. There is
        // one swap per call at most, so after a very long frame the rest is worked off in later
        // calls.
        _internalTime -= during;
        (first, second) = (second, first);
        // The swap comes first, so the new run starts from the colour where the last one ended.
        materials.EnableRimLightEffect(first, second, Power, 0, during);
    }

    public override void Exit(ClientCha cha, Buff buff) => cha.materialeffectController?.DisableRimLightEffect(0);

    public override void OnChaModelLoadedFinish(ClientCha cha, Buff buff)
    {
        if (!ModelLoadedFinishedWhenEnterExcute) Enter(cha, buff);
    }

    public override void Reset()
    {
        base.Reset();
        (first, second, during, _internalTime) = (default, default, 0f, 0f);
    }

    public override void Store() => BuffFactory.RimLightTwoColorHandlerPool.Store(this);
}

/// <summary>Covers the character in ice. The way the ice breaks depends on why the buff ended.</summary>
public class IceEffectHandler : LogicHandler
{
    const float Thaw = 0.1f, SplinterSeconds = 2f;

    public float fadeTime;
    /// <summary>
    /// Set once the ice is applied. It stops a second Enter after a model load and tells Exit
    /// whether there is ice to remove.
    /// </summary>
    bool isIceFaded;

    public void Init(float _fadeTime) => fadeTime = _fadeTime;

    public override void Enter(ClientCha cha, Buff buff)
    {
        if (cha.materialeffectController is not { } materials) return;
        materials.FadeToIce(0, fadeTime);
        isIceFaded = true;
    }

    /// <summary>
    /// Reads buff.removeType, so the reason must be set before the buff exits.
    /// </summary>
    public override void Exit(ClientCha cha, Buff buff)
    {
        // This comes before the search for HitPos, so the ice goes away even on a model without
        // that point.
        if (isIceFaded) cha.materialeffectController?.IceFadingBack(0, Thaw);
        if (!GlobalFunction.FindClientChaChildByName(cha, "HitPos", false).Lives(out var middle)) return;
        // JustClientRemove and RemoveByAdd match no case, so the ice then fades without a burst.
        switch (buff.removeType)
        {
            case BuffRemoveType.NormalRemove or BuffRemoveType.TimeUp or BuffRemoveType.ExcludeRemove:
                Burst(ICE_OVER_EFFECTID, middle);
                break;
            case BuffRemoveType.Die:
                Burst(DEAD_ICE_EFFECTID, middle);
                // A character that dies frozen gets the vanish type in addition to its own burst
                // effect.
                cha.clientDestroyType = GlobalDefine.ObjDestroyType.ObjDestroyType_Vanish;
                break;
        }
    }

    /// <summary>
    /// Uses the place and rotation that the point has at this moment. Without a living effect
    /// manager the burst is skipped.
    /// </summary>
    static void Burst(int effect, Transform middle)
    {
        if (GameManager.gameManager.EffectManager.Lives(out var effects)) effects.PlayEffect(effect, null, middle.Position, middle.Rotation, SplinterSeconds, out _);
    }

    public override void OnChaModelLoadedFinish(ClientCha cha, Buff buff)
    {
        if (!isIceFaded) Enter(cha, buff);
    }

    public override void Reset()
    {
        base.Reset();
        (fadeTime, isIceFaded) = (0f, false);
    }

    public override void Store() => BuffFactory.IceEffectHandlerPool.Store(this);
}

/// <summary>Turns the character into a golden statue.</summary>
public class GoldEffectHandler : LogicHandler
{
    bool isFaded;

    public override void Enter(ClientCha cha, Buff buff)
    {
        if (cha.materialeffectController is not { } materials) return;
        materials.SetGoldMaterial(0);
        isFaded = true;
    }

    public override void Exit(ClientCha cha, Buff buff)
    {
        // If the buff ends before the materials were ever available, no gold was applied and there
        // is nothing to recover.
        if (isFaded) cha.materialeffectController?.RecoverGoldMaterial(0);
    }

    public override void OnChaModelLoadedFinish(ClientCha cha, Buff buff)
    {
        if (!isFaded) Enter(cha, buff);
    }

    public override void Reset()
    {
        base.Reset();
        isFaded = false;
    }

    public override void Store() => BuffFactory.GoldEffectHandlerPool.Store(this);
}

/// <summary>
/// Gives the character the model of another role while the buff lasts. Enter keeps the ID that
/// ChangeModel returns, and Exit passes it to ChangeModelBack. It does not need the materials, so
/// it has no second attempt after a model load.
/// </summary>
public class ChangeModelEffectHandler : LogicHandler
{
    const int None = -1;

    public int changeModelRoleID;
    /// <summary>The ID of this change, which is needed to undo it, or -1 if the model was not changed.</summary>
    int changeModelID = None;

    public void Init(int _changeModelRoleID) => changeModelRoleID = _changeModelRoleID;

    public override void Enter(ClientCha cha, Buff buff)
    {
        changeModelID = cha.ChangeModel(changeModelRoleID);
        // An ID of -1 is only worth a warning if the character does not already have the requested
        // model.
        if (changeModelID == None && changeModelRoleID != cha.objModelID)
            DebugLogger.LogWaring("Buff {0} cannot change the model to {1}", buff.buffType, changeModelRoleID);
    }

    public override void Exit(ClientCha cha, Buff buff) => cha.ChangeModelBack(changeModelID);

    /// <summary>
    /// The change ID goes back to -1 and not to 0, because only -1 marks a model that was not
    /// changed.
    /// </summary>
    public override void Reset()
    {
        base.Reset();
        (changeModelRoleID, changeModelID) = (0, None);
    }

    public override void Store() => BuffFactory.ChangeModelEffectHandlerPool.Store(this);
}
