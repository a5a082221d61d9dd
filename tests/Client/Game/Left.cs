using Engine;

/// <summary>What the game holds, to see whether a long run has left something behind.</summary>
readonly record struct Left(int Objects, int Bundles, int Assets, int Textures, int ScriptObjects, double ScriptKilobytes, long Managed, long Resident)
{
    public static Left Now()
    {
        var scripts = LuaManager.GetInstance();
        // A hook makes scripts forget what they compiled, which grows for long as more of it gets warm.
        scripts.DoString<double>("debug.sethook(function() end, '', 1000000) debug.sethook() return 0");
        // Objects that only scripts held go with the second collection.
        for (var i = 0; i < 2; i++)
        {
            scripts.DoString<double>("collectgarbage() return 0");
            GC.Collect();
            GC.WaitForPendingFinalizers();
        }
        return new Left(
            SceneObject.FindAll<Transform>(inactive: true).Count(static o => !IsPlate(o)), Bundle.OpenCount,
            AssetStore.All(typeof(EngineObject)).Count(), AssetStore.All(typeof(Texture)).Count(),
            scripts.ObjectCount, scripts.DoString<double>("return collectgarbage('count')"), GC.GetTotalMemory(true), Environment.WorkingSet);
    }

    /// <summary>Name plates are kept for the next scene, as many as people were ever seen at once.</summary>
    static bool IsPlate(Transform o) => o.Name == "HeadInfoItem(Clone)" || o.Parent.Lives(out var above) && IsPlate(above);
}
