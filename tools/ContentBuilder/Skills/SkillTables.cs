/*
 * Turns skill files into rows: MethodGroup, MethodMain, MethodUnit, MethodTrigger and
 * MethodAnimation, plus StrDictionary and PlayerSkill for players. Add takes one file and passes
 * each skill to AddSkill, which creates the group row and then the steps, units and triggers. Rows
 * go into Made at once, while the IDs for each class and body are collected in shared
 * dictionaries. Finish must come after the last Add, since only then are these lists complete. A
 * fault can leave a skill half written, but TableSources.ReadEach throws after the last file, so
 * Finish is not reached.
 */
using System.Text.Json.Nodes;

namespace ContentBuilder.Skills;

/// <summary>
/// Converts skills written with named fields into table rows. The skill's group has the same ID as the skill. The IDs of its steps, units and
/// triggers start with the skill's ID.
/// </summary>
sealed class SkillTables(Names names)
{
    /// <summary>
    /// For skill 12, the text is row 40012, steps count from 1201, units from 1250, and the acts of
    /// step 1201 from 120100. UnitsFrom thus leaves 49 IDs for steps and 50 for units.
    /// </summary>
    const int TextsFrom = 40000, UnitsFrom = 50, PerSkill = 100, PerStep = 100;

    /// <summary>The character level that unlocks the second half of the buttons for ordinary skills, and the number of buttons in each half.</summary>
    const int SecondHalf = 30, Half = 4;

    readonly HashSet<int> ids = [];
    /// <summary>
    /// Maps the JSON of a clip's row, taken before its ID is set, to that ID.
    /// </summary>
    readonly Dictionary<string, int> clips = [];
    /// <summary>
    /// The file that claimed each monster body. Files are compared by reference, so one SourceValue
    /// must stand for a file throughout a call to Add.
    /// </summary>
    readonly Dictionary<int, SourceValue> filesOfBodies = [];
    /// <summary>
    /// Sorted, so that rows and lists come out in order of ID, whatever order the files were added
    /// in.
    /// </summary>
    readonly SortedDictionary<int, SortedSet<int>> groupsOfBodies = [], skillsOfCallings = [];
    /// <summary>
    /// Filled by AddToBook with the skills of kind "skill", for the button check in Finish.
    /// </summary>
    readonly Dictionary<int, (SourceValue Skill, double Level)> ordinary = [];

    /// <summary>The rows created so far, keyed by table.</summary>
    public Dictionary<string, JsonArray> Made { get; } = [];

    /// <summary>Adds a file with the skills of some player classes or monsters. Several files can contain skills for the same class.</summary>
    public void Add(SourceValue file)
    {
        file.CheckNames([], "professions", "monsters", "skills");
        var isForPlayers = file.Find("professions") != null;
        var owners = file[isForPlayers ? "professions" : "monsters"].Items;
        // Skills are assigned to body models, so everyone with the same body can use them.
        var bodies = owners.Select(names.BodyOf).Distinct().ToArray();
        if (!isForPlayers) foreach (var monster in owners) TakeBody(monster, file);
        // ToArray makes AddSkill run here, once for each skill. Give reads the result repeatedly,
        // and a lazy sequence would add the skills again and fail because their IDs are taken.
        var skills = file["skills"].Items.Select(skill => AddSkill(skill, isForPlayers, bodies)).ToArray();
        foreach (var body in bodies) Give(groupsOfBodies, body);
        if (!isForPlayers) return;
        foreach (var calling in owners) Give(skillsOfCallings, (int)calling.Number);

        void Give(SortedDictionary<int, SortedSet<int>> lists, int owner)
        {
            if (!lists.TryGetValue(owner, out var list)) lists[owner] = list = [];
            // A union, so a class or body that occurs in several files collects the skills from
            // all of them.
            list.UnionWith(skills);
        }
    }

    /// <summary>
    /// Checks that the skills of a monster's body are all in one file. With two files, every monster with this body would have the skills from both.
    /// </summary>
    void TakeBody(SourceValue monster, SourceValue file)
    {
        var body = names.BodyOf(monster);
        // TryAdd fails if the body is already known. That is fine if the same file claimed it, as
        // with two monsters in one file that share a body.
        if (!filesOfBodies.TryAdd(body, file) && filesOfBodies[body] != file)
            throw monster.Fault($"monster {monster.Number} uses body {body}, whose skills are in {filesOfBodies[body].FileName}. Give this monster its own ModelId");
    }

