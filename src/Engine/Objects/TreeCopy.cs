/*
 * Copying runs in two passes, so that a reference can point anywhere in the tree, even to an
 * object further down. Shape first builds the dormant objects and components and records each
 * original with its copy in the shared map. Fill then copies member values through TryCopy, which
 * looks up references in that map. Awaken comes last, when all values are in place. Nothing
 * empties the map or the component list, so each call of Make needs a new instance.
 */
using System.Collections;
using System.Reflection;
using System.Runtime.CompilerServices;

namespace Engine;

/// <summary>
/// Copies an object with everything below it. For each component it copies the public fields, the members that the template set, and the properties
/// of types whose properties are data. References within the tree are changed to the copies. All other state is initialised as for a new component.
/// </summary>
sealed class TreeCopy
{
    readonly Dictionary<EngineObject, EngineObject> copies = new(ReferenceEqualityComparer.Instance as IEqualityComparer<EngineObject>);
    readonly List<(Component From, Component To)> components = [];

    public SceneObject Make(SceneObject original, Transform? parent, Vector3? position, string? name)
    {
        var made = Shape(original);
        made.Name = name ?? original.Name + "(Clone)";
        foreach (var (from, to) in components) Fill(from, to);
        made.Awaken(parent, position);
        return made;
    }

    SceneObject Shape(SceneObject from)
    {
        var to = SceneObject.CreateDormant(from.Name);
        to.Layer = from.Layer;
        to.Tag = from.Tag;
        to.Active = from.Active;
        to.Transform.SetLocal(from.Transform.LocalPosition, from.Transform.LocalRotation, from.Transform.LocalScale);
        copies[from] = to;
        copies[from.Transform] = to.Transform;
        for (var i = 0; i < from.ComponentCount; i++)
        {
            var c = from.ComponentAt(i);
            // A component skipped here has no entry in the map. The new object already has its
            // Transform, whose values were set above.
            if (c is Transform || c.IsDoomed || to.Add(c.GetType()) is not { } copy) continue;
            copy.Enabled = c.Enabled;
            copies[c] = copy;
            components.Add((c, copy));
        }
        for (var i = 0; i < from.Transform.ChildCount; i++)
        {
            var child = from.Transform.Child(i).Object;
            // The child's own subtree is complete before it is attached. Passing false keeps the
            // local values that Shape has just set.
            if (!child.IsDoomed) Shape(child).Transform.SetParent(to.Transform, false);
        }
        return to;
    }

    void Fill(Component from, Component to)
    {
        // The plan is shared, not copied. Its members come second, so they overwrite what the
        // first pass set, and "named" lets them copy classes that are not marked as serializable.
        to.Plan = from.Plan;
        foreach (var member in Members.Of(from.GetType()).Copied) Take(member, from, to, named: false);
        if (from.Plan is { } plan)
            foreach (var value in plan.Values)
                if (value.Member.Readable) Take(value.Member, from, to, named: true);
        // Components later in the list are not filled yet when this runs.
        try { to.OnCopied(from); }
        catch (Exception e) { Log.Exception(e, to, nameof(Component.OnCopied)); }
    }

    /// <summary>
    /// A failure is logged and costs only this one member; the rest of the copy continues.
    /// </summary>
    void Take(Member member, object from, object to, bool named)
    {
        try
        {
            if (TryCopy(member.Get(from), member.Type, named, out var value)) member.Set(to, value);
        }
        catch (Exception e)
        {
            Log.Exception(e, to as EngineObject, member.Name);
        }
    }

