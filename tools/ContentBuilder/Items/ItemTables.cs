using System.Text.Json.Nodes;
using ContentBuilder.Skills;
using ModelMaker;

namespace ContentBuilder.Items;

/// <summary>
/// Converts items written with named fields into table rows: the item, its description and icon, its shop entry, and its appearance when equipped.
/// The rows of an item have the same ID in all tables, except for descriptions and the models of clothes.
/// </summary>
sealed class ItemTables(Names names)
{
    const int TextsFrom = 50000, BodiesFrom = 10000, PerThing = 10, Copper = 1, OwnHair = 0;
    const string Pictures = "items";

    readonly HashSet<int> ids = [];

    /// <summary>The rows created so far, keyed by table.</summary>
    public Dictionary<string, JsonArray> Made { get; } = [];

    public void Add(SourceValue file)
    {
        foreach (var thing in file.Items) AddThing(thing, (int)thing["id"].Number);
    }

    void AddThing(SourceValue thing, int id)
    {
        thing.CheckNames(ItemFields.Thing, "id", "text", "picture", "traits", "refined", "held", "bodies", "colours");
        if (!ids.Add(id)) throw thing["id"].Fault($"the id {id} is already taken by another item");
        var picture = thing["picture"];
        if (!ItemIcons.All.ContainsKey(picture.Text)) throw picture.Fault($"there is no picture {picture.Text}. Available pictures: {string.Join(", ", ItemIcons.All.Keys)}");

        var icon = NewRow("ItemIcon", "IconId", id);
        icon.Put("IconName", -1, picture.Text);
        icon.Put("IconAtlasName", -1, Pictures);
        NewRow("StrDictionary", "Id", TextsFrom + id).Put("StrDictionary", -1, thing["text"].Text);

        var row = NewRow("ItemBase", "Id", id);
        row.Fill(thing, ItemFields.Thing, names);
        row.Put("ChartletPath", -1, new JsonArray(id));
        row.Put("TextID", -1, TextsFrom + id);
        row.Put("SellCurrencyType", -1, Copper);
        row.Put("IsCanStore", -1, true);
        AddTraits(row, thing.Find("traits"), "Basis", "Initial", "Total", "ReinforceLimit", "ItemReinfoce");
        AddTraits(row, thing.Find("refined"), "Refine", "Refineinitial", "Refinetotal", "RefineLimit", "ItemRefine");
        if (thing.Find("price") is { } price)
        {
            var offer = NewRow("ItemShop", "Id", id);
            offer.Put("Item", -1, id);
            offer.Put("Money", -1, (int)price.Number);
        }
        if (thing.Find("held") is { } held) AddHeld(held, id);
        if (thing.Find("bodies") is { } bodies) AddBodies(bodies, id);
        if (thing.Find("colours") is { } colours) row.Put("Fishion", -1, ListOf([id, .. colours.Items.SelectMany(static colour => new[] { Packed(colour), OwnHair })]));
        else if (thing.Find("held") != null || thing.Find("bodies") != null) row.Put("VisualID", -1, id);
    }

    /// <summary>
    /// Returns a colour in the format used by messages. From the lowest byte up, it contains 1 for "set", the hue, the saturation and the brightness.
    /// </summary>
    static int Packed(SourceValue colour)
    {
        if (!SkiaSharp.SKColor.TryParse(colour.Text, out var parsed)) throw colour.Fault($"{colour.Text} is not a colour. Write it as RRGGBB, for example A83A5E");
        parsed.ToHsv(out var hue, out var saturation, out var brightness);
        return 1 | (int)(hue / 360 * 255) << 8 | (int)(saturation * 2.55f) << 16 | (int)(brightness * 2.55f) << 24;
    }

    /// <summary>
    /// Adds the attributes that an item raises. Each has the bonus of a new item, optionally followed by the increase per enhancement or refinement
    /// level.
    /// </summary>
    void AddTraits(Row row, SourceValue? traits, string types, string values, string growth, string limit, string levels)
    {
        if (traits == null) return;
        var all = traits.Members.Select(trait => (Type: names.AttributeOf(trait.Key, trait.Value), Numbers: trait.Value.Items)).ToArray();
        row.Put(types, -1, ListOf(all.Select(static t => t.Type)));
        row.Put(values, -1, ListOf(all.Select(static t => (int)t.Numbers[0].Number)));
        row.Put(growth, -1, ListOf(all.Select(static t => t.Numbers.Count > 1 ? (int)t.Numbers[1].Number : 0)));
        if (all.Any(static t => t.Numbers.Count > 1)) row.Put(limit, -1, names.Count(levels));
    }

    /// <summary>Adds the model of an item held in the hand. The source contains an attachment point and a model, which are the same for all classes.</summary>
    void AddHeld(SourceValue held, int id)
    {
        var (place, thing) = held.Members.Single();
        var model = NewRow("HangingModel", "Id", id);
        model.Put("ResPath", -1, CheckedModel(thing));
        model.Put("Scale", -1, 1);
        model.Put("HangingPoint", -1, place);
        var looks = NewRow("HangingVisual", "Id", id);
        foreach (var column in looks.Columns.Where(static c => c != "Id")) looks.Put(column, -1, new JsonArray(id));
    }

    /// <summary>Adds clothes. Each is a complete body model that replaces one of the classes' default bodies and uses its animations.</summary>
    void AddBodies(SourceValue bodies, int id)
    {
        var defaults = names.FirstRow("ArmorVisual");
        var looks = NewRow("ArmorVisual", "Id", id);
        foreach (var column in looks.Columns.Where(static c => c != "Id")) looks.Put(column, -1, BodyIn(column));
        var count = 0;
        foreach (var (body, clothes) in bodies.Members)
        {
            var original = names.RowOf("RoleModel", "ResPath", body) ?? throw clothes.Fault($"there is no body {body}");
            var row = original.DeepClone().AsObject();
            var number = BodiesFrom + id * PerThing + count++;
            (row["Id"], row["ResPath"]) = (number, CheckedModel(clothes));
            ListFor("RoleModel").Add(row);
            foreach (var column in looks.Columns.Where(c => c != "Id" && BodyIn(c) == (int)original["Id"]!)) looks.Put(column, -1, number);
        }

        int BodyIn(string column) => (int?)defaults[column] ?? 0;
    }

    static string CheckedModel(SourceValue model) =>
        Studio.Models.ContainsKey(model.Text) ? model.Text : throw model.Fault($"there is no model {model.Text}");

    static JsonArray ListOf(IEnumerable<int> numbers) => new([.. numbers.Select(static n => (JsonNode)n)]);

    JsonArray ListFor(string table) => Made.TryGetValue(table, out var rows) ? rows : Made[table] = [];

    Row NewRow(string table, string key, int id)
    {
        var row = new Row(table);
        row.Put(key, -1, id);
        ListFor(table).Add(row.Values);
        return row;
    }
}
