/*
 * Checks how skill and buff files become table rows, and how mistakes in them are reported. The
 * constructor writes the role, model, effect and buff rows that the sources refer to. A test then
 * writes Skill or Buffs, often with a piece replaced, and calls TableSources.Read, or
 * TableWriter.WriteAll to pack the tables too. Role 4 leads to model 6, whose clip set limits the
 * clips a skill may use. Dispose removes the folder.
 */
using System.Text.Json.Nodes;
using ContentBuilder.Tables;

namespace Client.Tests.Data;

public sealed class SkillSourceTests : IDisposable
{
    const string Skill = """
        {
          "professions": [4], // a comment
          "skills": [ {
            "id": 7, "name": "Volley", "kind": "skill", "text": "Three arrows.", "cooldown": 2.5, "rage": 300,
            "units": { "arrow": { "flies": "homing", "aims": "HitPos", "effect": "spark", "share": 40, "acts": [ { "at": 0, "do": "strike", "shape": "ring", "reach": 1 } ] } },
            "steps": [ {
              "clips": ["attack_1"], "frames": 20, "poise": 3, "buffs": [ { "buff": 5, "frames": 25 }, { "buff": 5, "frames": 50, "percent": 30 } ],
              "acts": [
                { "at": 4, "until": 8, "every": 2, "do": "send", "unit": "arrow", "up": 1.2, "speed": 20, "frames": 30 },
                { "on": "hurt", "damage": 9, "do": "strike", "shape": "slice", "reach": 3, "opening": 90, "holds": 2 }
              ]
            } ]
          } ]
        }
        """;

    /// <summary>
    /// Chill excludes Warmth by name before Warmth is defined, so a name must also be found when
    /// its buff comes later.
    /// </summary>
    const string Buffs = """
        [
          { "id": 40, "name": "Chill", "text": "Cold feet.", "kind": "harm", "seconds": 4, "excludes": ["Warmth"],
            "looks": { "rim": "80FF10", "effects": [ { "place": "HitPos", "effect": "spark" }, { "place": "HeadPos", "effect": "spark", "seconds": 2 } ] },
            "changes": [ { "of": "mayMove", "to": false }, { "of": "health", "by": -30, "thousandths": true, "every": 1 } ] },
          { "id": 41, "name": "Warmth", "text": "Warm feet.", "joins": "beside" }
        ]
        """;

    readonly DirectoryInfo folder = Directory.CreateTempSubdirectory("skills-");

    public SkillSourceTests()
    {
        Write("RoleAttr", """[{ "Id": 4, "ModelId": 6 }]""");
        Write("RoleModel", """[{ "Id": 6, "AnimPath": "ranger_female_clips" }]""");
        Write("Effects", """[{ "EffectID": 12, "EffectPath": "spark" }]""");
        Write("BuffTable", """[{ "Id": 5 }]""");
        Write("MethodGroup", """[{ "GroupId": 90 }]""");
        // Write does not create folders, so both must exist before a test writes to them.
        folder.CreateSubdirectory("skills");
        folder.CreateSubdirectory("buffs");
    }

    public void Dispose() => folder.Delete(recursive: true);

