/*
 * Tests how Lua scripts use C# classes through the bindings requested by the ScriptExport
 * attributes. Lamp, StreetLamp, Point and Depot are small sample types whose members cover
 * different signatures, such as overloads, optional and out parameters, events and operators.
 * Generic types appear in scripts under flat names, so Depot<Lamp> becomes Depot_Lamp. Most tests
 * run Lua text and compare the returned values; the later ones pass C# objects to script functions
 * to check callbacks, nested errors, coroutines and object lifetime. xUnit creates the test class
 * anew for each case, so script globals do not carry over, but the static members of Lamp do.
 */
using System.Runtime.CompilerServices;
using Scripting;

[assembly: ScriptExport(typeof(Lamp))]
[assembly: ScriptExport(typeof(StreetLamp), "Town.StreetLamp")]
[assembly: ScriptExport("Lamp.Shade", "Point", "Depot<Lamp>", "NotWrittenYet")]
[assembly: ScriptExport("List<int>", "Dictionary<string, int>", Namespace = "System.Collections.Generic")]

public class Lamp
{
    /// <summary>
    /// Bright is 7 rather than 1, so a binding that used the position instead of the value would be
    /// noticed.
    /// </summary>
    public enum Shade { Dark = 0, Bright = 7 }

    public delegate float Dimmer(Lamp lamp, float by);

    public const int Max = 100;
    public static int Made { get; set; }
    /// <summary>
    /// Static, so it outlives a ScriptState. A test that reads it has to set it first.
    /// </summary>
    public static Lamp? Last;

    public int Level;
    /// <summary>
    /// A Lua number is a double and cannot hold long.MaxValue exactly, so scripts must receive this
    /// as an int64 object to print all its digits.
    /// </summary>
    public long Id { get; set; } = long.MaxValue;
    public Shade Kind { get; set; }
    public Point Place;
    public Action? Clicked;
    public event Action<string>? Renamed;
    public Lamp? Next { get; set; }

    public Lamp() => Made++;

    public Lamp(int level) : this() => Level = level;

    public virtual string Describe() => $"lamp {Level}";
    /// <summary>
    /// The four overloads of Set are told apart by the script value: 3 selects int, 3.5 selects
    /// float, and '3' stays text although it looks like a number. Only this one changes the lamp.
    /// </summary>
    public string Set(int level) => $"int {Level = level}";
    public string Set(float share) => FormattableString.Invariant($"float {share}");
    public string Set(string text) => $"text {text}";
    public string Set(Lamp other) => $"lamp {other.Level}";
    /// <summary>
    /// A null entry in rest joins as empty text, so Join('a', nil, 'b') gives "a" + ",b". This
    /// shows that a nil in the middle keeps its place.
    /// </summary>
    public string Join(string head, params object?[] rest) => head + string.Join(",", rest);
    public string Greet(string name, string word = "hello", int times = 1) => $"{word} {name} {times}";
    /// <summary>
    /// Scripts receive the out value as a second result after the bool, so 'abc' returns true and
    /// 3.
    /// </summary>
    public bool TryFind(string name, out int place) => (place = name.Length) > 2;
    public int Sum(int[] numbers) => numbers.Sum();
    public int Count(List<int> numbers) => numbers.Count;
    /// <summary>
    /// Calls the script function before returning, so a script can enter the game and be entered
    /// again. The tests for nesting, recursion and coroutines depend on this.
    /// </summary>
    public float Dim(Dimmer dimmer) => dimmer(this, 0.5f);
    public void Rename(string name) => Renamed?.Invoke(name);
    public byte[] Echo(byte[] bytes) => bytes;
    public void Fail() => throw new InvalidOperationException("the lamp broke");

    public static string Buy(int count, string shop = "any") => $"{count} from {shop}";
    public static string IsLit(bool lit = true) => $"lit {lit}";
    public static string Name(params string[] names) => string.Join(",", names);
    /// <summary>
    /// An out parameter takes no script argument, so Measure(3) sets width. Both values become 4,
    /// and the script gets height first.
    /// </summary>
    public static void Measure(out int height, ref int width) => height = ++width;
    public static string Compare(Lamp? one, Lamp? other) => $"{one?.Level} {other?.Level}";
    /// <summary>
    /// With a null street the sum is null as well and prints as empty text, so Raise(nil, 1)
    /// returns "".
    /// </summary>
    public static string Raise(StreetLamp? street, int by) => $"{street?.Height + by}";
    public static string Move(Point by) => $"{by}";

