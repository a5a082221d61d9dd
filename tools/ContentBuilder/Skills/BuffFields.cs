namespace ContentBuilder.Skills;

/// <summary>
/// The fields of buffs, with the table columns that contain them. Times are in seconds. A visual effect without a time lasts as long as the buff.
/// </summary>
static class BuffFields
{
    public static readonly Field[] Buff =
    [
        new("kind", "BuffType") { Words = ["", "help", "harm"], Default = 1 },
        // What happens to an existing buff of the same kind: both stay, the longer one stays, or the new one replaces its whole group.
        new("joins", "AddType") { Words = ["", "beside", "longer", "group"], Default = 2 },
        new("group", "GroupTag"),
        new("seconds", "Time") { Default = -1 },
        new("endsWithDeath", "DeadOff"), new("endsWithScene", "ChangeSceneOff"), new("endsOffline", "LineOff"),
        new("endsByStriking", "RemoveByAttack"), new("endsWhenStruck", "RemoveByBeAttack"),
        new("allowsTreasure", "ShowQiBao"),
    ];

    /// <summary>The fields of "looks".</summary>
    public static readonly Field[] Looks =
    [
        new("stopsClip", "AnimStop"), new("ice", "FrozenTime"), new("gold", "GoldEffect"), new("body", "ChangeModelRoleID", Means: Means.Body),
        new("feet", "FootEffect", Means: Means.Effect), new("feetSeconds", "FootEffectTime"),
        new("act", "StateToChange") { Words = ["", "dizzy", "greets", "cheers"] }, new("actSeconds", "StateTime"),
        // The length of a cycle, if the rim light pulses between two colours.
        new("pulse", "DiscolorTime"), new("lightEffect", "HighLightEffectID", Means: Means.Effect),
    ];

    /// <summary>The colours of the rim light, written as "RRGGBB" or "RRGGBBAA".</summary>
    public static readonly (string Name, string Column)[] Rims = [("rim", "Discolor1"), ("secondRim", "Discolor2")];

    /// <summary>The fields of "effects". A buff can have two effects, in addition to the one at the feet.</summary>
    public static readonly Field[] Effect =
        [new("place", "AttachPointName", 0), new("effect", "EffectID", 0, Means.Effect), new("seconds", "EffectTime", 0)];

    /// <summary>
    /// The fields of "changes". "by" is an amount that is added to the value, in thousandths of the current value if "thousandths" is set. A change
    /// is applied when the buff starts. If "every" is set, it is repeated at this interval in seconds.
    /// </summary>
    public static readonly Field[] Change =
        [new("by", "Value"), new("to", "Value"), new("thousandths", "IsCent"), new("every", "Time"), new("against", "AppendValue", Means: Means.Role)];

    /// <summary>The possible values of "of", which say what a buff changes: attributes, what the character can do, and combat rules.</summary>
    public static readonly Dictionary<string, int> Changeable = new()
    {
        ["health"] = 16, ["mana"] = 17, ["rage"] = 18, ["attack"] = 24, ["magic"] = 25, ["defence"] = 26, ["magicDefence"] = 27, ["speed"] = 28,
        ["mayFall"] = 1001, ["mayFloat"] = 1002, ["mayTurn"] = 1003, ["mayMove"] = 1004, ["isSafe"] = 1007, ["mayBePushed"] = 1012,
        ["mayUseSkills"] = 1016, ["mayRide"] = 1017, ["guardsAll"] = 1024, ["mayCast"] = 1025,
        ["damage"] = 4001, ["farGuard"] = 4002, ["shield"] = 4101,
    };
}
