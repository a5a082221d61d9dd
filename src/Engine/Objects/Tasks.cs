using System.Collections;

namespace Engine;

/// <summary>The values that a task can yield. It can also yield another task, an iterator or an <see cref="Operation"/>.</summary>
public static class Wait
{
    internal sealed class ForSeconds(float seconds) { public readonly float Seconds = seconds; }
    internal sealed class ForFrameEnd;

    public static readonly object? Frame = null;
    public static readonly object FrameEnd = new ForFrameEnd();

    public static object Seconds(float n) => new ForSeconds(n);
}

/// <summary>An asynchronous operation. It never completes in the frame in which it was started.</summary>
public abstract class Operation
{
    readonly int startedIn = Clock.Frame;
    bool announced;

    public bool Done => WorkDone && Clock.Frame > startedIn;
    public virtual float Progress => Done ? 1f : 0f;
    public event Action<Operation>? Finished;

    protected abstract bool WorkDone { get; }

    protected Operation() => Operations.Track(this);

    /// <summary>Continues the work on the main thread. Called once per frame until the operation is done.</summary>
    protected internal virtual void Advance() { }

    internal bool Announce()
    {
        if (!Done) return false;
        if (announced) return true;
        announced = true;
        try { Finished?.Invoke(this); }
        catch (Exception e) { Log.Exception(e); }
        return true;
    }
}

/// <summary>An operation without work, which completes in the next frame.</summary>
sealed class FinishedOperation : Operation
{
    protected override bool WorkDone => true;
}

static class Operations
{
    static readonly List<Operation> running = [];

    public static void Track(Operation o)
    {
        if (MainThread.IsCurrent) running.Add(o);
        else MainThread.Post(() => running.Add(o));
    }

    public static void Advance()
    {
        for (int i = 0, n = running.Count; i < n; i++)
        {
            try { running[i].Advance(); }
            catch (Exception e) { Log.Exception(e); }
        }
        for (var i = 0; i < running.Count; i++)
            if (running[i].Announce()) running.RemoveAt(i--);
    }

    public static void Clear() => running.Clear();
}

public sealed class TaskHandle
{
    internal readonly Component Host;
    internal readonly string? Method;
    internal readonly Stack<IEnumerator> Frames = new();
    internal List<TaskHandle>? Waiters;

    internal object? WaitingFor;
    internal double Due;
    internal int SuspendedIn, SkipsEndOf = -1;
    internal bool Running;

    internal TaskHandle(Component host, string? method)
    {
        Host = host;
        Method = method;
    }

    public bool Done { get; internal set; }
}

/// <summary>Runs iterators as tasks of components. They are resumed once per frame, in the order in which they were started.</summary>
static class Tasks
{
    static readonly List<TaskHandle> all = [];
    /// <summary>The names of the methods that create the iterators, by iterator type.</summary>
    static readonly Dictionary<Type, string?> methods = [];
    static bool atFrameEnd;

    public static TaskHandle Start(Component host, string method, object? arg)
    {
        if (NamedMethods.Call(host, method, arg) is IEnumerator task) return Start(host, task, method);
        return new TaskHandle(host, method) { Done = true };
    }

    public static TaskHandle Start(Component host, IEnumerator task, string? method)
    {
        var handle = new TaskHandle(host, method ?? MethodOf(task));
        if (host.IsNone || !host.Object.ActiveInTree)
        {
            Log.Error($"Cannot start the task {handle.Method}: {host.GetType().Name} is on an inactive object.");
            handle.Done = true;
            return handle;
        }
        handle.Frames.Push(task);
        all.Add(handle);
        host.TaskCount++;
        Resume(handle);
        return handle;
    }

    public static void Stop(TaskHandle? task)
    {
        if (task is null || task.Done) return;
        Finish(task);
    }

    public static void Stop(Component host, string method)
    {
        if (host.TaskCount == 0) return;
        for (var i = 0; i < all.Count; i++)
            if (ReferenceEquals(all[i].Host, host) && all[i].Method == method) Stop(all[i]);
    }

    public static void StopAll(Component host)
    {
        if (host.TaskCount > 0) EndAll(host);
    }

