/*
 * Shows the messages held by ClientMailManager as rows, with the open message beside them.
 * Enabling the window rebuilds all rows, and later changes come from the manager through the
 * static instance. Clicking a row calls ChangeChoose, which opens the message and has the manager
 * mark it as read. The buttons only pass requests to the manager, so rows and attachments change
 * when the server answers. MailScriptList must match the rows in the grid, as updates and
 * deletions find their row there.
 */
using System.Globalization;
using Engine;
using GCGame.Table;
using WidgetKit;

/// <summary>The mail window, with a list of all messages and the open one.</summary>
public class MenuMailLogic : Component
{
    const int Title = 5553, Count = 5313, FirstSortNumber = 1000;

    /// <summary>
    /// The manager looks here for a window to update, and skips the update if there is none.
    /// </summary>
    public static MenuMailLogic? instance;

    public GridLayout? MailListGrid, MailItemListGrid;
    public ScrollArea? MailListScrollView;
    public Sprite? MultiChoosePos, MultiChoosePro;
    public SceneObject? CurReadMailObj, MailTemp, left, NoneMail;
    public Label? MailTitle, MailText, money, yuanbao, mailcount;
    public EngineObject? m_itemCell_BackPack_Prefab, m_TopBarPrefab;
    public TextureWidget? beautiful;
    /// <summary>The buttons for actions on selected messages.</summary>
    public Button[] ForMarked = [];
    readonly Dictionary<MailID, MailUnitLogic> MailScriptList = [];
    TopBarLogic? m_TopBar;
    /// <summary>
    /// The number that names the next row. It counts down, so later messages get lower names.
    /// </summary>
    int curSortNum;

    static MenuMailLogic() => GameStatics.EndWithGame(static () => instance = null);

    static ClientMailManager Mails => ClientMailManager.Instance;

    public override void OnWake() => instance = this;

    public override void OnStart()
    {
        if (BackGroundLogic.Instance.Lives(out var behind)) behind.SetBackground(Object.Layer, "ditu", 0);
    }

    public override void OnEnabled()
    {
        UpdateTopBar();
        ShowAllMailUnit();
    }

    public override void OnDestroyed()
    {
        // If a newer window has already taken over the field, destroying the older one must not
        // clear it.
        if (ReferenceEquals(instance, this)) instance = null;
    }

    void UpdateTopBar()
    {
        m_TopBar = TopBarLogic.Ensure(m_TopBar, m_TopBarPrefab, Object);
        // Without a top bar the count is not written here, but ShowAllMailUnit writes it right
        // afterwards in OnEnabled.
        if (m_TopBar == null) return;
        m_TopBar.SetUIPathData(UIInfo.MailMenu);
        m_TopBar.SetStatusValue(StatusComponentID.SC_CenterTitle, GCGame.Utils.GetDicByID(Title));
        ShowCount();
    }

    void ShowCount()
    {
        mailcount.SetText($"{Mails.m_List.Count}/{ClientMailManager.Capacity}");
        if (m_TopBar != null) m_TopBar.SetStatusValue(StatusComponentID.SC_Content, GCGame.Utils.GetDicByID(Count, Mails.m_List.Count, ClientMailManager.Capacity));
        NoneMail.SetShown(Mails.m_List.Count == 0);
        ShowMarks();
    }

    void ShowMarks()
    {
        // The buttons work on selected messages, so they are disabled while none is selected.
        foreach (var button in ForMarked) button.Enabled = Mails.m_List.Values.Any(static mail => mail.bChoose);
    }

    /// <summary>Lists all mail. The server decides how long it is kept.</summary>
    public void ShowAllMailUnit()
    {
        curSortNum = FirstSortNumber;
        // A selection does not outlast a reopening of the window. This runs before the rows are
        // built, so they are created unselected.
        Mails.ChooseAllMail(false);
        if (MultiChoosePos != null) MultiChoosePos.Transform.LocalPosition = new Vector3(-27f, -17f, 0f);
        ShowCount();
        ShowOpenMail(false);
        GCGame.Utils.CleanGrid(MailListGrid != null ? MailListGrid.Object : null);
        // Must be emptied together with the grid, or AddMailUnit would take the messages for
        // listed ones and skip them.
        MailScriptList.Clear();
        foreach (var (id, mail) in Mails.m_List) AddMailUnit(id, mail);
        if (MailListGrid != null) MailListGrid.Reposition();
    }

