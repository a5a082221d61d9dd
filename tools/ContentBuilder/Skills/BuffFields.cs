namespace ContentBuilder.Skills;

/// <summary>All fields of buffs, and where the tables keep them. Times are in seconds; 0 means as long as the buff itself.</summary>
static class BuffFields
{
    public static readonly Field[] Buff =
    [
        new("kind", "BuffType") { Words = ["", "help", "harm"], Default = 1 },
        // Beside its like; instead of it if it lasts longer; instead of all of its group.
        new("joins", "AddType") { Words = ["", "beside", "longer", "group"], Default = 2 },
        new("group", "GroupTag"),
        new("seconds", "Time") { Default = -1 },
        new("endsWithDeath", "DeadOff"), new("endsWithScene", "ChangeSceneOff"), new("endsOffline", "LineOff"),
        new("endsByStriking", "RemoveByAttack"), new("endsWhenStruck", "RemoveByBeAttack"),
        new("allowsTreasure", "ShowQiBao"),
    ];

    /// <summary>Of "looks".</summary>
    public static readonly Field[] Looks =
    [
        new("stopsClip", "AnimStop"), new("ice", "FrozenTime"), new("gold", "GoldEffect"), new("body", "ChangeModelRoleID", Means: Means.Body),
        new("feet", "FootEffect", Means: Means.Effect), new("feetSeconds", "FootEffectTime"),
        new("act", "StateToChange") { Words = ["", "dizzy", "greets", "cheers"] }, new("actSeconds", "StateTime"),
        // With a second colour the rim goes to and fro in that time.
        new("pulse", "DiscolorTime"), new("lightEffect", "HighLightEffectID", Means: Means.Effect),
    ];

    /// <summary>Colours of the rim, as "RRGGBB" or "RRGGBBAA".</summary>
    public static readonly (string Name, string Column)[] Rims = [("rim", "Discolor1"), ("secondRim", "Discolor2")];

    /// <summary>Of "effects", up to two beside that at the feet.</summary>
    public static readonly Field[] Effect =
        [new("place", "AttachPointName", 0), new("effect", "EffectID", 0, Means.Effect), new("seconds", "EffectTime", 0)];

    /// <summary>Of "changes". A change "by" so much, or by so many thousandths, comes at the start and then "every" so many seconds.</summary>
    public static readonly Field[] Change =
        [new("by", "Value"), new("to", "Value"), new("thousandths", "IsCent"), new("every", "Time"), new("against", "AppendValue", Means: Means.Role)];

    /// <summary>What can be changed, by the word after "of": attributes, what the bearer may do, and rules for blows.</summary>
    public static readonly Dictionary<string, int> Changeable = new()
    {
        ["health"] = 16, ["mana"] = 17, ["rage"] = 18, ["attack"] = 24, ["magic"] = 25, ["defence"] = 26, ["magicDefence"] = 27, ["speed"] = 28,
        ["mayFall"] = 1001, ["mayFloat"] = 1002, ["mayTurn"] = 1003, ["mayMove"] = 1004, ["isSafe"] = 1007, ["mayBePushed"] = 1012,
        ["mayUseSkills"] = 1016, ["mayRide"] = 1017, ["guardsAll"] = 1024, ["mayCast"] = 1025,
        ["damage"] = 4001, ["farGuard"] = 4002, ["shield"] = 4101,
    };
}