    /// <summary>Separate from <see cref="StopAll"/>, because the closure allocates memory and most components have no tasks.</summary>
    static void EndAll(Component host)
    {
        // End all tasks of this component before resuming the tasks that wait for them. Otherwise, a task of this component that waits for another
        // one would continue.
        var ended = all.FindAll(t => !t.Done && ReferenceEquals(t.Host, host));
        foreach (var task in ended) End(task);
        foreach (var task in ended) ResumeWaiters(task);
    }

    /// <summary>Resumes the tasks whose waits are over, except those that wait for the end of the frame.</summary>
    public static void Run()
    {
        for (int i = 0, n = all.Count; i < n; i++)
        {
            var task = all[i];
            if (!task.Done && task.SuspendedIn != Clock.Frame && IsOver(task)) Resume(task);
        }
        all.RemoveAll(static t => t.Done);
    }

    public static void RunFrameEnd()
    {
        atFrameEnd = true;
        for (int i = 0, n = all.Count; i < n; i++)
            if (!all[i].Done && all[i].WaitingFor == Wait.FrameEnd && all[i].SkipsEndOf != Clock.Frame) Resume(all[i]);
        atFrameEnd = false;
    }

    public static void Clear() => all.Clear();

    static bool IsOver(TaskHandle task) => task.WaitingFor switch
    {
        null => true,
        Wait.ForSeconds => task.Due <= Clock.Exact,
        Operation o => o.Done,
        _ => false,
    };

    static void Resume(TaskHandle task)
    {
        if (task.Running) return;
        task.Running = true;
        try
        {
            while (!task.Done && task.Frames.Count > 0)
            {
                if (!task.Frames.Peek().MoveNext())
                {
                    if (task.Frames.Count > 0) task.Frames.Pop();
                    continue;
                }
                // The task was stopped by its own code, which has run on to its next yield.
                if (task.Done) break;
                if (Suspend(task, task.Frames.Peek().Current)) return;
            }
            if (task.Done) Leave(task);
            else Finish(task);
        }
        catch (Exception e)
        {
            Log.Exception(e, task.Host, task.Method ?? "task");
            Leave(task);
            Finish(task);
        }
        finally
        {
            task.Running = false;
        }
    }

    /// <summary>Suspends a task. Returns false if it does not have to wait.</summary>
    static bool Suspend(TaskHandle task, object? wait)
    {
        switch (wait)
        {
            case TaskHandle other:
                if (other.Done) return false;
                (other.Waiters ??= []).Add(task);
                break;
            case IEnumerator inner:
                task.Frames.Push(inner);
                return false;
            case Operation o when o.Done:
                return false;
            case Wait.ForSeconds s:
                task.Due = Clock.Exact + s.Seconds;
                break;
        }
        // Unknown values wait for one frame.
        task.WaitingFor = wait is TaskHandle or Operation or Wait.ForSeconds or Wait.ForFrameEnd ? wait : null;
        task.SuspendedIn = Clock.Frame;
        // A task that starts waiting for the end of the frame at the end of a frame resumes in the next one.
        if (atFrameEnd) task.SkipsEndOf = Clock.Frame;
        return true;
    }

    static void Finish(TaskHandle task)
    {
        if (task.Done) return;
        End(task);
        ResumeWaiters(task);
    }

    static void End(TaskHandle task)
    {
        task.Done = true;
        task.Host.TaskCount--;
        if (!task.Running) Leave(task);
    }

    static void ResumeWaiters(TaskHandle task)
    {
        if (task.Waiters is not { } waiters) return;
        task.Waiters = null;
        foreach (var waiter in waiters)
            if (!waiter.Done) Resume(waiter);
    }

    /// <summary>Runs the "finally" blocks of an unfinished task, from the inside out.</summary>
    static void Leave(TaskHandle task)
    {
        while (task.Frames.TryPop(out var frame))
        {
            try { (frame as IDisposable)?.Dispose(); }
            catch (Exception e) { Log.Exception(e, task.Host, task.Method ?? "task"); }
        }
    }

    /// <summary>Returns the name of the method that created an iterator. The compiler names its class "&lt;Method&gt;d__n".</summary>
    static string? MethodOf(IEnumerator task)
    {
        var type = task.GetType();
        if (!methods.TryGetValue(type, out var method))
            methods[type] = method = type.Name is ['<', ..] name && name.IndexOf('>') is > 1 and var end ? name[1..end] : null;
        return method;
    }
}