    [HideFromScripts] public void Secret() { }
}

public sealed class StreetLamp : Lamp
{
    public int Height = 5;
    public override string Describe() => "street " + base.Describe();
}

/// <summary>
/// A value type, so a script works on its own copy and must assign it back to change a lamp's
/// Place.
/// </summary>
public struct Point(float x, float y)
{
    public float x = x, y = y;
    public readonly float Length => MathF.Sqrt(x * x + y * y);
    public void Double() { x *= 2; y *= 2; }
    public static Point operator +(Point a, Point b) => new(a.x + b.x, a.y + b.y);
    public static bool operator ==(Point a, Point b) => a.x == b.x && a.y == b.y;
    public static bool operator !=(Point a, Point b) => !(a == b);
    public override readonly bool Equals(object? other) => other is Point point && this == point;
    public override readonly int GetHashCode() => HashCode.Combine(x, y);
    public override readonly string ToString() => $"({x}, {y})";
}

public class Depot<T> where T : new()
{
    public static readonly Depot<T> Instance = new();
    public readonly List<T> Items = [];
    public Dictionary<int, string> Names = new() { [3] = "three" };
}

public sealed class BoundClassTests : IDisposable
{
    readonly ScriptState state = new();

    public BoundClassTests()
    {
        // Classes are registered before the state is started; ScriptStateTests uses the same
        // order.
        state.Register();
        state.Start();
    }

    public void Dispose() => state.Dispose();

    /// <summary>
    /// Expected numbers are doubles because Lua numbers are. Values bound for an int lose their
    /// fraction, so Sum({1, 2, 3.9}) is 6. Lists keep their zero-based index: after sorting, #l +
    /// l[0] is 2 + 1. A zero byte does not end a string, so 'a\0b' has length 3. In the last case
    /// Double returns nothing, which counts as nil, so the right side of "or" runs and raises the
    /// error.
    /// </summary>
    [Theory]
    [InlineData("Lamp.New(4).Level", 4.0)]
    [InlineData("Lamp(4):Describe()", "lamp 4")]
    [InlineData("Lamp.Max", 100.0)]
    [InlineData("Lamp.Shade.Bright", 7.0)]
    [InlineData("Town.StreetLamp.New():Describe()", "street lamp 0")]
    [InlineData("Town.StreetLamp.New().Height + Town.StreetLamp.New().Level", 5.0)]
    [InlineData("Town.StreetLamp.Max", 100.0)]
    [InlineData("lamp:Set(3)", "int 3")]
    [InlineData("lamp:Set(3.5)", "float 3.5")]
    [InlineData("lamp:Set('3')", "text 3")]
    [InlineData("lamp:Set(lamp)", "lamp 1")]
    [InlineData("lamp:Join('a', 1, 'b', true)", "a1,b,True")]
    [InlineData("lamp:Join('a')", "a")]
    [InlineData("lamp:Join('a', { 1, 'b' })", "a1,b")]
    [InlineData("lamp:Join('a', nil)", "a")]
    [InlineData("lamp:Join('a', nil, 'b')", "a,b")]
    [InlineData("lamp:Greet('you')", "hello you 1")]
    [InlineData("lamp:Greet('you', nil, 3)", "hello you 3")]
    [InlineData("select(2, lamp:TryFind('abc'))", 3.0)]
    [InlineData("lamp:Sum({1, 2, 3.9})", 6.0)]
    [InlineData("lamp:Count({1, 2})", 2.0)]
    [InlineData("lamp:Count(List_int.New())", 0.0)]
    [InlineData("(function() local l = List_int.New() l:Add(3) l:Add(1) l:Sort() return #l + l[0] end)()", 3.0)]
    [InlineData("(function() local d = Dictionary_string_int.New() d:Add('a', 5) return d:get_Item('a') + d.Count end)()", 6.0)]
    [InlineData("lamp:Dim(function(l, by) return l.Level * by end)", 0.5)]
    [InlineData("tostring(lamp.Id)", "9223372036854775807")]
    [InlineData("lamp:Echo('a\\0b').Length", 3.0)]
    [InlineData("lamp.Next", null)]
    [InlineData("lamp.Next == nil", true)]
    [InlineData("Depot_Lamp.Instance.Items.Count", 0.0)]
    [InlineData("Depot_Lamp.Instance.Names:get_Item(3)", "three")]
    [InlineData("Depot_Lamp.Instance.Names:ContainsKey(4)", false)]
    [InlineData("tostring(Point.New(1, 2) + Point.New(3, 4))", "(4, 6)")]
    [InlineData("Point.New(3, 4).Length", 5.0)]
    [InlineData("Point.New(3, 4) == Point.New(3, 4)", true)]
    [InlineData("tostring(typeof(Lamp))", "Lamp")]
    [InlineData("lamp:Nothing()", null, "Lamp has no member 'Nothing'")]
    [InlineData("lamp:Secret()", null, "Lamp has no member 'Secret'")]
    [InlineData("lamp:Fail()", null, "InvalidOperationException: the lamp broke")]
    [InlineData("lamp.Describe()", null, "Use ':' to call methods")]
    [InlineData("lamp:Sum({'x'})", null, "number expected, got string")]
    [InlineData("lamp:Set({})", null, "no overload of Set accepts these arguments")]
    [InlineData("Point.New(1, 2):Double(3) or lamp.Place.z", null, "Point has no member 'z'")]
    public void An_expression_returns_the_expected_result(string expression, object? result, string? error = null)
    {
        state.Run("lamp, street = Lamp.New(1), Town.StreetLamp.New()");
        // The parentheses in the success branch cut the results to exactly one value. That is why
        // the case for TryFind needs select to reach its out value.
        if (error != null)
            Assert.Contains(error, Assert.Throws<ScriptException>(() => state.Run("return " + expression)).Text);
        else
            Assert.Equal([result], state.Run($"return ({expression})"));
    }

