/// <summary>The character stands frozen in its pose while the buff lasts.</summary>
public class AnimStopHandler : LogicHandler
{
    bool animEnabled;

    /// <summary>A character that takes another shape meanwhile has another controller; this one is let go all the same.</summary>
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

    /// <summary>The buff may have begun before there was a model.</summary>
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
