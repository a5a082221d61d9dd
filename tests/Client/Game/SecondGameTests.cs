using System.Reflection;

/// <summary>
/// Checks that a game leaves no static state behind. If this test fails after you have added a static field, see <see cref="GameStatics"/> for how to
/// reset it.
/// </summary>
public class SecondGameTests
{
    /// <summary>Static fields that may change during a game, with the reason.</summary>
    static readonly Dictionary<string, string> exceptions = new()
    {
        ["AIToolkit.AIEntityBehaviorTreeFactory"] = "the trees are the same for every game",
        ["ClientNetMng.m_buf"] = "each packet is written over the last one",
        ["Connection.ConnectionLibrary.Current"] = "set at the start of a run",
        ["Engine.Dice.State"] = "seeded at the start of a run",
        ["GCGame.Utils+Assembly.s_CachedTypes"] = "the same for every game",
        ["GCGame.Utils+Assembly.s_LoadedAssemblyNames"] = "the same for every game",
        ["GCGame.Utils+Text.chineseTxt"] = "the same for every game",
        ["GCGame.Utils.skillMoveKeyList"] = "filled again for each call",
        ["GameStatics.ofGames"] = "grows with the classes that were used",
        ["GameStatics.ofLogins"] = "grows with the classes that were used",
        ["ParticleSystemProerptyHolder.free"] = "holds only unused objects without references",
        ["Quorvel.TBTAction.sUNIQUEKEY"] = "counts the trees' nodes",
        ["RideAndWeaponEffectHandler.backLayer"] = "the same for every game",
        ["RideAndWeaponEffectHandler.cityChaLayer"] = "the same for every game",
        ["Scripting.ScriptState.Alive"] = "the same for every game",
        ["SkillTrigger.circleScaner"] = "set before each use",
        ["SkillTrigger.rectScaner"] = "set before each use",
        ["SkillTrigger.sectorScaner"] = "set before each use",
        ["TargetScan.circleScaner"] = "set before each use",
        ["TargetScan.rectScaner"] = "set before each use",
        ["TrvnDecrypt.Keys"] = "the same for every game",
        ["WLPNetwork.Packet.LegacyLayout.fieldsByType"] = "the same for every game",
    };

    [Fact]
    public void A_second_game_starts_like_the_first()
    {
        using (var world = new VillageWorld())
        {
            world.Enter();
            world.Game.Step(60);
        }
        AssertNothingIsLeft();
    }

    /// <summary>Checks that the previous game left nothing behind. Any test can call this method. It is most useful after a long game.</summary>
    internal static void AssertNothingIsLeft()
    {
        var fresh = new FreshGame();
        var before = StateSnapshot.OfStatics(fresh.Fresh, Counts);
        fresh.Unload();
        string[] left = [.. StateSnapshot.OfStatics(FreshGame.Played, Counts).DiffersFrom(before).Where(static found => !exceptions.Keys.Any(name => IsIn(found, name)))];
        Assert.True(left.Length == 0, "These static fields keep values of the last game:\n" + string.Join("\n", left));
    }

    static bool IsIn(string found, string name) => found.StartsWith(name) && found[name.Length] is ':' or '.' or '[';

    /// <summary>
    /// Whether a field is checked. Pools are not, because they only hold unused objects that were reset. In the layers below the game, only fields
    /// that the game can set or subscribe to are checked, because the others are internal caches.
    /// </summary>
    static bool Counts(FieldInfo field)
    {
        if (field.FieldType.Name is "ObjectPoolWithReset`1" or "BareObjectPool`1" || field.IsInitOnly && (field.FieldType.IsPrimitive || field.FieldType == typeof(string)))
            return false;
        return field.DeclaringType!.Assembly.GetName().Name == typeof(GameManager).Assembly.GetName().Name || field.IsPublic || field.FieldType.IsSubclassOf(typeof(Delegate))
            || field.DeclaringType.GetProperty(StateSnapshot.Name(field), BindingFlags.Static | BindingFlags.Public) is { SetMethod.IsPublic: true };
    }
}
