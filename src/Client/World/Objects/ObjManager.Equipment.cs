using Engine;

// Loads the visible equipment of a few characters per frame.
public partial class ObjManager
{
    const int SpareRecords = 10;

    public int MaxLoadCountInOneTick = 2;

    readonly Queue<InitEquipVisualArgs> InitEquipVisulaQueue = new();
    readonly List<InitEquipVisualArgs> UusedArgsObj = new(SpareRecords);

    /// <summary>Adds a request. Several requests for the same character are combined and use the latest equipment.</summary>
    public void AddInitEquipVisualQueue(ClientCha cha, int[] equipVisuals, ModelVisualManager.LoadMainBoneFinish? loadFinish, object? arg1, object? arg2, object? arg3)
    {
        if (cha == null) return;
        InitEquipVisualArgs? job = null;
        foreach (var waiting in InitEquipVisulaQueue)
            if (ReferenceEquals(waiting.targetCha, cha)) job = waiting;
        if (job == null)
        {
            job = UusedArgsObj.Count > 0 ? UusedArgsObj[^1] : new InitEquipVisualArgs();
            if (UusedArgsObj.Count > 0) UusedArgsObj.RemoveAt(UusedArgsObj.Count - 1);
            InitEquipVisulaQueue.Enqueue(job);
        }
        cha.SetEquipVisualData(equipVisuals);
        // If the model has not been requested yet, it will be loaded with this equipment.
        if (ObjCreateInitMap.ContainsKey(cha.objID)) ObjCreateInitMap[cha.objID] = [.. cha.chaEquipVisual];
        job.targetCha = cha;
        job.AddOneEquipArg(loadFinish, arg1, arg2, arg3);
    }

    public void TickToInitEquipVisual()
    {
        var done = 0;
        while (done < MaxLoadCountInOneTick && InitEquipVisulaQueue.TryDequeue(out var job))
        {
            if (job.Handle()) done++;
            if (UusedArgsObj.Count >= SpareRecords) continue;
            job.Clear();
            UusedArgsObj.Add(job);
        }
    }

    public class InitEquipVisualArgs
    {
        public class EquipArgs(ModelVisualManager.LoadMainBoneFinish? loadFinish, object? arg1, object? arg2, object? arg3)
        {
            public ModelVisualManager.LoadMainBoneFinish? loadFinishCallBack = loadFinish;
            public object? arg1 = arg1, arg2 = arg2, arg3 = arg3;
        }

        public ClientCha? targetCha;
        public readonly List<EquipArgs> allEquipArgs = [];

        public void AddOneEquipArg(ModelVisualManager.LoadMainBoneFinish? loadFinish, object? arg1, object? arg2, object? arg3) =>
            allEquipArgs.Add(new EquipArgs(loadFinish, arg1, arg2, arg3));

        /// <summary>Loads the equipment. Returns false if the character no longer exists or is inactive.</summary>
        public bool Handle()
        {
            if (!targetCha.Lives(out var cha) || !cha.Object.ActiveInTree) return false;
            foreach (var request in allEquipArgs) cha.SetEquipVisual(cha.chaEquipVisual, request.loadFinishCallBack, request.arg1, request.arg2, request.arg3);
            return true;
        }

        public void Clear()
        {
            targetCha = null;
            allEquipArgs.Clear();
        }
    }
}
