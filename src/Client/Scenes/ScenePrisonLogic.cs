/// <summary>Requests to leave the prison scene, either on release or by breaking out.</summary>
public class ScenePrisonLogic
{
    const int Leave = 1, BreakOut = 2;

    public static readonly ScenePrisonLogic Instance = new();

    /// <summary>Registers the two options in the dialogue with the prison guard.</summary>
    public void RegisterEvent()
    {
        var option = new OptionData { type = OptionData.DialogEventType.EVENT_JIANYU };
        option.SetDel(GetoutPrison, null, BreakoutPrison, null);
        OptionDataManager.Instance.SetOptionData(option);
    }

    public void GetoutPrison(object? param)
    {
        if (ClientCI.GetClientCI() is not { } player) return;
        if (player.IsBigSin()) CentreNoticeLogic.AddNotice(5373);
        else Send(Leave);
    }

    public void BreakoutPrison(object? param) => Send(BreakOut);

    static void Send(int how)
    {
        var packet = CG_OUT_PRISON.Take();
        packet.SetOutPrisonType(how);
        packet.SendPacket();
    }
}
