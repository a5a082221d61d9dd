/// <summary>Freezes the character in its current pose while the buff lasts.</summary>
public class AnimStopHandler : LogicHandler
{
    bool animEnabled;

    /// <summary>The controller that was stopped. It must be released even if a model change has given the character a new one.</summary>
    AnimationController? held;

    public override void Enter(ClientCha cha, Buff buff)
    {
        if (cha == null || cha.animationController == null) return;
        held = cha.animationController;
        Hold(held, true);
        animEnabled = true;
    }

    public override void Exit(ClientCha cha, Buff buff)
    {
        if (animEnabled && held != null) Hold(held, false);
        (animEnabled, held) = (false, null);
    }

    /// <summary>Applies the effect if the model was not loaded when the buff started.</summary>
    public override void OnChaModelLoadedFinish(ClientCha cha, Buff buff)
    {
        if (!animEnabled) Enter(cha, buff);
    }

    static void Hold(AnimationController controller, bool hold)
    {
        controller.EnableAnimation(!hold);
        controller.EnableCurrAnimation(!hold);
    }

    public override void Reset()
    {
        base.Reset();
        (animEnabled, held) = (false, null);
    }

    public override void Store() => BuffFactory.AnimStopHandlerPool.Store(this);
}
