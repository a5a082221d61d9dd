using System.Runtime.CompilerServices;

namespace Quorvel;

/// <summary>Named values of an AI-controlled character.</summary>
public class TBlackBoard
{
    /// <summary>Keeps value types in a reusable box, because they change on each update and would otherwise be allocated each time.</summary>
    public class TBlackboardItem
    {
        object? _value;

        public void SetValue<T>(T v)
        {
            if (_value is StrongBox<T> box) box.Value = v;
            else _value = typeof(T).IsValueType ? new StrongBox<T>(v) : v;
        }

        public T? GetValue<T>() => _value is StrongBox<T> box ? box.Value : (T?)_value;
    }

    readonly Dictionary<string, TBlackboardItem> _items = [];

    public void SetValue<T>(string key, T v)
    {
        if (!_items.TryGetValue(key, out var item)) _items.Add(key, item = new TBlackboardItem());
        item.SetValue(v);
    }

    public T? GetValue<T>(string key, T? defaultValue) => _items.TryGetValue(key, out var item) ? item.GetValue<T>() : defaultValue;
    public bool Remove(string key) => _items.Remove(key);
    public void Clear() => _items.Clear();
}
