using ContentBuilder.Skills;

namespace ContentBuilder.Items;

/// <summary>The item fields that are copied directly to a table column.</summary>
static class ItemFields
{
    public static readonly Field[] Thing =
    [
        new("name", "Name"), new("type", "Type", Means: Means.Type), new("quality", "Quality") { Default = 1 }, new("for", "RoleLimit", Means: Means.Calling),
        new("level", "Level") { Default = 1 }, new("stack", "StackNum") { Default = 1 },
        // "price" is what players pay for the item in a shop, and "worth" is what they get for selling it. Items without "worth" cannot be sold.
        new("price", "ShopPrice"), new("worth", "SellValue") { Default = -1 },
        new("binding", "Binding") { Words = ["", "free", "bound", "whenWorn"], Default = 1 },
        new("offered", "IsFastUse"), new("single", "CanNotBatchUse"), new("cooldownType", "CdType"), new("cooldown", "CDTime"),
        new("gemLevel", "GemLv"), new("experience", "RefineExp"),
        // The row of ItemDropModelAttr with the model that is shown on the ground when a monster drops the item.
        new("falls", "DropModelID"),
    ];
}
