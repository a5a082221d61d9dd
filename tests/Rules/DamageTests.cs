/*
 * Pins down the damage formula with small numbers that can be checked by hand. Fighter builds the
 * attribute arrays, and Strike passes them to Damage.Of with defaults for whatever a test does not
 * vary. Shares and rates are in thousandths, while the share of attack in a Power is in percent.
 */
using Rules;

public class DamageTests
{
    static int[] Fighter(params (int Attribute, int Value)[] values)
    {
        // Attributes that are not listed stay 0, so each test names just those that matter to it.
        var all = new int[Atb.Count];
        foreach (var (attribute, value) in values) all[attribute] = value;
        return all;
    }

    /// <summary>
    /// Low rolls are the critical ones, so the default, the highest roll, keeps hits normal unless
    /// the critical rate covers the whole range.
    /// </summary>
    static Blow Strike(int[] striker, int[] victim, Power power, float combo = 0f, Bonus bonus = default, int dice = Damage.Dice - 1) =>
        Damage.Of(striker, victim, power, combo, bonus, dice);

    [Theory]
    [InlineData(0, 0)]
    [InlineData(-50, 0)]
    [InlineData(100, 100)]
    [InlineData(150, 140)]
    [InlineData(1000, 600)]
    [InlineData(5000, 600)]
    public void Damage_reduction_has_diminishing_returns(int ward, int real) => Assert.Equal(real, Damage.EffectiveReduction(ward));

    [Fact]
    public void Defence_reduces_damage_and_can_be_ignored()
    {
        var striker = Fighter((Atb.Attack, 100));
        Power power = new(10, 100, 0, 0);
        // 10 fixed damage plus 100% of 100 attack.
        Assert.Equal(110, Strike(striker, Fighter(), power).Damage);
        Assert.Equal(60, Strike(striker, Fighter((Atb.Defence, 50)), power).Damage);
        Assert.Equal(110, Strike(Fighter((Atb.Attack, 100), (Atb.IgnoredDefence, 50)), Fighter((Atb.Defence, 50)), power).Damage);
        Assert.Equal(55, Strike(striker, Fighter((Atb.LessDamageShare, 750)), power).Damage);
    }

    [Fact]
    public void Magic_damage_is_added_to_physical_damage()
    {
        var striker = Fighter((Atb.Attack, 100), (Atb.Magic, 40), (Atb.TrueDamage, 7));
        Assert.Equal(100 + 5 + 20 + 7, Strike(striker, Fighter(), new Power(0, 100, 5, 50)).Damage);
    }

    [Theory]
    [InlineData(500, 0, 1)] // Never less than a normal hit.
    [InlineData(2500, 500, 2)]
    [InlineData(6000, 0, 4)]
    public void Critical_hits_multiply_the_damage(int damage, int less, int times)
    {
        // A rate of 2000 makes even the highest roll critical. The multiplier is the difference in
        // thousandths, held between 1 and 4: 2500 - 500 gives 2, and 6000 gives 4.
        var striker = Fighter((Atb.Attack, 100), (Atb.CriticalRate, 2000), (Atb.CriticalDamage, damage));
        var blow = Strike(striker, Fighter((Atb.LessCriticalDamage, less)), new Power(0, 100, 0, 0));
        Assert.Equal((100 * times, true), (blow.Damage, blow.IsCritical));
    }

    [Fact]
    public void The_random_number_decides_whether_a_hit_is_critical()
    {
        // Critical and toughness are equal, so only the base rate of 25% remains.
        int[] striker = Fighter((Atb.Critical, 80), (Atb.CriticalRate, 250)), victim = Fighter((Atb.Toughness, 80));
        // 250 thousandths correspond to a threshold of 250,000, which itself no longer counts as
        // critical.
        Assert.True(Strike(striker, victim, default, dice: 249_999).IsCritical);
        Assert.False(Strike(striker, victim, default, dice: 250_000).IsCritical);
    }

    [Fact]
    public void Combos_and_buffs_increase_the_damage()
    {
        var striker = Fighter((Atb.Attack, 100));
        Power power = new(0, 100, 0, 0);
        Assert.Equal(new Blow(150, false, true), Strike(striker, Fighter(), power, combo: 0.5f));
        Assert.Equal(170, Strike(striker, Fighter(), power, bonus: new Bonus(20, 50)).Damage);
    }

    /// <summary>
    /// The huge reduction also guards against overflow: 0 - 500 - int.MaxValue would wrap to a
    /// large positive int.
    /// </summary>
    [Fact]
    public void Every_hit_deals_at_least_one_point_of_damage() =>
        Assert.Equal(1, Strike(Fighter(), Fighter((Atb.LessDamage, 500), (Atb.LessMagicDamage, int.MaxValue)), default).Damage);

    /// <summary>
    /// From the second level on, the results follow 1 + 5 * (level - 1). The 20 applies to the
    /// first level alone.
    /// </summary>
    [Theory]
    [InlineData(1, 20)] // The first level can require more than the second.
    [InlineData(2, 6)]
    [InlineData(3, 11)]
    public void Skill_levels_require_character_levels(int level, int needed) => Assert.Equal(needed, Growth.NeededLevel(20, 5, level));
}
