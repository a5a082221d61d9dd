using Engine;
public sealed record MailID(int serverID, int createtime, int sequence);

public class SMailUnit
{
    public const int ItemCount = 5, Unread = 1, Read = 2;

    public int type, timelimit, yuanbao, diamond, money;

    /// <summary>The attached items. Each row contains an item and its quantity.</summary>
    public readonly int[,] itemlist = new int[ItemCount, 2];
    public string title = "", text = "";

    /// <summary>Whether the message is selected for an action that applies to several messages.</summary>
    public bool bChoose;

    public bool HasItems => itemlist[0, 0] != 0;

    /// <summary>Whether the message has attachments. Such a message cannot be deleted.</summary>
    public bool IsFull
    {
        get
        {
            for (var i = 0; i < ItemCount; i++)
                if (itemlist[i, 0] != 0) return true;
            return yuanbao != 0 || diamond != 0 || money != 0;
        }
    }
}

/// <summary>The client's copy of the player's mail. The server decides whether a message has been read, emptied or deleted.</summary>
public class ClientMailManager : Singleton<ClientMailManager>
{
    public const int Capacity = 25;
    const int NothingInIt = 5349, TakeOutFirst = 5350, ThrowAway = 5579;

    /// <summary>All messages, in the order in which they were received.</summary>
    public readonly OrderedDictionary<MailID, SMailUnit> m_List = [];

    /// <summary>The open message.</summary>
    public MailID? curread;

    /// <summary>The message whose attachments were requested last, or null if those of all selected messages were requested together.</summary>
    public MailID? LastGet;

    /// <summary>This is called very often, so it must not allocate memory.</summary>
    public bool IsHavaUnreadMail()
    {
        foreach (var (_, mail) in m_List)
            if (mail.type <= SMailUnit.Unread) return true;
        return false;
    }

    public SMailUnit? GetCurReadMail() => Find(curread);

    SMailUnit? Find(MailID? mailID) => mailID is not null && m_List.TryGetValue(mailID, out var mail) ? mail : null;

    public void UpdateMail(MailID mailID, SMailUnit unit)
    {
        if (Find(mailID) is not { } former)
        {
            m_List.Add(mailID, unit);
            if (MenuMailLogic.instance.Lives(out var list)) list.ShowNewMail(mailID, unit);
            return;
        }
        if (mailID == LastGet && former.IsFull && !unit.IsFull) MessageBoxLogic.OpenOKCancelBox(GCGame.Utils.GetDicByID(ThrowAway), "", MsgBoxAskToDel);
        m_List[mailID] = unit;
        if (!MenuMailLogic.instance.Lives(out var window)) return;
        window.RefreshMailUnit(mailID, unit);
        if (mailID == curread) window.ShowContents(unit);
    }

    public void MsgBoxAskToDel()
    {
        if (Find(LastGet) is { IsFull: false }) Ask(CG_Mail.CG_Mail_Operate_type.Delete, [LastGet!]);
    }

    public void DelMail(MailID mailID)
    {
        if (m_List.Remove(mailID) && MenuMailLogic.instance.Lives(out var window)) window.ForgetMail(mailID);
    }

    public void SetMailType(MailID mailID, int type)
    {
        if (Find(mailID) is { } mail) mail.type = type;
    }

    public void SetChooseStatus(MailID mailID, bool bChoose)
    {
        if (Find(mailID) is not { } mail) return;
        mail.bChoose = bChoose;
        if (MenuMailLogic.instance.Lives(out var window)) window.RefreshMailUnit(mailID, mail);
    }

    public void ChooseAllMail(bool bChoose)
    {
        foreach (var mailID in m_List.Keys) SetChooseStatus(mailID, bChoose);
    }

    public void ReadMail(MailID mailID)
    {
        if (Find(mailID) is not { type: <= SMailUnit.Unread } mail) return;
        mail.type = SMailUnit.Read;
        Ask(CG_Mail.CG_Mail_Operate_type.Read, [mailID]);
    }

    public void GetOneMailAttachment()
    {
        if (GetCurReadMail() is not { } mail) return;
        if (!mail.IsFull)
        {
            CentreNoticeLogic.AddNotice(NothingInIt);
            return;
        }
        LastGet = curread;
        Ask(CG_Mail.CG_Mail_Operate_type.GetAttachment, [curread!]);
    }

    public void GetMutliMailAttachment()
    {
        LastGet = null;
        Ask(CG_Mail.CG_Mail_Operate_type.GetAttachment, Chosen);
    }

    public void DelOneMail()
    {
        if (GetCurReadMail() is not { } mail) return;
        if (mail.IsFull) CentreNoticeLogic.AddNotice(TakeOutFirst);
        else Ask(CG_Mail.CG_Mail_Operate_type.Delete, [curread!]);
    }

    public void DelMutliMail()
    {
        if (m_List.Values.Any(static mail => mail is { bChoose: true, IsFull: true })) CentreNoticeLogic.AddNotice(TakeOutFirst);
        else Ask(CG_Mail.CG_Mail_Operate_type.Delete, Chosen);
    }

    IEnumerable<MailID> Chosen => m_List.Where(static pair => pair.Value.bChoose).Select(static pair => pair.Key);

    static void Ask(CG_Mail.CG_Mail_Operate_type what, IEnumerable<MailID> about)
    {
        var request = CG_Mail.Take();
        foreach (var mail in about) request.AddMailID(new SMailIDPB { ServerID = mail.serverID, Createtime = mail.createtime, Sequence = mail.sequence });
        request.SetType((int)what);
        request.SendPacket();
    }
}
