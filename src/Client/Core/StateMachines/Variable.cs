/*
 * Holds one value for the data of a state machine, available with its type through Value or as a
 * plain object through GetValue and SetValue.
 */
namespace KRCommon;

/// <summary>A named value of a state machine.</summary>
public abstract class Variable
{
    public abstract Type Type { get; }
    public abstract object? GetValue();
    public abstract void SetValue(object? value);
    public abstract void Reset();
}

public abstract class Variable<T> : Variable
{
    T? m_Value;

    protected Variable() { }
    protected Variable(T value) => m_Value = value;

    public override Type Type => typeof(T);
    public T? Value { get => m_Value; set => m_Value = value; }
    public override object? GetValue() => m_Value;
    /// <summary>
    /// Null becomes the default of T, such as 0 for int. Other values must already have the right
    /// type: a variable of int throws when given a long.
    /// </summary>
    public override void SetValue(object? value) => m_Value = value is null ? default : (T)value;
    public override void Reset() => m_Value = default;
    public override string ToString() => m_Value?.ToString() ?? "<Null>";
}
