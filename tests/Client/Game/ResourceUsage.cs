using Engine;

/// <summary>The number of objects and the memory in use. Comparing two instances shows leaks in long runs.</summary>
readonly record struct ResourceUsage(int Objects, int Bundles, int Assets, int Textures, int ScriptObjects, double ScriptKilobytes, long Managed, long Resident)
{
    public static ResourceUsage Now()
    {
        var scripts = LuaManager.GetInstance();
        // Setting a hook discards the compiled script code, which would otherwise keep growing.
        scripts.DoString<double>("debug.sethook(function() end, '', 1000000) debug.sethook() return 0");
        // Objects that were only referenced by scripts are freed by the second collection.
        for (var i = 0; i < 2; i++)
        {
            scripts.DoString<double>("collectgarbage() return 0");
            GC.Collect();
            GC.WaitForPendingFinalizers();
        }
        return new ResourceUsage(
            SceneObject.FindAll<Transform>(inactive: true).Count(static o => !IsPlate(o)), Bundle.OpenCount,
            AssetStore.All(typeof(EngineObject)).Count(), AssetStore.All(typeof(Texture)).Count(),
            scripts.ObjectCount, scripts.DoString<double>("return collectgarbage('count')"), GC.GetTotalMemory(true), Environment.WorkingSet);
    }

    /// <summary>
    /// Whether an object belongs to a name plate. Name plates are not counted, because they are kept for the next scene, up to the highest number
    /// that was visible at once.
    /// </summary>
    static bool IsPlate(Transform o) => o.Name == "HeadInfoItem(Clone)" || o.Parent.Lives(out var above) && IsPlate(above);
}
