using ContentBuilder.Skills;

namespace ContentBuilder.Items;

/// <summary>All plain fields of things, and where the table keeps them.</summary>
static class ItemFields
{
    public static readonly Field[] Thing =
    [
        new("name", "Name"), new("type", "Type", Means: Means.Type), new("quality", "Quality") { Default = 1 }, new("for", "RoleLimit", Means: Means.Calling),
        new("level", "Level") { Default = 1 }, new("stack", "StackNum") { Default = 1 },
        // What one costs in the shop, and what the shop gives for it. Without a worth nobody buys it back.
        new("price", "ShopPrice"), new("worth", "SellValue") { Default = -1 },
        new("binding", "Binding") { Words = ["", "free", "bound", "whenWorn"], Default = 1 },
        new("offered", "IsFastUse"), new("single", "CanNotBatchUse"), new("cooldownType", "CdType"), new("cooldown", "CDTime"),
        new("gemLevel", "GemLv"), new("experience", "RefineExp"),
        // How it falls from the beaten: a row of ItemDropModelAttr.
        new("falls", "DropModelID"),
    ];
}
