/// <summary>One effect of a buff. Handlers are pooled, and <see cref="Store"/> returns them to their pool.</summary>
public class LogicHandler : IResetable
{
    /// <summary>Whether <see cref="Enter"/> has been applied to a loaded model.</summary>
    public bool ModelLoadedFinishedWhenEnterExcute;

    public virtual void Reset() => ModelLoadedFinishedWhenEnterExcute = false;
    public virtual void Store() { }
    public virtual void Enter(ClientCha cha, Buff buff) { }
    public virtual void Update(ClientCha cha, float deltTime, Buff buff) { }
    public virtual void Exit(ClientCha cha, Buff buff) { }

    /// <summary>Called when the character's model has loaded or changed.</summary>
    public virtual void OnChaModelLoadedFinish(ClientCha cha, Buff buff) { }
}