    /// <summary>Copies a value. Returns false if this is not possible, in which case the member keeps its initial value.</summary>
    bool TryCopy(object? value, Type type, bool named, out object? copy)
    {
        copy = value;
        switch (value)
        {
            case null or string or Type:
                return true;
            case EngineObject e:
                // References to objects outside the tree stay shared with the original, unless the
                // object is gone.
                if (copies.TryGetValue(e, out var inner)) copy = inner;
                else if (e.IsNone) copy = null;
                return true;
            case Delegate:
                return false;
            case Curve c:
                copy = new Curve(c.Keys) { Before = c.Before, After = c.After };
                return true;
            case EventBinding b:
                copy = Copy(b);
                return true;
        }
        var actual = value.GetType();
        if (IsPlain(actual)) return true;
        // Arrays with several dimensions fall through to the collection check below and are not
        // copied.
        if (value is Array { Rank: 1 } array) return TryCopy(array, actual.GetElementType()!, named, out copy);
        if (actual.IsGenericType && actual.GetGenericTypeDefinition() == typeof(List<>)) return TryCopy((IList)value, actual, named, out copy);
        // Other collections, such as dictionaries, contain runtime state, which is not copied.
        if (value is IEnumerable) return false;
        if (actual.IsValueType || actual.IsDefined(typeof(SerializableAttribute), false) || named) return TryCopyRecord(value, actual, named, out copy);
        return false;
    }

    /// <summary>
    /// Starts from a shallow clone and replaces its elements. One element that cannot be copied
    /// rejects the whole array.
    /// </summary>
    bool TryCopy(Array from, Type element, bool named, out object? copy)
    {
        copy = from.Clone();
        if (IsPlain(element)) return true;
        for (var i = 0; i < from.Length; i++)
        {
            if (!TryCopy(from.GetValue(i), element, named, out var item)) return false;
            ((Array)copy).SetValue(item, i);
        }
        return true;
    }

    bool TryCopy(IList from, Type type, bool named, out object? copy)
    {
        var list = (IList)Activator.CreateInstance(type)!;
        copy = list;
        var element = type.GetGenericArguments()[0];
        foreach (var one in from)
        {
            if (!TryCopy(one, element, named, out var item)) return false;
            // Skip handlers that have no target in the copy.
            if (item is not EventBinding { Target: null, Handler: null }) list.Add(item);
        }
        return true;
    }

    bool TryCopyRecord(object from, Type type, bool named, out object? copy)
    {
        copy = null;
        // A class needs a parameterless constructor, which may be private.
        if (!type.IsValueType && type.GetConstructor(BindingFlags.Instance | BindingFlags.Public | BindingFlags.NonPublic, []) is null)
            return false;
        // Start with a full copy of a value type, to keep fields that are not copied one by one.
        copy = type.IsValueType ? RuntimeHelpers.GetObjectValue(from) : Activator.CreateInstance(type, nonPublic: true)!;
        // A member that cannot be copied keeps the original's value in a struct, but the
        // constructor's value in a class.
        foreach (var member in Members.Of(type).Copied) Take(member, from, copy!, named);
        return true;
    }

    /// <summary>Copies a binding. Methods of components in the tree are bound to their copies.</summary>
    EventBinding Copy(EventBinding from)
    {
        var to = new EventBinding { Method = from.Method, Argument = from.Argument };
        if (from.Target is { } target) to.Target = copies.TryGetValue(target, out var inner) ? (Component)inner : target;
        if (from.Argument is EngineObject arg && copies.TryGetValue(arg, out var innerArg)) to.Argument = innerArg;
        // A handler on a component in the tree is rebuilt for the copy, and one on an outside
        // component is kept. Others, such as static methods or lambdas that capture locals, are
        // dropped.
        if (from.Handler?.Target is Component owner)
            to.Handler = copies.TryGetValue(owner, out var c) ? from.Handler.Method.CreateDelegate<Action>(c) : from.Handler;
        return to;
    }

    /// <summary>
    /// Plain values can be shared without copying. Primitives are tested first, which also ends the
    /// recursion through struct fields.
    /// </summary>
    static bool IsPlain(Type type) =>
        type.IsPrimitive || type.IsEnum || type == typeof(string) || type == typeof(decimal) || type.IsValueType && plainStructs.GetOrAdd(type, HoldsNoReference);

    static readonly System.Collections.Concurrent.ConcurrentDictionary<Type, bool> plainStructs = new();

    /// <summary>
    /// Private fields count too: a struct of three floats is plain, but one with a hidden list is
    /// not. Strings pass because they are immutable.
    /// </summary>
    static bool HoldsNoReference(Type type) =>
        type.GetFields(BindingFlags.Instance | BindingFlags.Public | BindingFlags.NonPublic)
            .All(static f => IsPlain(f.FieldType));
}
