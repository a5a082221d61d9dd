/*
 * Loads JSON templates with TemplateLoader, copies them with SceneObject.Copy and compares the
 * copies with the JSON. Bearer is the component under test: it has a field for each kind of value
 * or reference that the templates set, and records what it could see when it woke. Links stands
 * between the loader and assets, so that one template can refer to another. Loading and copying
 * report mistakes as messages instead of throwing, and run.TakeErrors collects them.
 */
using Engine;

namespace EngineTests;

public sealed class TemplateTests : IDisposable
{
    readonly Headless run = Headless.Create();

    /// <summary>
    /// The templates name Bearer only by a string, so this assembly must be offered before a test
    /// loads one. The field initializer has already created the headless engine by then.
    /// </summary>
    public TemplateTests() => ComponentTypes.Offer(typeof(TemplateTests).Assembly);
    public void Dispose() => run.Dispose();

    public enum Mood { Calm, Wild }
    public sealed class Part { public int weight; public SceneObject? thing; public Vector3[] points = []; }

    public sealed class Bearer : Component
    {
        public int number = 7;
        public long big;
        public float part;
        public string text = "unset";
        public bool flag;
        public Mood mood;
        public Vector3 place;
        public Colour colour;
        public Curve? curve;
        public int mask;
        public List<int> numbers = [];
        public Part? nested;
        public Part[] several = [];
        public SceneObject? thing;
        public Bearer? other;
        public Transform? spot;
        public object? any;
        public List<EventBinding> clicks = [];
        public EngineObject? row;
        public Bearer? rowAsComponent;
        /// <summary>
        /// A template can set m_hidden although it is private, but naming "secret" is an error.
        /// Hidden adds the two, so one number shows which were carried over: 30 + 1 = 31 from the
        /// template.
        /// </summary>
        int m_hidden = 1;
        int secret = 1;
        public Dictionary<int, int>? runtime;
        [NotCopied] public int ownOnly;

        public int Hidden => m_hidden + secret;
        public string atWake = "";
        public object? clicked = "nothing";
        /// <summary>
        /// Runs during the copy. "hello 1 True" therefore proves that the fields, the children and
        /// the scene were in place before waking; an empty string means that the component has not
        /// woken.
        /// </summary>
        public override void OnWake() => atWake = $"{text} {Transform.ChildCount} {Object.Scene != null}";
        public void Clicked(object? arg) => clicked = arg;
        public void Disturb() => (m_hidden, secret, runtime, ownOnly) = (50, 50, [], 5);
        void Secret() { }
    }

    sealed class Links(Dictionary<string, EngineObject> known) : IAssetLinks
    {
        /// <summary>
        /// The var pattern also matches null, and IsInstanceOfType(null) is false, so an unknown
        /// reference and an asset of the wrong type both give null.
        /// </summary>
        public EngineObject? Find(string reference, Type type) => known.GetValueOrDefault(reference) is var found && type.IsInstanceOfType(found) ? found : null;
    }

    const string Everything = """
        { "name": "Root", "layer": "UIPop", "tag": "UI", "position": [1, 2, 3], "rotation": [0, 90, 0], "scale": 2,
          "components": [ { "type": "Bearer", "number": 12, "big": 9007199254740993, "part": 1.5, "text": "hello", "flag": true, "mood": "wild",
             "place": [1, 2, 3], "colour": "FF000080", "curve": [[0, 0], [2, 4]], "mask": ["Water", "UIBase"], "numbers": [1, 2, 3],
             "nested": { "weight": 3, "thing": "@A", "points": [[1, 1, 1], [2, 2, 2]] }, "several": [ { "weight": 1 }, { "weight": 2 } ],
             "thing": "@A/B", "other": "@/A", "spot": "@A/B", "any": "@A:Bearer", "m_hidden": 30,
             "clicks": [ "@:Bearer.Clicked(sender)", "@A:Bearer.Clicked(5)", "@A:Bearer.Clicked(\"x\")" ] } ],
          "children": [
            { "name": "A", "active": false, "components": [ { "type": "Bearer", "other": "@..", "enabled": false } ], "children": [ { "name": "B", "layer": 4 } ] } ] }
        """;

