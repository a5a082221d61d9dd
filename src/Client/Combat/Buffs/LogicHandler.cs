/// <summary>One effect of a buff, from the buff's beginning to its end. Handlers are pooled: each gives itself back.</summary>
public class LogicHandler : IResetable
{
    /// <summary>The work of the beginning has been done, on a model that was there.</summary>
    public bool ModelLoadedFinishedWhenEnterExcute;

    public virtual void Reset() => ModelLoadedFinishedWhenEnterExcute = false;
    public virtual void Store() { }
    public virtual void Enter(ClientCha cha, Buff buff) { }
    public virtual void Update(ClientCha cha, float deltTime, Buff buff) { }
    public virtual void Exit(ClientCha cha, Buff buff) { }

    /// <summary>The character has got a model, or another one.</summary>
    public virtual void OnChaModelLoadedFinish(ClientCha cha, Buff buff) { }
}
