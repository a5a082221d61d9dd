using Engine;

/// <summary>The numbers of objects and the memory in use. Comparing two of them shows leaks in long runs.</summary>
readonly record struct ResourceUsage(int Objects, int Bundles, int Assets, int Textures, int ScriptObjects, double ScriptKilobytes, long Managed, long Resident)
{
    public static ResourceUsage Now()
    {
        var scripts = LuaManager.GetInstance();
        // Setting a hook discards the compiled script code, which would otherwise grow for a long time.
        scripts.DoString<double>("debug.sethook(function() end, '', 1000000) debug.sethook() return 0");
        // Objects that were only referenced by scripts are freed in the second collection.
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

    /// <summary>Whether an object belongs to a name plate. Name plates are kept for the next scene, as many as were ever visible at once.</summary>
    static bool IsPlate(Transform o) => o.Name == "HeadInfoItem(Clone)" || o.Parent.Lives(out var above) && IsPlate(above);
}