    [Fact]
    public void Copies_have_the_values_of_the_template()
    {
        var template = TemplateLoader.Load(Everything)!;
        var parent = new SceneObject("parent");
        SceneObject copy = SceneObject.Copy(template, parent.Transform)!, second = SceneObject.Copy(template, null, new Vector3(5f, 5f, 5f), "named")!;

        SceneObject a = copy.Transform.Child(0).Object, b = a.Transform.Child(0).Object;
        var bearer = copy.Get<Bearer>()!;
        Assert.Equal(("Root(Clone)", 15, "UI", true), (copy.Name, copy.Layer, copy.Tag, copy.Active));
        // A sets no layer and takes 15 from Root, while B keeps its own 4.
        Assert.Equal((15, 4, false), (a.Layer, b.Layer, a.Active));
        Assert.True(copy.Transform.Forward == Vector3.Right && copy.Transform.LocalScale == Vector3.One * 2f);
        Assert.Equal((12, 9007199254740993, 1.5f, "hello", true, Mood.Wild), (bearer.number, bearer.big, bearer.part, bearer.text, bearer.flag, bearer.mood));
        Assert.True(bearer.place == new Vector3(1f, 2f, 3f) && bearer.colour == Colour.FromBytes(255, 0, 0, 128));
        // Time 1 is halfway between the keys (0, 0) and (2, 4), hence the value 2.
        Assert.Equal(2f, bearer.curve!.Evaluate(1f), 5);
        // The mask names become one bit each: layer 4 for Water and layer 14 for UIBase.
        Assert.Equal((1 << 4 | 1 << 14, 3, 2, 31), (bearer.mask, bearer.numbers.Count, bearer.several[1].weight, bearer.Hidden));
        Assert.Same(a, bearer.nested!.thing);
        Assert.Same(b, bearer.thing);
        Assert.Same(b.Transform, bearer.spot);
        Assert.Same(a.Get<Bearer>(), bearer.other);
        Assert.Same(a.Get<Bearer>(), bearer.any);
        Assert.Same(bearer, a.Get<Bearer>()!.other);
        Assert.Equal(("unset", false), (a.Get<Bearer>()!.text, a.Get<Bearer>()!.Enabled));
        Assert.Equal(("hello 1 True", ""), (bearer.atWake, a.Get<Bearer>()!.atWake));

        // The first binding passes its sender, which is the copied object. The other two both go
        // to A's Bearer, so the "x" of the last replaces the 5.
        foreach (var click in bearer.clicks) click.Invoke();
        Assert.Same(copy, bearer.clicked);
        Assert.Equal("x", a.Get<Bearer>()!.clicked);

        Assert.Equal("named", second.Name);
        Assert.True(second.Transform.Position == new Vector3(5f, 5f, 5f));
        // Lists and nested objects must not be shared between copies: the second still has three
        // numbers and the weight 3.
        bearer.numbers.Add(4);
        bearer.nested.weight = 99;
        Assert.Equal((3, 3), (second.Get<Bearer>()!.numbers.Count, second.Get<Bearer>()!.nested!.weight));
    }

    [Fact]
    public void Copying_an_object_copies_its_data_but_not_its_runtime_state()
    {
        var original = SceneObject.Copy(TemplateLoader.Load(Everything)!)!;
        var outside = new SceneObject("outside");
        var bearer = original.Get<Bearer>()!;
        bearer.text = "changed";
        bearer.row = outside;
        bearer.Disturb();
        // Unlike the three bindings from the JSON, this one holds a delegate bound to the original
        // component. The copy must bind it to its own Bearer, which the check of clicks[3] proves.
        bearer.clicks.Add(new EventBinding(bearer.Disturb));
        original.Transform.Child(0).Object.Active = true;

        var copy = SceneObject.Copy(original)!.Get<Bearer>()!;
        // The original's atWake began with "hello", so "changed" shows that the copy woke by
        // itself, after it had received the new text.
        Assert.Equal(("Root(Clone)(Clone)", "changed 1 True"), (copy.Name, copy.atWake));
        Assert.Equal((51, 0), (copy.Hidden, copy.ownOnly)); // the template sets m_hidden, and "secret" starts at 1
        Assert.Null(copy.runtime);
        // References to objects outside the copied tree stay as they are. Those that point inside
        // it, checked next, lead to the counterparts in the copy.
        Assert.Same(outside, copy.row);
        Assert.Same(copy.Transform.Child(0).Get<Bearer>(), copy.other);
        Assert.Same(copy, copy.other!.other);
        Assert.Same(copy.Transform.Child(0).Object, copy.nested!.thing);
        Assert.Same(copy.Object, copy.clicks[0].Argument);
        Assert.Same(copy, copy.clicks[3].Handler!.Target);
        Assert.NotSame(bearer.numbers, copy.numbers);
    }