    /// <summary>Writes the lists of skills. Call this after adding the last file.</summary>
    public void Finish()
    {
        foreach (var (calling, skills) in skillsOfCallings)
        {
            // OrderBy is stable, so skills of the same level stay in order of ID.
            CheckButtons(calling, [.. skills.Where(ordinary.ContainsKey).Select(skill => ordinary[skill]).OrderBy(static skill => skill.Level)]);
            var row = NewRow("PlayerLearnSkill");
            row.Put("SkillId", -1, calling);
            row.Put("LearnSkill", -1, ListOf(skills));
            row.Put("DefaultSkillConfig", -1, ListOf(skills));
        }
        foreach (var (body, groups) in groupsOfBodies)
        {
            var row = NewRow("RoleMethodGroup");
            row.Put("RoleID", -1, body);
            row.Put("MethodGroupIDList", -1, ListOf(groups));
        }
    }

    static void CheckButtons(int calling, (SourceValue Skill, double Level)[] skills)
    {
        // The array is sorted by level, so the fifth skill decides. With levels 1, 5, 10, 20 and
        // 25, it is below 30 and there is no button left in the first half. With 30 instead of 25,
        // it passes.
        if (skills.Length > Half && skills[Half].Level < SecondHalf)
            throw skills[Half].Skill.Fault($"class {calling} already has {Half} skills below level {SecondHalf}, which is the maximum");
        // A ninth skill is one too many at whatever level.
        if (skills.Length > 2 * Half) throw skills[2 * Half].Skill.Fault($"class {calling} already has {2 * Half} skills, which is the maximum");
    }

    int AddSkill(SourceValue skill, bool isForPlayers, int[] bodies)
    {
        skill.CheckNames(isForPlayers ? [.. SkillFields.Use, .. SkillFields.Book] : SkillFields.Use, "id", "text", "steps", "units");
        var id = (int)skill["id"].Number;
        if (!ids.Add(id)) throw skill["id"].Fault($"the id {id} is already taken by another skill");
        var units = skill.Find("units")?.Members ?? new Dictionary<string, SourceValue>();
        // Replaced for each skill before Fill first receives names, so the unit names of one skill
        // do not carry over to the next.
        names.Units = units.Keys.Select((name, i) => (name, Id: id * PerSkill + UnitsFrom + i)).ToDictionary(static u => u.name, static u => u.Id);
        var steps = skill["steps"].Items;

        var group = NewRow("MethodGroup");
        group.Put("GroupId", -1, id);
        group.Fill(skill, SkillFields.Use, names);
        group.Put("Methods", -1, ListOf(steps.Select((_, i) => StepId(i))));
        if (isForPlayers)
        {
            group.Put("SkillId", -1, id);
            AddToBook(skill, id);
        }
        for (var i = 0; i < steps.Count; i++) AddStep(steps[i], StepId(i), id, bodies);
        foreach (var (name, unit) in units) AddUnit(unit, names.Units[name], id);
        // Without "allowNext", the next press of the button is ignored and the combo stops after its first step.
        if (steps.Count > 1 && skill.Find("runsOn") == null)
            foreach (var step in steps)
                if (step.Find("acts")?.Items.Any(static act => act["do"].Text == "allowNext") != true) throw step.Fault("each step of a combo needs the act \"allowNext\"");
        // Serves as both group ID and skill ID, which lets Add put the same numbers into
        // groupsOfBodies and skillsOfCallings.
        return id;

        int StepId(int index) => id * PerSkill + index + 1;
    }

    void AddToBook(SourceValue skill, int id)
    {
        var text = NewRow("StrDictionary");
        text.Put("Id", -1, TextsFrom + id);
        text.Put("StrDictionary", -1, skill["text"].Text);

        var book = NewRow("PlayerSkill");
        book.Put("SkillId", -1, id);
        book.Put("SkillGroupID", -1, id);
        book.Put("SkillDesc", -1, TextsFrom + id);
        book.Put("SkillExplainDesc", -1, TextsFrom + id);
        book.Fill(skill, SkillFields.Book, names);
        // A skill without a level counts as level 1, so it takes up a button in the first half.
        if (skill.Find("kind")?.Text == "skill") ordinary[id] = (skill, skill.Find("level")?.Number ?? 1);
    }

    void AddStep(SourceValue step, int id, int skill, int[] bodies)
    {
        step.CheckNames([.. SkillFields.Step, .. SkillFields.Hit], "clips", "acts", "buffs");
        var row = NewRow("MethodMain");
        row.Fill(step, SkillFields.Step, names);
        if (step.Find("clips") is { } played) row.Put("AnimationParams", -1, ListOf(played.Items.Select(clip => ClipId(clip, bodies))));
        FillHit(row, step, id, skill);
        row.Put("TriggerIDList", -1, AddActs(step, id));
    }

