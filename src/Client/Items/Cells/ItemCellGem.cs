/*
 * Combines an inner item cell with two labels and a toggle to form a row. Data, drawing, selection
 * and filtering are passed on to the inner cell, and UpdateCell then fills in the texts from the
 * item table and the gem's first attribute.
 */
using Engine;
using GCGame.Table;
using WidgetKit;

/// <summary>A row in the list of gems, with the gem's cell, name and attribute.</summary>
public class ItemCellGem : ItemCellBase
{
    public ItemCellBase itemCell = null!;
    public Label gemName = null!, gemTrait = null!;
    public Toggle myToggle = null!;

    public override bool SetData(SItemUnitClient? item)
    {
        itemData = item;
        itemCell.SetData(item);
        // True even for the same gem, unlike ItemCell.
        return true;
    }

    public override void UpdateCell()
    {
        itemCell.UpdateCell();
        // A row without a gem hides itself, so the list shows no blank rows.
        Object.Active = itemData != null;
        if (itemData is not { } gem)
        {
            gemName.Text = gemTrait.Text = "";
            return;
        }
        gemName.Text = TableManager.GetItemBaseByID((int)gem.ModelID, 0)?.Name ?? "";
        if (gem.TraitNum > 0 && gem.GetTrait(0) is { } trait)
        {
            var value = GlobalFunction.GetAtbDataStr(trait.AtbType, (int)trait.Data, trait.IsHaveDesc(GlobalDefine.ItemTraitDesc.Cent));
            gemTrait.Text = $"{GlobalFunction.GetAtbName(trait.AtbType, false)} +{value}";
        }
    }

    public override void SetSelected(bool selected)
    {
        itemCell.SetSelected(selected);
        myToggle.Value = selected;
    }

    public override void SetFiltered(bool filtered) => itemCell.SetFiltered(filtered);
    /// <summary>
    /// Rows have no locked state, so SetLocked has no effect.
    /// </summary>
    public override bool IsLocked() => false;
    public override void SetLocked(bool locked) { }
}