    [Fact]
    public void Templates_can_be_embedded_and_referenced()
    {
        var row =
            TemplateLoader.Load("""{ "name": "Row", "components": [ { "type": "Bearer", "text": "row", "thing": "@Icon", "number": 1 } ], "children": [ { "name": "Icon" } ] }""")!;
        var links = new Links(new() { [":Row"] = row });
        var list = SceneObject.Copy(TemplateLoader.Load("""
            { "name": "List", "layer": "UIBase", "components": [ { "type": "Bearer", "row": ":Row", "rowAsComponent": ":Row", "thing": "@First/Icon/Extra" } ],
              "children": [ { "name": "First", "template": ":Row", "position": [0, 9, 0], "components": [ { "type": "Bearer", "number": 2 } ],
                              "children": [ { "name": "Icon", "children": [ { "name": "Extra" } ] } ] } ] }
            """, "list.json", links))!;
        var first = list.Transform.Find("First")!;
        // The embedding object is merged with its template by component type and child name.
        // Bearer keeps the text "row" while number changes from 1 to 2, and Extra goes under the
        // existing Icon, so there is still one child. The layer comes from List.
        Assert.Equal((1, "row", 2, 14), (first.ChildCount, first.Get<Bearer>()!.text, first.Get<Bearer>()!.number, first.Object.Layer));
        Assert.Same(first.Child(0).Object, first.Get<Bearer>()!.thing);
        Assert.Same(first.Child(0).Child(0).Object, list.Get<Bearer>()!.thing);

        // rowAsComponent refers to the same template through a component field, and copying it
        // still makes the whole object with its child.
        foreach (var original in new[] { list.Get<Bearer>()!.row, list.Get<Bearer>()!.rowAsComponent })
        {
            Assert.True(original != null);
            var made = SceneObject.Copy(original, list.Transform)!;
            Assert.Equal(("Row(Clone)", "row 1 True"), (made.Name, made.Get<Bearer>()!.atWake));
        }
    }

    [Theory]
    [InlineData("""{ "name": "R", "children": [ 5 ] }""", "file.json: R: a child must be an object")]
    [InlineData("""{ "name": "R", "colour": 1 }""", "file.json: R: an object has no \"colour\"")]
    [InlineData("""{ "name": "R", "active": "yes" }""", "file.json: R: \"active\" cannot be \"yes\"")]
    [InlineData("""{ "name": "R", "layer": "Nowhere" }""", "file.json: R: there is no layer \"Nowhere\"")]
    [InlineData("""{ "name": "R", "components": [ "Nothing" ] }""", "file.json: R: there is no component type Nothing")]
    [InlineData("""{ "name": "R", "components": [ { "type": "Bearer", "nmber": 1 } ] }""", "file.json: R: Bearer.nmber: there is no such field")]
    [InlineData("""{ "name": "R", "components": [ { "type": "Bearer", "secret": 1 } ] }""", "file.json: R: Bearer.secret: there is no such field")]
    [InlineData("""{ "name": "R", "components": [ { "type": "Bearer", "number": "x" } ] }""", "file.json: R: Bearer.number: \"x\" is not a valid Int32")]
    [InlineData("""{ "name": "R", "components": [ { "type": "Bearer", "thing": "@Lost" } ] }""", "file.json: R: Bearer.thing: there is no object @Lost")]
    [InlineData("""{ "name": "R", "components": [ { "type": "Bearer", "row": "a:b" } ] }""", "file.json: R: Bearer.row: there is no EngineObject a:b")]
    [InlineData("""{ "name": "R", "components": [ { "type": "Bearer", "clicks": "@:Bearer.Secret" } ] }""", "file.json: R: Bearer.clicks: Bearer has no public method Secret")]
    [InlineData("""{ "name": "R", "template": "a:b" }""", "file.json: R: there is no template \"a:b\"")]
    public void Errors_name_their_location_and_the_rest_is_loaded(string json, string message)
    {
        // Each JSON text holds exactly one mistake, and a message starts with the file, then the
        // object, then the field. The copy is made before the errors are taken, so that mistakes
        // found while copying count as well.
        var copy = SceneObject.Copy(TemplateLoader.Load(json, "file.json"))!;
        Assert.Equal("R(Clone)", copy.Name);
        Assert.StartsWith(message, Assert.Single(run.TakeErrors()));
    }

    [Fact]
    public void Missing_templates_and_meshes_are_replaced_with_cubes()
    {
        var copy = SceneObject.Copy(TemplateLoader.Load("""
            { "name": "R", "children": [ { "name": "A", "template": "a:b" }, { "name": "B", "components": [ { "type": "MeshRenderer", "mesh": "a:b" } ] } ] }
            """))!;
        // A cube has 6 faces of 2 triangles with 3 indices each, which makes 36.
        foreach (var child in new[] { "A", "B" }) Assert.Equal(36, copy.Transform.Find(child)!.Get<MeshRenderer>()!.Mesh!.Triangles.Length);
        Assert.Equal(2, run.TakeErrors().Length);
    }

    [Fact]
    public void Invalid_JSON_returns_null()
    {
        Assert.Null(TemplateLoader.Load("{ \"name\":\n oops }", "file.json"));
        Assert.StartsWith("file.json, line 2: not valid JSON", Assert.Single(run.TakeErrors()));
    }
}
