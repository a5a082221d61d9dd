/*
 * Attaches effects to a plain scene object and checks which of them survive the limit set in the
 * effects table. Hang creates and plays an effect, and Left runs a frame before it filters out the
 * destroyed ones, which compare equal to null.
 */
using Engine;
using GCGame.Table;

/// <summary>Tests for effects attached to models.</summary>
public sealed class HangingPointTests : IDisposable
{
    readonly GameFixture game = new(new() { ["Effects"] = """[{ "EffectID": 1, "MaxNumInHangingPoint": 2 }, { "EffectID": 2 }]""" });
    readonly SceneObject hand = new("hand");

    public void Dispose() => game.Dispose();

    internal static EffectControl Hang(SceneObject on, int id = 1, bool low = false, bool world = false)
    {
        var effect = new SceneObject("effect").Add<EffectControl>();
        effect.effectsTab = TableManager.GetEffectsByID(id, 0);
        effect.onwerHangingPoint = HangingPoint.AddEffect(on, effect, Vector3.Up, Quaternion.Identity, low, world);
        effect.totalTime = -1f;
        effect.Play();
        return effect;
    }

    EffectControl[] Left(EffectControl[] effects)
    {
        game.Step();
        return [.. effects.Where(static effect => effect != null)];
    }

    [Fact]
    public void The_oldest_effects_are_removed_to_make_room()
    {
        // The limit is 2, yet three effects survive: the low one does not count towards it, so
        // only the first of the three normal ones has to go.
        EffectControl[] effects = [Hang(hand), Hang(hand), Hang(hand, low: true), Hang(hand)];
        Assert.Equal(effects[1..], Left(effects));
        Assert.Equal((hand.Transform, Vector3.Up), (effects[3].Transform.Parent, effects[3].Transform.LocalPosition));
        // If the table sets no maximum, only the newest effect is kept.
        EffectControl[] single = [Hang(hand, 2), Hang(hand, 2)];
        Assert.Equal(single[1..], Left(single));
        EffectControl[] free = [Hang(hand, world: true), Hang(hand, world: true)];
        // Effects placed in the world displace nothing: the three survivors and the two new ones
        // make 5.
        Assert.Equal(4, Left([.. effects, .. free]).Length - 1);
    }

    [Fact]
    public void Nothing_is_attached_without_a_table_row_or_a_parent()
    {
        Assert.Null(Hang(hand, 99).onwerHangingPoint);
        Assert.Null(Hang(null!).onwerHangingPoint);
    }
}