    void ShowOpenMail(bool isShown)
    {
        CurReadMailObj.SetShown(isShown);
    }

    /// <summary>
    /// Does not arrange the grid, so that many rows can be added before a single Reposition by the
    /// caller.
    /// </summary>
    public void AddMailUnit(MailID mailID, SMailUnit mail)
    {
        if (MailScriptList.ContainsKey(mailID) || MailListGrid == null) return;
        // The first row is named "1000" and the next "0999". Without the padding, "999" would sort
        // after "1000" as text.
        if (!GCGame.Utils.BindObjToParent(MailTemp, MailListGrid.Object, GetRealSortIndex(curSortNum)).Lives(out var made)) return;
        curSortNum--;
        made.Active = true;
        if (!made.Get<MailUnitLogic>().Lives(out var row)) return;
        row.SetUnitData(mailID, mail);
        MailScriptList.Add(mailID, row);
    }

    internal void ShowNewMail(MailID mailID, SMailUnit mail)
    {
        AddMailUnit(mailID, mail);
        ShowCount();
        if (MailListGrid != null) MailListGrid.Reposition();
    }

    public void RefreshMailUnit(MailID mailID, SMailUnit mail)
    {
        // A message may have no row. The buttons are still updated, because its selection may have
        // changed.
        if (MailScriptList.TryGetValue(mailID, out var row)) row.RefreshData(mail);
        ShowMarks();
    }

    public void DelMailUnit(MailID mailID)
    {
        if (!MailScriptList.Remove(mailID, out var row)) return;
        // The row is destroyed at once, so that the grid no longer counts it when it is arranged
        // below.
        DestroyNow(row.Object);
        if (MailListGrid != null) MailListGrid.Reposition();
        if (MailListScrollView != null) MailListScrollView.ResetPosition();
    }

    /// <summary>
    /// The manager has already removed the message when it calls this, so ShowCount shows the new
    /// number.
    /// </summary>
    internal void ForgetMail(MailID mailID)
    {
        DelMailUnit(mailID);
        if (mailID == Mails.curread) ShowOpenMail(false);
        ShowCount();
    }

    /// <summary>Returns a name that sorts in the same order as the number.</summary>
    public static string GetRealSortIndex(int num) =>
        num is >= 1 and < FirstSortNumber ? num.ToString("D4", CultureInfo.InvariantCulture) : num.ToString(CultureInfo.InvariantCulture);

    public void ChangeChoose(MailID mailID)
    {
        // Both the row and the message must still exist, otherwise the open message stays as it
        // is.
        if (!MailScriptList.TryGetValue(mailID, out var row) || !Mails.m_List.TryGetValue(mailID, out var mail)) return;
        // The old mark is removed before the new one is set, so clicking the open message again
        // leaves it marked.
        if (Mails.curread is { } former && MailScriptList.TryGetValue(former, out var before)) before.ShowOpen(false);
        row.ShowOpen(true);
        // Must be set before ShowItemList, which fetches the attachments through GetCurReadMail.
        Mails.curread = mailID;
        Mails.ReadMail(mailID);
        ShowOpenMail(true);
        MailTitle.SetText(mail.title);
        MailText.SetText(mail.text);
        WriteMoney(mail);
        ShowItemList(mail.itemlist[0, 0] >= 1 && mail.itemlist[0, 1] >= 1);
    }

    /// <summary>Updates the attachments of the open message.</summary>
    internal void ShowContents(SMailUnit mail)
    {
        // The manager stores the new data before calling this, so ShowItemList reads the updated
        // attachments.
        WriteMoney(mail);
        ShowItemList(mail.HasItems);
    }

    void WriteMoney(SMailUnit mail)
    {
        money.SetText(mail.money.ToString(CultureInfo.InvariantCulture));
        yuanbao.SetText(mail.yuanbao.ToString(CultureInfo.InvariantCulture));
    }

