/*
 * Finds by reflection which callbacks a component type overrides and caches the answer as flags
 * per type. The Component constructor passes its runtime type to Of and keeps the result in
 * Callbacks. On a cache miss, Of looks up each watched name along the inheritance chain, stopping
 * before Component itself.
 */
using System.Collections.Concurrent;
using System.Reflection;

namespace Engine;

/// <summary>The callbacks that a component type overrides. Only these are called.</summary>
[Flags]
enum CallbackSet
{
    None = 0, Frame = 1, FixedStep = 2, FrameEnd = 4, DevPage = 8, Visibility = 16, Render = 32, Triggers = 64, Application = 128,
}

static class CallbackSets
{
    static readonly ConcurrentDictionary<Type, CallbackSet> known = new();

    /// <summary>
    /// Only callbacks listed here can set a flag. Overriding OnWake or OnStart, for example, leaves
    /// the set unchanged. Paired callbacks share a flag, so overriding OnVisible alone also sets
    /// Visibility.
    /// </summary>
    static readonly (string Method, CallbackSet Flag)[] watched =
    [
        (nameof(Component.OnFrame), CallbackSet.Frame), (nameof(Component.OnFixedStep), CallbackSet.FixedStep),
        (nameof(Component.OnFrameEnd), CallbackSet.FrameEnd), (nameof(Component.OnDevPage), CallbackSet.DevPage),
        (nameof(Component.OnVisible), CallbackSet.Visibility), (nameof(Component.OnInvisible), CallbackSet.Visibility),
        (nameof(Component.OnBeforeRender), CallbackSet.Render), (nameof(Component.OnAfterRender), CallbackSet.Render),
        (nameof(Component.OnTriggerEnter), CallbackSet.Triggers), (nameof(Component.OnTriggerExit), CallbackSet.Triggers),
        (nameof(Component.OnPause), CallbackSet.Application), (nameof(Component.OnFocus), CallbackSet.Application),
        (nameof(Component.OnQuit), CallbackSet.Application),
    ];

    public static CallbackSet Of(Type type) => known.GetOrAdd(type, static t =>
    {
        var set = CallbackSet.None;
        foreach (var (method, flag) in watched)
        {
            // Check whether the method really overrides the callback. A "new" method of the same name does not.
            for (var at = t; at is not null && at != typeof(Component); at = at.BaseType)
            {
                // DeclaredOnly limits the search to one level, so the loop climbs to find
                // inherited overrides. If B derives from A and only A overrides OnFrame, B gets
                // Frame on the second pass.
                var m = at.GetMethods(BindingFlags.Instance | BindingFlags.Public | BindingFlags.DeclaredOnly)
                    .FirstOrDefault(x => x.Name == method && x.IsVirtual && x.GetBaseDefinition().DeclaringType == typeof(Component));
                if (m is null) continue;
                set |= flag;
                break;
            }
        }
        return set;
    });
}