    [Theory]
    [InlineData("Buy(3)", "3 from any")]
    [InlineData("Buy(3, 'there')", "3 from there")]
    [InlineData("IsLit()", "lit True")]
    [InlineData("IsLit(false)", "lit False")]
    [InlineData("Name()", "")]
    [InlineData("Name('a', 'b')", "a,b")]
    [InlineData("Name({ 'a', 'b' })", "a,b")]
    [InlineData("Measure(3)", 4.0)]
    [InlineData("Move(Point.New(1, 2))", "(1, 2)")]
    [InlineData("Raise(street, 1)", "6")]
    [InlineData("Raise(nil, 1)", "")]
    public void Static_methods_can_be_called_on_classes_and_objects(string call, object result)
    {
        state.Run("lamp, street = Lamp.New(1), Town.StreetLamp.New()");
        // With "lamp:" the lamp arrives as an extra first argument and must be dropped when it
        // does not fit. "street:" is not in the list because a StreetLamp does fit the first
        // parameter of Raise and would shift the arguments.
        foreach (var on in new[] { "Lamp.", "Town.StreetLamp.", "lamp.", "lamp:", "street." }) Assert.Equal([result], state.Run($"return ({on}{call})"));
    }

    /// <summary>
    /// In street:Buy(3) the street is no int and is dropped, while in street:Raise(1) it is used,
    /// giving 5 + 1. Dropping happens only for the object before the colon: in lamp:Buy(lamp) the
    /// second lamp still lands in count and is an error.
    /// </summary>
    [Theory]
    [InlineData("street:Buy(3)", "3 from any")]
    [InlineData("lamp:Compare(street)", "1 0")]
    [InlineData("lamp.Compare(nil, street)", " 0")]
    [InlineData("street:Raise(1)", "6")]
    [InlineData("lamp:Buy(lamp)", null, "number expected")]
    [InlineData("lamp:Buy()", null, "number expected, got nil")]
    public void The_object_becomes_the_first_argument_if_it_fits(string expression, object? result, string? error = null) => An_expression_returns_the_expected_result(expression, result, error);

