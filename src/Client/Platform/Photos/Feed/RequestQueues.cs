namespace com.trvn.moments.net;

/// <summary>
/// Runs requests one at a time. <see cref="HttpNet"/> treats the queue as a single request, which finishes when the queue is empty and starts again
/// with the next item.
/// </summary>
public class RequestQuene<T> : INetRequest where T : INetRequest
{
    const NetStatus BeforeExecute = (NetStatus)(-1);

    readonly List<T> requestList = [];
    T? cureentItem;
    bool isDisposeFlag = true;

    public void Push(T request)
    {
        requestList.Add(request);
        if (!isDisposeFlag) return;
        isDisposeFlag = false;
        status = NetStatus.Execute;
        MonoMoments.Request(this);
    }

    public void Pop(INetRequest? request)
    {
        if (request is not T item) return;
        item.status = NetStatus.Dispose;
        requestList.Remove(item);
    }

    public T? Find(Predicate<T> match) => requestList.Find(match);

    public override void Execute()
    {
        if (requestList.Count == 0)
        {
            status = NetStatus.Dispose;
            return;
        }
        cureentItem = requestList[0];
        cureentItem.Execute();
    }

    public override bool IsDone() => cureentItem?.IsDone() ?? true;

    public override void OnFinsh()
    {
        if (cureentItem is { } done)
        {
            done.OnFinsh();
            requestList.Remove(done);
            done.Dispose();
            cureentItem = null;
        }
        if (requestList.Count > 0) status = BeforeExecute;
    }

    public override void DoDispose() => isDisposeFlag = true;
    public override void Dispose() { }

    public override void Drop()
    {
        foreach (var request in requestList) request.Drop();
        requestList.Clear();
        cureentItem = null;
        base.Drop();
    }
}

/// <summary>The running requests. All of them advance at the end of each frame, the oldest first.</summary>
public class HttpNet
{
    readonly List<INetRequest> requestingList = [];

    /// <summary>New requests, which are added to the list on the next tick because they can arrive while it is being processed.</summary>
    readonly List<INetRequest> arriving = [];

    public void Request(INetRequest request) => arriving.Add(request);

    public void Drop()
    {
        foreach (var request in (INetRequest[])[.. requestingList, .. arriving]) request.Drop();
        requestingList.Clear();
        arriving.Clear();
    }

    public void Tick()
    {
        foreach (var request in arriving) requestingList.Insert(0, request);
        arriving.Clear();
        for (var i = requestingList.Count - 1; i >= 0; i--)
            if (Advance(requestingList[i])) requestingList.RemoveAt(i);
    }

    /// <summary>Advances a request as far as possible, and returns whether it is finished.</summary>
    static bool Advance(INetRequest request)
    {
        while (true)
            switch (request.status)
            {
                case NetStatus.Execute:
                    request.Execute();
                    request.NextStatus();
                    break;
                case NetStatus.IsDone:
                    if (!request.IsDone()) return false;
                    request.NextStatus();
                    break;
                case NetStatus.OnFinsh:
                    request.OnFinsh();
                    request.NextStatus();
                    break;
                case NetStatus.Dispose or NetStatus.Other:
                    request.DoDispose();
                    return true;
                default:
                    return false;
            }
    }
}
