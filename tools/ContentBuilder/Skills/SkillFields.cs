namespace ContentBuilder.Skills;

/// <summary>
/// The fields of skills, with the table columns that contain them. Times are in frames of 1/25 second unless stated otherwise, distances in metres
/// and angles in degrees.
/// </summary>
static class SkillFields
{
    static readonly string[] ends = ["self", "target"], ways = ["self", "target", "toTarget"];

    /// <summary>The fields of a skill that players can learn.</summary>
    public static readonly Field[] Book =
    [
        new("name", "SkillName"), new("icon", "SkillIcon"), new("icon", "SkillLearnIcon"),
        new("kind", "SkillType") { Words = ["", "attack", "skill", "treasure", "special", "sidestep", "guard"] },
        // The character level required for the first level of the skill, and the increase for each further level.
        new("level", "SkillLevelReq") { Default = 1 }, new("levelStep", "SkillLevelReqStep") { Default = 2 }, new("levels", "SkillLevelNum") { Default = 1 },
        new("known", "IsAutoLearn"),
        // The increases per skill level.
        new("moreDamage", "HitDamageStep"), new("moreShare", "HitDamageCentStep"), new("moreMagicDamage", "HitDamageAPStep"),
        new("moreMagicShare", "HitDamageCentAPStep"), new("moreMana", "ManaCostIncrease"), new("moreCooldown", "CoolDownIncrease"),
    ];

    /// <summary>How a skill is used. The cooldown is in seconds. Skills with the same timer (0 to 15) share a cooldown.</summary>
    public static readonly Field[] Use =
    [
        new("name", "GroupName"), new("timer", "CoolDownIdx"), new("cooldown", "CoolDown"), new("mana", "ManaPointCost"), new("rage", "RagePointCost"),
        new("runsOn", "AutoPlaySkill"), new("forces", "ForceUseSkill"), new("interrupts", "BreakOtherSkill"), new("isSafe", "CanNotBreakByOtherSkill"),
        new("walks", "CanMove"),
        // For monsters and auto-combat: how likely the skill is to be chosen, at what distance, and when.
        new("weight", "AIUseSkillProbability"), new("distance", "AIUseSkillDistance"),
        new("usedAt", "AIUseSkillType") { Words = ["fight", "birth", "death", "flight", "auto"] },
    ];

    /// <summary>What a step or a unit does to the characters it hits.</summary>
    public static readonly Field[] Hit =
    [
        new("damage", "HitPhysicDamage"), new("share", "HitPhysicDamageCent"), new("magicDamage", "HitMagicDamage"), new("magicShare", "HitMagicDamageCent"),
        new("counts", "DamageCalcCent") { Default = 1 }, new("maxHits", "HitNumLimit") { Default = 5 }, new("once", "HitOnce") { Default = 1 },
        new("combo", "HitComboNum") { Default = 1 }, new("poise", "HitPZ"), new("breaksGuard", "BreakDef"), new("hate", "HitHateRate") { Default = 1 },
        new("reaction", "HitType") { Words = ["flinch", "launchWeak", "knockDown", "knockDownWeak", "launch"] },
        new("flinch", "HitFrame") { Default = 10 }, new("settles", "RealHitFrame"), new("breaksBody", "HitDeadType"),
        // A negative "push" pulls the target closer.
        new("pushAside", "HitMoveSpeedX"), new("push", "HitMoveSpeedZ"), new("pushFrames", "HitMoveFrame"), new("pushesBusy", "HitAffectPlayer"),
        new("pushWay", "HitMoveDirection") { Words = ["striker", "victim", "apart", "sides", "near"] },
        new("throw", "HitForceZ") { Default = 120 }, new("throwUp", "HitForceY") { Default = 90 }, new("tumble", "HitForceTorqueX") { Default = 120 },
        new("hitEffect", "HitEffectId", Means: Means.Effect), new("hitPlace", "HitEffectPosName"),
        new("hitSound", "HitAudioId", Means: Means.Sound), new("guardSound", "DefHitAudio", Means: Means.Sound),
    ];

    /// <summary>The fields of "buffs". A hit can apply up to three.</summary>
    public static readonly Field[] HitBuff =
        [new("buff", "HitBuffID", 0, Means.Buff), new("frames", "HitBuffFrame", 0), new("percent", "HitBuffOdds", 0) { Default = 100 }];

    public static readonly Field[] Step = [new("name", "MethodName"), new("frames", "MethodFrame"), new("rest", "MethodEndFrame")];

