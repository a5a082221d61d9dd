/*
 * Shows the description, name and icon of the event that ItemEventMgr has chosen, and reloads them
 * when the manager's event ID changes. An ID below 1 closes the window. Using the item sends the
 * request through the manager if the conditions are still met.
 */
using Engine;
using GCGame.Table;
using WidgetKit;

/// <summary>A small window that offers the current item event. See <see cref="ItemEventMgr"/>.</summary>
public class ItemEventLogic : Component
{
    public Label? lab_usedesc;
    public Sprite? sp_itemicon;
    public Label? lab_itemname;
    public int itemeventid;

    static ItemEventMgr Events => GameManager.gameManager.ItemEventMgr;

    public override void OnEnabled() => SetData(Events.itemEventID);

    public override void OnFrame()
    {
        if (itemeventid != Events.itemEventID) SetData(Events.itemEventID);
    }

    public void SetData(int itemeventid)
    {
        if (itemeventid < 1)
        {
            OnClickClose();
            return;
        }
        // Stored before the row is looked up, so OnFrame does not try again each frame if the row
        // is missing.
        this.itemeventid = itemeventid;
        if (TableManager.GetItemEventByID(itemeventid, 0) is not { } row) return;
        lab_usedesc.SetText(row.UseDesc);
        lab_itemname.SetText(row.ItemName);
        if (sp_itemicon == null || TableManager.GetItemIconByID(row.ItemIcon, 0) is not { } icon) return;
        sp_itemicon.Atlas = UIAtlasManager.GetCommonAtlas(icon.IconAtlasName);
        sp_itemicon.SpriteName = icon.IconName;
    }

    public void OnClickUse()
    {
        if (Events.Check(itemeventid)) Events.SendItemEvent();
        else OnClickClose();
    }

    public void OnClickClose() => UIManager.CloseUI(UIInfo.ItemEventUI);
}