    /// <summary>
    /// The numbers are built from the source ids. Step 1 of skill 7 is method 701, its acts are
    /// triggers 70100 and 70101, the unit "arrow" is 750, and the first act of the unit is 75000.
    /// Buff 40 has its values at 400 and 401 and its texts at 41040 and 42040. TriggerCondition
    /// [4,8,2] holds at, until and every. A buff without seconds gets Time -1, but an effect
    /// without seconds gets EffectTime 0. The handwritten rows 90 and 5 must survive beside the
    /// generated ones.
    /// </summary>
    [Theory]
    [InlineData("MethodGroup", """{"GroupId":7,"GroupName":"Volley","CoolDown":2.5,"RagePointCost":300,"Methods":[701],"SkillId":7}""")]
    [InlineData("MethodGroup", """{"GroupId":90}""")]
    [InlineData("MethodAnimation", """{"AnimationName":"attack_1","PlayerSpeed":1,"CrossFadeTime":0.05,"ReplayAnimation":1,"WrapMode":8,"AnimationId":1}""")]
    [InlineData("MethodTrigger", """{"TriggerId":70100,"TriggerMethod":12,"TriggerType":1,"TriggerCondition":[4,8,2],"ShortData":[750],"FloatData":[0,1.2,0,0,20,30]}""")]
    [InlineData("MethodTrigger", """{"TriggerId":70101,"TriggerMethod":0,"ShortData":[2,2],"TriggerType":4,"TriggerCondition":[9],"FloatData":[0,0,0,3,90]}""")]
    [InlineData("MethodUnit", """{"MethodUnitID":750,"ModelMethodMainID":750,"EffectID":12,"Scale":1,"MethodUnitType":1,"StringData":["HitPos"],"TriggerIDList":[75000]}""")]
    [InlineData("PlayerLearnSkill", """{"SkillId":4,"LearnSkill":[7],"DefaultSkillConfig":[7]}""")]
    [InlineData("RoleMethodGroup", """{"RoleID":6,"MethodGroupIDList":[7]}""")]
    [InlineData("BuffTable",
        """{"Id":40,"BuffType":2,"AddType":2,"Time":4,"ScreenShow":true,"BuffIcon":"buff_40","BuffName":41040,"BuffDes":42040,"ExcludBuffIDs":[41],"EffectID":40,"ValueTableID":[400,401]}""")]
    [InlineData("BuffTable",
        """{"Id":41,"BuffType":1,"AddType":1,"Time":-1,"ScreenShow":true,"BuffIcon":"buff_41","BuffName":41041,"BuffDes":42041,"ExcludBuffIDs":[],"ValueTableID":[]}""")]
    [InlineData("BuffTable", """{"Id":5}""")]
    [InlineData("BuffEffect", """{"Id":40,"Discolor1":[128,255,16],"AttachPointName":["HitPos","HeadPos"],"EffectID":[12,12],"EffectTime":[0,2]}""")]
    [InlineData("BuffValue", """{"Id":401,"ValueType":16,"Value":-30,"IsCent":true,"Time":1}""")]
    [InlineData("StrDictionary", """{"Id":41040,"StrDictionary":"Chill"}""")]
    public void Fields_are_written_to_the_right_columns(string table, string row)
    {
        // The first buff is now given by name and the second still by number, so both forms are
        // tried in one skill.
        Write("skills/archer", Skill.Replace("\"buff\": 5, \"frames\": 25", "\"buff\": \"Chill\", \"frames\": 25"));
        Write("buffs/weather", Buffs);
        var rows = JsonNode.Parse(TableSources.Read(folder.FullName)[table])!.AsArray();
        // Rows are compared as JSON values, so neither their position nor the order of their
        // fields matters.
        Assert.Contains(rows, made => JsonNode.DeepEquals(made, JsonNode.Parse(row)));
        // Packing must succeed as well; it throws when a row breaks a rule or a reference.
        TableWriter.WriteAll(folder.FullName, folder.FullName);
    }

    [Fact]
    public void A_profession_can_have_skills_in_several_files()
    {
        Write("skills/archer", Skill);
        Write("skills/all", Skill.Replace("\"id\": 7", "\"id\": 30"));
        var row = JsonNode.Parse(TableSources.Read(folder.FullName)["PlayerLearnSkill"])!.AsArray().Single()!;
        // The ids come in ascending order, although all.json with skill 30 sorts before
        // archer.json.
        Assert.Equal([7, 30], row["LearnSkill"]!.AsArray().Select(static id => (int)id!));
    }

    /// <summary>Skills belong to the model. If two monsters share a model, a second file would give its skills to both.</summary>
    [Fact]
    public void Monsters_with_the_same_model_have_their_skills_in_one_file()
    {
        Write("RoleAttr", """[{ "Id": 4, "ModelId": 6 }, { "Id": 5, "ModelId": 6 }]""");
        var skill = Skill.Replace("\"professions\": [4]", "\"monsters\": [4, 5]").Replace("\"kind\": \"skill\", ", "");
        Write("skills/moth", skill);
        TableSources.Read(folder.FullName);
        // The new id keeps the two files from clashing over skill 7, so that the shared model is
        // the cause of the error.
        Write("skills/wasp", skill.Replace("[4, 5]", "[5]").Replace("\"id\": 7", "\"id\": 8"));
        var fault = Assert.Throws<TableSourceException>(() => TableSources.Read(folder.FullName));
        Assert.Equal("wasp.json, line 2: monster 5 uses body 6, whose skills are in moth.json. Give this monster its own ModelId", fault.Message);
    }

