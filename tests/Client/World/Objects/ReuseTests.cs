using System.Linq.Expressions;
using System.Reflection;
using Engine;

/// <summary>
/// Characters are pooled and reused. If this test fails after you have added a field, reset the field in <see cref="ClientCha.ClearDataForReuse"/>.
/// </summary>
public sealed class ReuseTests : IDisposable
{
    const int Id = 11;
    const BindingFlags Own = BindingFlags.Public | BindingFlags.NonPublic | BindingFlags.Instance | BindingFlags.DeclaredOnly;

    /// <summary>Fields that never change, and fields that determine whether a character is pooled.</summary>
    static readonly string[] unchanged = ["objID", "objAttrID", "chaProfession", "bPlayer", "bMainPlayer", "clientChaType", "bIsInUse", "bHasCallAwake"];

    /// <summary>Fields that may have a different value in a reused character, with the reason.</summary>
    static readonly Dictionary<string, string> exceptions = new()
    {
        ["m_Name"] = "set when the character is created",
        ["curLine_mainPlayer"] = "only the main player has a line",
        ["lineMax_mainPlayer"] = "only the main player has a line",
        ["ofChase.stopTime"] = "the time when it was created",
        ["ofStates.LastStopRunTime"] = "the time when it was created",
        ["ofSteering.lastUseSkillTime"] = "the time when it was created",
        ["ofChase.lastCheckPos"] = "the position before it was created",
        ["monsterUID"] = "-1 means none, like 0",
    };

    readonly VillageWorld world = new VillageWorld().Open();

    public void Dispose() => world.Dispose();

    [Fact]
    public void A_character_from_the_pool_is_like_a_new_one()
    {
        var cha = Create();
        var talker = cha.Get<ClientCha_NPC>()!;
        var (fresh, freshTalker) = (StateSnapshot.Of(cha), StateSnapshot.Of(talker));
        var stranger = VillageWorld.Create(Id + 1, Id + 1, role: 1);
        Assert.NotEqual(-1, cha.ChangeModel(stranger.objModelID));
        world.Game.Step(30);
        cha.changeModelList = []; // Scripts can replace this list.
        ChangeAll(cha, typeof(ClientCha), stranger);
        ChangeAll(talker, typeof(ClientCha_NPC), stranger);
        ObjManager.Instance.RemoveObj(Id, 0f);
        Assert.Same(cha, Create());
        string[] found = [.. StateSnapshot.Of(cha).DiffersFrom(fresh).Concat(StateSnapshot.Of(talker).DiffersFrom(freshTalker))
            .Where(static line => !exceptions.Keys.Any(name => line.StartsWith("ClientCha." + name)))];
        Assert.True(found.Length == 0, "These fields keep the values of the previous character:\n" + string.Join("\n", found));
    }

    ClientCha Create()
    {
        var cha = VillageWorld.Create(Id);
        world.Game.Step(30);
        return cha;
    }

    /// <summary>Changes the value of every field, as might happen while a character is in use.</summary>
    static void ChangeAll(object owner, Type type, ClientCha stranger)
    {
        for (; type != typeof(Component) && type != typeof(object) && type != typeof(ValueType); type = type.BaseType!)
        {
            foreach (var field in type.GetFields(Own).Where(static field => !unchanged.Contains(field.Name)))
            {
                var value = field.GetValue(owner);
                if (value is int[] numbers) Array.Fill(numbers, 77);
                else if (value is not null && IsOwn(value)) ChangeAll(value, field.FieldType, stranger);
                else if (OtherValue(field.FieldType, value, stranger) is { } other) field.SetValue(owner, other);
            }
        }
    }

    /// <summary>Whether the object is part of a single character, such as one of its managers or a private type that groups its fields.</summary>
    static bool IsOwn(object value) => value is CastManager or BuffManager or StateManager or SpeechBubbleManager or ChaShadow or Enemy_Filter || value.GetType().IsNestedPrivate;

    static object? OtherValue(Type type, object? value, ClientCha stranger)
    {
        type = Nullable.GetUnderlyingType(type) ?? type;
        if (type == typeof(bool)) return value is not true;
        if (type == typeof(string)) return "somebody";
        if (type == typeof(ClientCha)) return stranger;
        if (type.IsEnum) return Enum.ToObject(type, 3);
        if (type.IsPrimitive) return Convert.ChangeType(77, type);
        if (type.IsSubclassOf(typeof(Delegate)))
        {
            var call = type.GetMethod("Invoke")!;
            return Expression.Lambda(type, Expression.Default(call.ReturnType), call.GetParameters().Select(static p => Expression.Parameter(p.ParameterType))).Compile();
        }
        if (!type.IsValueType) return null;
        var made = Activator.CreateInstance(type)!;
        ChangeAll(made, type, stranger);
        return made;
    }
}