    public static readonly Field[] Clip =
    [
        new("clip", "AnimationName"), new("speed", "PlayerSpeed") { Default = 1 }, new("fade", "CrossFadeTime") { Default = 0.05 },
        new("again", "ReplayAnimation") { Default = 1 },
        new("wrap", "WrapMode") { Words = ["default", "once", "loop", "", "pingPong", "", "", "", "hold"], Default = 8 },
    ];

    /// <summary>The fields of units, the objects that a skill creates, such as an arrow, an explosion or a burning area on the ground.</summary>
    public static readonly Field[] Unit =
    [
        new("effect", "EffectID", Means: Means.Effect), new("scale", "Scale") { Default = 1 }, new("turns", "ShortData", 0),
        new("flies", "MethodUnitType") { Words = ["straight", "homing", "back", "toPlace", "round", "home"] },
    ];

    /// <summary>Additional fields of a unit, keyed by the value of "flies".</summary>
    public static readonly Dictionary<string, Field[]> Flights = new()
    {
        ["straight"] = [],
        ["homing"] = [new("aims", "StringData", 0)],
        ["back"] = [new("aims", "StringData", 0), new("way", "FloatData", 0), new("waits", "FloatData", 1)],
        ["toPlace"] = Place(),
        ["round"] = Place(),
        ["home"] = [new("aims", "StringData", 0)],
    };

    static Field[] Place() =>
    [
        new("from", "ShortData", 1) { Words = ends }, new("faces", "ShortData", 2) { Words = ways },
        new("toSide", "FloatData", 0), new("toUp", "FloatData", 1), new("toAhead", "FloatData", 2),
    ];

    /// <summary>
    /// Events that can trigger an act instead of the frames in <see cref="AtFrame"/>. Each has its type in the table, the first value of its
    /// condition, and its fields.
    /// </summary>
    public static readonly Dictionary<string, (int Type, int First, Field[] Fields)> Moments = new()
    {
        ["touched"] = (0, 0, []),     // The attack reached a target, even if it caused no damage.
        ["hit"] = (0, 1, []),
        ["finished"] = (2, 0, []),
        ["ended"] = (3, 0, []),       // Also fires if the step or unit was interrupted.
        ["hurt"] = (4, 0, [new("damage", "TriggerCondition", 0), new("takesBlow", "TriggerCondition", 1), new("aimsBack", "TriggerCondition", 2)]),
    };

    public static readonly Field[] AtFrame = [new("at", "TriggerCondition", 0), new("until", "TriggerCondition", 1), new("every", "TriggerCondition", 2) { Default = 1 }];

    /// <summary>
    /// The shapes of the area that an attack hits. A box is positioned by its centre, so to start at the attacker it needs an "ahead" of half its
    /// length.
    /// </summary>
    public static readonly Dictionary<string, (int Number, Field[] Fields)> Shapes = new()
    {
        ["box"] = (0, [new("width", "FloatData", 3), new("length", "FloatData", 4)]),
        ["ring"] = (1, [new("reach", "FloatData", 3), new("hole", "FloatData", 4)]),
        ["slice"] = (2, [new("reach", "FloatData", 3), new("opening", "FloatData", 4), new("turn", "FloatData", 5)]),
    };

    static readonly Field[] area =
        [new("targetOnly", "ByteData", 0), new("aside", "FloatData", 0), new("up", "FloatData", 1), new("ahead", "FloatData", 2)];