    public void ShowItemList(bool bShow)
    {
        if (MailItemListGrid == null) return;
        MailItemListGrid.Object.Active = bShow;
        if (!bShow) return;
        GCGame.Utils.CleanGrid(MailItemListGrid.Object);
        if (Mails.GetCurReadMail() is not { } mail) return;
        // Stops at the first slot without an item or quantity, so attachments are expected to fill
        // the slots from the start without gaps.
        for (var i = 0; i < SMailUnit.ItemCount && mail.itemlist[i, 0] >= 1 && mail.itemlist[i, 1] >= 1; i++)
        {
            if (!GCGame.Utils.BindObjToParent(m_itemCell_BackPack_Prefab, MailItemListGrid.Object, null).Lives(out var made) || !made.Get<ItemCell>().Lives(out var cell)) return;
            if (TableManager.GetItemBaseByID(mail.itemlist[i, 0], 0) == null) return;
            // The item is built from its model ID alone, so the quantity from the mail is written
            // separately below.
            cell.SetData(SItemUnitClient.GetSItemDataByModelID((uint)mail.itemlist[i, 0]));
            cell.UpdateCell();
            cell.SetNum(mail.itemlist[i, 1].ToString(CultureInfo.InvariantCulture));
        }
        MailItemListGrid.Reposition();
    }

    public void OnClickClose() => UIManager.CloseUI(UIInfo.MailMenu);

    /// <summary>Selects all messages, or none if all of them are selected.</summary>
    public void OnClickMultiChoose() => Mails.ChooseAllMail(Mails.m_List.Values.Any(static mail => !mail.bChoose));

    /// <summary>
    /// The first button of each pair acts on all selected messages, the one ending in Single on the
    /// open message.
    /// </summary>
    public void OnClickGetAttachment() => Mails.GetMutliMailAttachment();
    public void OnClickGetAttachmentSingle() => Mails.GetOneMailAttachment();
    public void OnClickDelMail() => Mails.DelMutliMail();
    public void OnClickDelMailSingle() => Mails.DelOneMail();
}

/// <summary>A row in the mail list.</summary>
public class MailUnitLogic : Component
{
    const string Opened = "mailicon_readed", Closed = "mailicon_unread";

    public Sprite? haveread, choose, curread;
    public Label? title, createtime, timelimit;
    public MailID? mailID;

    public void SetUnitData(MailID id, SMailUnit mail)
    {
        mailID = id;
        // The creation time is part of the ID, in Unix seconds, and is shown in local time. It
        // cannot change for a row, so RefreshData leaves it out.
        createtime.SetText(DateTimeOffset.FromUnixTimeSeconds(id.createtime).LocalDateTime.ToString(Captions.Of("yyyy.M.d"), CultureInfo.InvariantCulture));
        RefreshData(mail);
    }

    public void RefreshData(SMailUnit mail)
    {
        // Any type other than Unread shows the opened icon.
        if (haveread != null) haveread.SpriteName = mail.type == SMailUnit.Unread ? Closed : Opened;
        choose.SetShown(mail.bChoose);
        title.SetText(mail.title);
        timelimit.SetText($"{Captions.Of("有效期")}{mail.timelimit}{Captions.Of("天")}");
    }

    internal void ShowOpen(bool isOpen)
    {
        curread.SetShown(isOpen);
    }

    public void OnClickUnit()
    {
        // The message may have been deleted while its row was still visible.
        if (mailID is null || !ClientMailManager.Instance.m_List.ContainsKey(mailID)) return;
        // ReadMail changes the stored type without refreshing the row, so the icon is changed
        // here.
        if (haveread != null) haveread.SpriteName = Opened;
        if (MenuMailLogic.instance.Lives(out var window)) window.ChangeChoose(mailID);
    }

    public void OnClickCancelChoose()
    {
        choose.SetShown(false);
        // The manager clears the selection and has the window refresh this row and the buttons.
        if (mailID is not null) ClientMailManager.Instance.SetChooseStatus(mailID, false);
    }
}

/// <summary>A cell for an attached item.</summary>
public class MailItemLogic : Component
{
    public Sprite? icon;
    public Label? num;

    public void SetUnitData(int index, int itemid, int itemnum)
    {
        if (icon != null) icon.SpriteName = "";
        num.SetText(itemnum.ToString(CultureInfo.InvariantCulture));
    }
}