    [Fact]
    public void Scripts_can_change_properties_and_structures()
    {
        // Level drops the fraction of 2.9. The Id is passed as text because a double would round
        // its last digits. The local point becomes (5, 1), is doubled to (10, 2) and reaches the
        // lamp only through the assignment. Last is static, yet it can be written through an
        // object as well as through the class.
        state.Run("""
            lamp = Lamp.New(1)
            lamp.Level = 2.9
            lamp.Kind = Lamp.Shade.Bright
            lamp.Next = lamp
            lamp.Id = int64.New("1234567890123456789")
            local place = Point.New(1, 1)
            place.x = 5
            place:Double()
            lamp.Place = place
            Lamp.Last = nil
            assert(lamp.Last == nil)
            lamp.Last = lamp
            """);
        var lamp = Lamp.Last!;
        Assert.Equal((2, Lamp.Shade.Bright, 1234567890123456789, new Point(10, 2)), (lamp.Level, lamp.Kind, lamp.Id, lamp.Place));
        Assert.Same(lamp, lamp.Next);
        Assert.Contains("no writable member 'Nothing'", Assert.Throws<ScriptException>(() => state.Run("lamp.Nothing = 1")).Text);
    }

    [Fact]
    public void Scripts_can_remove_their_callbacks()
    {
        var lamp = new Lamp();
        state.Run("heard = {} function Hear(x) table.insert(heard, x or 'click') end");
        // Clicked ends up holding Hear twice and Renamed once. Removal works only if Hear turns
        // into an equal delegate each time it is passed.
        state.Run("function With(lamp) lamp:add_Renamed(Hear) lamp.Clicked = Hear lamp.Clicked = lamp.Clicked + Hear end");
        state.Run("function Without(lamp) lamp:remove_Renamed(Hear) lamp.Clicked = lamp.Clicked - Hear end");
        state.Function("With")!.CallAll(lamp);
        // A collection between adding and removing must neither break the callbacks nor prevent
        // them from being matched later.
        GC.Collect();
        lamp.Rename("a");
        lamp.Clicked!();
        state.Function("Without")!.CallAll(lamp);
        lamp.Rename("b");
        lamp.Clicked!();
        // Before the removal there is one "a" and two clicks. After it, Renamed is empty and
        // Clicked has one Hear left, which adds the third click.
        Assert.Equal(["a,click,click,click"], state.Run("return table.concat(heard, ',')"));
    }

    /// <summary>Game and scripts call each other several levels deep, and the innermost call fails.</summary>
    [Fact]
    public void Thousands_of_nested_errors_leak_no_memory()
    {
        // With depth 3 the calls alternate three times between script and Dim before Fail throws,
        // so the error has to unwind through both kinds of frames. The pcall in Try catches it at
        // the outside.
        state.Run("""
            function Nest(lamp, depth)
              if depth == 0 then lamp:Fail() end
              return lamp:Dim(function() return Nest(lamp, depth - 1) end)
            end
            function Try(lamp, count)
              local failed = 0
              for _ = 1, count do if not pcall(Nest, lamp, 3) then failed = failed + 1 end end
              return failed
            end
            """);
        var lamp = new Lamp();
        var attempt = state.Function("Try")!;
        (var memory, var held) = Round();
        for (var round = 1; round < 5; round++)
            Assert.Equal((true, held), (Round() is var (now, objects) && now < memory * 1.1, objects));
        Assert.Equal([2.0], state.Run("return 1 + 1"));

        (long memory, int objects) Round()
        {
            Assert.Equal([5000.0], attempt.CallAll(lamp, 5000));
            // The order matters: .NET finalizers run first, so that what they let go of can be
            // freed by the script collection that follows.
            GC.Collect();
            GC.WaitForPendingFinalizers();
            state.CollectAll();
            return (state.MemoryUsed, state.ObjectCount);
        }
    }

