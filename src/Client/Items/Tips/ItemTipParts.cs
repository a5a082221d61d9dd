/*
 * Holds the labels, sprites and objects of each part of an item tooltip, so that other code can
 * fill them in without searching the template. Most classes here are plain sets of references.
 * Only the trait title and the gem entry also write their own texts.
 */
using Engine;
using WidgetKit;

// Components in the templates of tooltip parts.

public class ItemBaseInfo : Component
{
    public SceneObject? ItemIcon;
    public Label? itemCombatPower, itemName;
    public Sprite? itemComBatPowerSprite;
}

public class ItemTypeInfo : Component
{
    public Label? itemType_text, itemtype_info, itemLevel_text, itemLevel_info, itemProfessionLimit_text, itemProfessionLimit_info;
}

public class ItemTraitTitle : Component
{
    public Label? traitType, traitOptType, TraitOptData;

    /// <summary>
    /// Writes all three labels each time, so an argument that is left out clears its old text.
    /// </summary>
    internal void Show(string type, string option = "", string data = "")
    {
        traitType.SetText(type);
        traitOptType.SetText(option);
        TraitOptData.SetText(data);
    }
}

public class ItemTraitData : Component
{
    public Label? traitName, traitData, traitExtData;
    public Sprite? PowerArrow;
}

public class ItemSellPrice : Component
{
    public Label? sellPrice_text, sellPrice_Data;
    public Sprite? sellMoneyType_icon;
}

public class GemItemInTips : Component
{
    public class GemItemTrait
    {
        public Label? itemName, traitName, traitNumber, gemSpiritNumber, gemSpiritActiveLabel;

        public void SetData(string itemName, string traitName, string traitNum, string gemSpiritStr, string gemSpiritActiveStr)
        {
            // The parameters itemName and traitName hide the fields of the same name, so those two
            // need "this".
            foreach (var (label, text) in (ReadOnlySpan<(Label?, string)>)
                     [
                         (this.itemName, itemName), (this.traitName, traitName), (traitNumber, traitNum),
                         (gemSpiritNumber, gemSpiritStr), (gemSpiritActiveLabel, gemSpiritActiveStr),
                     ])
                label.SetText(text);
        }

        public void Reset() => SetData("", "", "", "", "");
    }

    /// <summary>
    /// GemItemTrait is not a component, so it is created here.
    /// </summary>
    public GemItemTrait gemItemTrait = new();
    public SceneObject? gemItemCellPos;
}