    /// <summary>What steps and units can do, keyed by the value of "do".</summary>
    public static readonly Dictionary<string, (int Method, Field[] Fields)> Acts = new()
    {
        ["strike"] = (0, [.. area, new("holds", "ShortData", 1), new("stops", "ShortData", 2), new("shakeAside", "FloatData", 7), new("shakeUp", "FloatData", 8),
            new("shakeAhead", "FloatData", 9), new("shakeMilliseconds", "FloatData", 10)]),
        ["sound"] = (1, [new("sound", "ShortData", 0, Means.Sound), new("volume", "FloatData", 0) { Default = 1 }]),
        ["effect"] = (2, [new("effect", "FloatData", 0, Means.Effect), new("frames", "FloatData", 1) { Default = 50 }, new("scale", "FloatData", 2) { Default = 1 },
            new("place", "StringData", 0), new("stays", "ByteData", 0), new("endsWithBreak", "ByteData", 1)]),
        ["move"] = (3, [new("aside", "FloatData", 0), new("speed", "FloatData", 1), new("frames", "FloatData", 2), new("gains", "FloatData", 3),
            new("through", "ByteData", 0), new("goes", "ByteData", 1) { Words = ["ahead", "pastTarget", "toTarget", "back"] }, new("faces", "ByteData", 2),
            new("gap", "ShortData", 0), new("always", "ShortData", 2) { Default = 1 }]),
        ["allowNext"] = (4, [new("may", "ByteData", 0) { Default = 1 }]),
        ["shake"] = (5, [new("radius", "FloatData", 0), new("aside", "FloatData", 1), new("up", "FloatData", 2), new("ahead", "FloatData", 3), new("frames", "FloatData", 4)]),
        ["buff"] = (7, [new("buff", "ShortData", 0, Means.Buff), new("frames", "FloatData", 0), new("radius", "FloatData", 1), new("enemies", "ByteData", 0)]),
        ["endBuff"] = (8, [new("buff", "ShortData", 0, Means.Buff), new("may", "ByteData", 0) { Default = 1 }]),
        ["ghost"] = (9, [new("frames", "FloatData", 0)]),
        ["darken"] = (10, [new("alpha", "FloatData", 0), new("frames", "FloatData", 1)]),
        ["banner"] = (11, []),
        ["send"] = (12, [new("unit", "ShortData", 0, Means.Unit), new("from", "ShortData", 1) { Words = ends }, new("faces", "ShortData", 2) { Words = ways },
            new("shares", "ByteData", 0), new("aside", "FloatData", 0), new("up", "FloatData", 1), new("ahead", "FloatData", 2), new("turn", "FloatData", 3),
            new("speed", "FloatData", 4), new("frames", "FloatData", 5), new("rises", "FloatData", 6), new("bends", "FloatData", 7)]),
        ["stop"] = (13, []),
        ["camera"] = (14, [new("frames", "ShortData", 0), new("allFrames", "ShortData", 1), new("aside", "FloatData", 0), new("up", "FloatData", 1),
            new("ahead", "FloatData", 2), new("pitch", "FloatData", 3), new("yaw", "FloatData", 4), new("roll", "FloatData", 5), new("toAside", "FloatData", 6),
            new("toUp", "FloatData", 7), new("toAhead", "FloatData", 8), new("toPitch", "FloatData", 9), new("toYaw", "FloatData", 10), new("toRoll", "FloatData", 11)]),
        ["pace"] = (15, [new("speed", "FloatData", 0)]),
        ["fade"] = (16, [new("alpha", "FloatData", 0), new("frames", "FloatData", 1)]),
        ["scatter"] = (17, [new("unit", "ShortData", 0, Means.Unit), new("count", "ShortData", 1), new("seed", "ShortData", 2) { Default = 1 },
            new("from", "ShortData", 3) { Words = ends }, new("faces", "ShortData", 4) { Words = ways }, new("shares", "ByteData", 0), new("varies", "ByteData", 1),
            new("aside", "FloatData", 0), new("up", "FloatData", 1), new("ahead", "FloatData", 2), new("turn", "FloatData", 3), new("speed", "FloatData", 4),
            new("frames", "FloatData", 5), new("radius", "FloatData", 6), new("rises", "FloatData", 7), new("bends", "FloatData", 8), new("height", "FloatData", 9)]),
        ["fan"] = (18, [new("unit", "ShortData", 0, Means.Unit), new("count", "ShortData", 1), new("from", "ShortData", 2) { Words = ends },
            new("faces", "ShortData", 3) { Words = ways }, new("shares", "ByteData", 0), new("goesOn", "ByteData", 1), new("sameWay", "ByteData", 2),
            new("aside", "FloatData", 0), new("up", "FloatData", 1), new("ahead", "FloatData", 2), new("turn", "FloatData", 3), new("speed", "FloatData", 4),
            new("frames", "FloatData", 5), new("radius", "FloatData", 6), new("first", "FloatData", 7), new("last", "FloatData", 8), new("rises", "FloatData", 9),
            new("bends", "FloatData", 10)]),
        ["face"] = (19, [new("atOnce", "ByteData", 0)]),
        ["jump"] = (20, [new("step", "ByteData", 0), new("buff", "ShortData", 0, Means.Buff), new("percent", "ShortData", 1) { Default = 100 },
            new("hits", "ShortData", 2), new("hitsOfTarget", "ShortData", 3), new("within", "FloatData", 0), new("beyond", "FloatData", 1)]),
        ["die"] = (21, [new("vanishes", "ByteData", 0)]),
        ["summon"] = (22, [new("role", "ShortData", 0, Means.Role), new("count", "ShortData", 1) { Default = 1 }, new("aside", "FloatData", 0),
            new("ahead", "FloatData", 1), new("radius", "FloatData", 2)]),
        ["unitPace"] = (23, [new("speed", "FloatData", 0)]),
        ["wear"] = (24, [new("slot", "ByteData", 0), new("shown", "ByteData", 1)]),
        ["touch"] = (26, area),
    };
}