    [Fact]
    public void Endless_recursion_between_game_and_scripts_is_an_error()
    {
        // Each level also uses native stack. A real stack overflow would end the whole .NET
        // process, so the depth must be limited early enough to raise a script error.
        state.Run("function Deep(lamp) return lamp:Dim(function() return Deep(lamp) end) end");
        Assert.Contains("too many nested calls", Assert.Throws<ScriptException>(() => state.Function("Deep")!.CallAll(new Lamp())).Text);
    }

    /// <summary>
    /// A callback cannot yield, because the C# frame of Dim lies between it and its coroutine. In
    /// the __gc case, getmetatable returns nothing that can be indexed, so scripts cannot call the
    /// finalizer of an object themselves.
    /// </summary>
    [Theory]
    [InlineData("coroutine.wrap(function() lamp:Dim(function() coroutine.yield(1) return 1 end) end)()", "attempt to yield across C-call boundary")]
    [InlineData("local function deep() return deep() + 1 end lamp:Dim(deep)", "stack overflow")]
    [InlineData("lamp:Dim(function() error({}) end)", "(error object is a table value)")]
    [InlineData("setmetatable(_G, { __index = function() error('odd') end }) return lamp:Dim(function() return nowhere end)", "odd")]
    [InlineData("getmetatable(lamp).__gc(lamp)", "attempt to index")]
    [InlineData("debug.sethook(function() error('hook') end, '', 1000) while true do lamp:Describe() end", "hook")]
    public void Invalid_scripts_raise_errors(string script, string error)
    {
        state.Run("lamp = Lamp.New(1)");
        Assert.Contains(error, Assert.Throws<ScriptException>(() => state.Run(script)).Text);
        // Some cases leave a hook or a metatable on _G behind. Both are cleared so that the next
        // line tests the state itself.
        state.Run("debug.sethook() setmetatable(_G, nil)");
        Assert.Equal(["lamp 1"], state.Run("return lamp:Describe()"));
    }

    [Fact]
    public void Calls_from_a_coroutine_run_on_that_coroutine()
    {
        // Both callbacks finish before the yield, so yielding is allowed here, and Go receives 3 +
        // 4.
        state.Run("""
            function Go(lamp)
              return coroutine.wrap(function()
                local dimmed = lamp:Dim(function() return 3 end)
                coroutine.yield(dimmed + lamp:Dim(function() return 4 end))
              end)()
            end
            """);
        Assert.Equal([7.0], state.Function("Go")!.CallAll(new Lamp()));
    }

    [Fact]
    public void Objects_stay_alive_while_a_script_references_them()
    {
        var lamp = Pass();
        GC.Collect();
        Assert.True(lamp.IsAlive);
        // The reference is dropped in order: the script lets go, the script collection releases
        // the object, and only then can the .NET collection free it.
        state.Run("kept = nil");
        state.CollectAll();
        GC.Collect();
        Assert.False(lamp.IsAlive);

        // Without this the JIT could inline Pass and keep the lamp alive in the frame of the test,
        // and the last assertion would fail.
        [MethodImpl(MethodImplOptions.NoInlining)]
        WeakReference Pass()
        {
            var passed = new Lamp();
            state.Run("function Keep(x) kept = x end");
            state.Function("Keep")!.CallAll(passed);
            return new WeakReference(passed);
        }
    }

    [Fact]
    public void Objects_that_scripts_no_longer_use_are_released_soon()
    {
        // The 50,000 kept tables make the script heap large, so a normal collection cycle takes
        // long and released lamps could pile up.
        state.Run("kept = {} for i = 1, 50000 do kept[i] = { i } end function Look(lamp) return lamp.Level end");
        var look = state.Function("Look")!;
        var max = 0;
        for (var frame = 0; frame < 300; frame++)
        {
            for (var i = 0; i < 100; i++) look.CallAll(new Lamp());
            state.Drain();
            max = Math.Max(max, state.ObjectCount);
        }
        // 300 frames of 100 lamps create 30,000 objects. Staying at or below 15,000 shows that
        // they are released along the way, without a call to CollectAll.
        Assert.InRange(max, 1, 15000);
    }
}