    void AddUnit(SourceValue unit, int id, int skill)
    {
        // The word in "flies" decides which further fields are allowed. Without it, no flight
        // fields are added to the permitted names.
        var flight = unit.Find("flies") is { } flies
            ? SkillFields.Flights.GetValueOrDefault(flies.Text) ?? throw flies.Fault($"flies must be one of {string.Join(", ", SkillFields.Flights.Keys)}")
            : [];
        unit.CheckNames([.. SkillFields.Unit, .. flight, .. SkillFields.Hit], "acts", "buffs");
        // A unit needs two rows with the same ID: MethodUnit holds its flight and triggers,
        // MethodMain its hit. ModelMethodMainID links them.
        var row = NewRow("MethodUnit");
        row.Put("MethodUnitID", -1, id);
        row.Put("ModelMethodMainID", -1, id);
        row.Fill(unit, SkillFields.Unit, names);
        row.Fill(unit, flight, names);
        row.Put("TriggerIDList", -1, AddActs(unit, id));
        FillHit(NewRow("MethodMain"), unit, id, skill);
    }

    void FillHit(Row row, SourceValue source, int id, int skill)
    {
        row.Put("MethodId", -1, id);
        row.Put("GroupId", -1, skill);
        row.Fill(source, SkillFields.Hit, names);
        var buffs = source.Find("buffs")?.Items ?? [];
        // All buffs go into the same row. The index is passed as the shift to tell them apart: 0
        // for the first, 1 for the second.
        for (var i = 0; i < buffs.Count; i++)
        {
            buffs[i].CheckNames(SkillFields.HitBuff);
            row.Fill(buffs[i], SkillFields.HitBuff, names, shift: i);
        }
    }

    JsonArray AddActs(SourceValue source, int owner)
    {
        var acts = source.Find("acts")?.Items ?? [];
        for (var i = 0; i < acts.Count; i++) AddAct(acts[i], owner * PerStep + i);
        // Repeats the ID formula of the loop above, so both must change together. A source without
        // acts gets an empty list.
        return ListOf(acts.Select((_, i) => owner * PerStep + i));
    }

    void AddAct(SourceValue act, int id)
    {
        var (method, fields) = Choose(SkillFields.Acts, act["do"], "an act");
        var row = NewRow("MethodTrigger");
        row.Put("TriggerId", -1, id);
        row.Put("TriggerMethod", -1, method);
        if (act.Find("shape") is { } named)
        {
            var (shape, sizes) = Choose(SkillFields.Shapes, named, "a shape");
            row.Put("ShortData", 0, shape);
            // Builds a new array, because the one from SkillFields.Acts is shared by all acts of
            // this kind.
            fields = [.. fields, .. sizes];
        }
        else if (act["do"].Text is "strike" or "touch") throw act.Fault("shape is missing");

        // These are the values for an act without "on", which must then have "at", as the indexer
        // throws if it is missing. An event replaces the type and the allowed fields.
        Field[] moment = SkillFields.AtFrame;
        row.Put("TriggerType", -1, 1);
        if (act.Find("on") is { } on)
        {
            (var type, var first, moment) = Choose(SkillFields.Moments, on, "an event");
            row.Put("TriggerType", -1, type);
            row.Put("TriggerCondition", 0, first);
        }
        else row.Put("TriggerCondition", 1, act["at"].Number);
        // Checked this late because the permitted names depend on "do", "shape" and "on".
        act.CheckNames([.. fields, .. moment], "do", "on", "shape");
        row.Fill(act, fields, names);
        row.Fill(act, moment, names);
    }

    /// <summary>Returns the ID of a clip's row. Steps with identical clips share a row.</summary>
    int ClipId(SourceValue clip, int[] bodies)
    {
        // Created without NewRow, so the row stays out of Made until it is known to be new.
        var row = new Row("MethodAnimation");
        clip = clip.OrField("clip");
        clip.CheckNames(SkillFields.Clip);
        // Checked before the lookup, because a clip known from one skill can be used by another
        // with different bodies.
        names.CheckClip(clip["clip"], bodies);
        row.Fill(clip, SkillFields.Clip, names);
        var key = row.Values.ToJsonString();
        if (clips.TryGetValue(key, out var known)) return known;
        // The first clip gets ID 1, as Count is read before the entry is added.
        row.Put("AnimationId", -1, clips[key] = clips.Count + 1);
        Keep(row);
        return clips[key];
    }

    Row NewRow(string table) => Keep(new Row(table));

    Row Keep(Row row)
    {
        if (!Made.TryGetValue(row.Table, out var rows)) Made[row.Table] = rows = [];
        // Made holds the row's own Values object, so columns set after this call still end up in
        // the table.
        rows.Add((JsonNode)row.Values);
        return row;
    }

    static JsonArray ListOf(IEnumerable<int> numbers) => [.. numbers.Select(static n => (JsonNode)n)];

    static T Choose<T>(Dictionary<string, T> choices, SourceValue word, string what) =>
        choices.TryGetValue(word.Text, out var chosen) ? chosen : throw word.Fault($"{word.Text} is not {what}. Use one of {string.Join(", ", choices.Keys)}");
}
