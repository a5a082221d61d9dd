using System.Collections;

namespace Engine;

/// <summary>Creates the value of a member for each copy of a template.</summary>
abstract class ValuePlan
{
    public abstract object? Make(in InnerObjects inner);
}

/// <summary>A value that all copies share, such as a number, text or asset.</summary>
sealed class SameValue(object? value) : ValuePlan
{
    public object? Value => value;
    public override object? Make(in InnerObjects inner) => value;
}

sealed class InnerObject(int index) : ValuePlan
{
    public override object? Make(in InnerObjects inner) => inner.Object(index);
}

sealed class InnerTransform(int index) : ValuePlan
{
    public override object? Make(in InnerObjects inner) => inner.Object(index).Transform;
}

sealed class InnerComponent(int slot) : ValuePlan
{
    public override object? Make(in InnerObjects inner) => inner.Component(slot);
}

/// <summary>An array or list. Each copy of the template gets its own.</summary>
sealed class Sequence(Type type, Type element, ValuePlan[] items) : ValuePlan
{
    public override object? Make(in InnerObjects inner)
    {
        if (type.IsArray)
        {
            var array = Array.CreateInstance(element, items.Length);
            for (var i = 0; i < items.Length; i++) array.SetValue(items[i].Make(inner), i);
            return array;
        }
        var list = (IList)Activator.CreateInstance(type)!;
        foreach (var item in items) list.Add(item.Make(inner));
        return list;
    }
}

/// <summary>A nested object of a plain class or struct.</summary>
sealed class Record(Type type, (Member Member, ValuePlan Value)[] values) : ValuePlan
{
    public override object? Make(in InnerObjects inner)
    {
        var made = Activator.CreateInstance(type, nonPublic: true)!;
        foreach (var (member, value) in values) member.Set(made, value.Make(inner));
        return made;
    }
}

sealed class CurveValue(Curve curve) : ValuePlan
{
    public override object? Make(in InnerObjects inner) => new Curve(curve.Keys) { Before = curve.Before, After = curve.After };
}

sealed class BindingValue(ValuePlan target, string method, ValuePlan argument) : ValuePlan
{
    public override object? Make(in InnerObjects inner) =>
        new EventBinding { Target = target.Make(inner) as Component, Method = method, Argument = argument.Make(inner) };
}