    [Fact]
    public void A_profession_cannot_have_more_skills_than_buttons()
    {
        // Four skills without a level fill the limit. A fifth at level 30 is accepted, but at
        // level 29 it counts as well and is refused.
        for (var id = 1; id <= 4; id++) Write($"skills/{id}", Skill.Replace("\"id\": 7", $"\"id\": {id}"));
        Write("skills/archer", Skill.Replace("\"kind\"", "\"level\": 30, \"kind\""));
        TableSources.Read(folder.FullName);
        Write("skills/archer", Skill.Replace("\"kind\"", "\"level\": 29, \"kind\""));
        var fault = Assert.Throws<TableSourceException>(() => TableSources.Read(folder.FullName));
        Assert.Equal("archer.json, line 3: class 4 already has 4 skills below level 30, which is the maximum", fault.Message);
    }

    /// <summary>
    /// The replacements add no lines, so the line numbers of Skill stay valid. The one for "steps"
    /// puts an empty step before the real one, which makes a combo whose first step lacks
    /// allowNext. The last row removes a comma and shows that a syntax error also gets its line.
    /// Rage has the range of a 16-bit integer.
    /// </summary>
    [Theory]
    [InlineData("\"poise\"", "\"pose\"", "line 7: there is no field pose here")]
    [InlineData("attack_1", "attack_9", "line 7: ranger_female_clips has no clip attack_9")]
    [InlineData("\"effect\": \"spark\"", "\"effect\": \"sparkle\"", "line 5: there is no effect sparkle")]
    [InlineData("\"unit\": \"arrow\"", "\"unit\": \"bolt\"", "line 9: this skill has no unit bolt")]
    [InlineData("\"do\": \"send\"", "\"do\": \"sing\"", "line 9: sing is not an act. Use one of strike, ")]
    [InlineData("\"holds\": 2", "\"holds\": 0.5", "line 10: holds must be a whole number")]
    [InlineData("\"rage\": 300", "\"rage\": 40000", "line 4: rage must be from -32768 to 32767")]
    [InlineData("\"professions\": [4]", "\"professions\": [5]", "line 2: there is no role 5")]
    [InlineData("\"steps\": [ {", "\"steps\": [ { \"acts\": [] }, {", "line 6: each step of a combo needs the act \"allowNext\"")]
    [InlineData("\"frames\": 20,", "\"frames\": 20", "line 7: ")]
    public void A_mistake_in_a_skill_is_reported_with_its_line(string right, string wrong, string message)
    {
        Write("skills/archer", Skill.Replace(right, wrong));
        var fault = Assert.Throws<TableSourceException>(() => TableWriter.WriteAll(folder.FullName, folder.FullName));
        Assert.Contains("archer.json, " + message, fault.Message);
    }

    [Theory]
    [InlineData("\"mayMove\"", "\"mayDance\"", "line 4: buffs can only change these: ")]
    [InlineData("80FF10", "green", "line 3: a colour must be ")]
    [InlineData("[\"Warmth\"]", "[\"Heat\"]", "line 2: there is no buff Heat")]
    [InlineData("\"id\": 41", "\"id\": 40", "line 5: the id 40 or the name is already taken by another buff")]
    public void A_mistake_in_a_buff_is_reported_with_its_line(string right, string wrong, string message)
    {
        Write("buffs/weather", Buffs.Replace(right, wrong));
        var fault = Assert.Throws<TableSourceException>(() => TableSources.Read(folder.FullName));
        Assert.Contains("weather.json, " + message, fault.Message);
    }

    void Write(string name, string text) => File.WriteAllText($"{folder}/{name}.json", text);
}
