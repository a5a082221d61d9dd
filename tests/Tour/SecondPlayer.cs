using Connection;
using Server.Net;
using Server.Tests;

namespace Tour;

/// <summary>Another player in the same world, with a connection but without a client.</summary>
sealed class SecondPlayer(string server, string name, string password = "secret")
{
    readonly GameClient client = new(new ConnectionLibrary(new TcpTransport()));

    public int LogIn() => client.Library.Login(name, password, server, 3100, 1, "device", 8);

    public SecondPlayer Enter()
    {
        Assert.Equal(LoginResult.Success, LogIn());
        client.Library.CreateReq(0, 1, 2, LegacyPackets.Gbk.GetBytes(name), name.Length);
        client.Library.SelectReq(0);
        Assert.Equal(0, client.Library.EnterGame());
        client.Library.SendCmd([11, 23, 0], 3);
        client.Library.SetClientToBack(1, 301_000); // Stay logged in for five minutes without sending anything.
        return this;
    }

    public void Send(PacketDistributed request, MessageID id) => client.Send(request, id);

    /// <summary>Reports that the scene has loaded.</summary>
    public void Arrive() => client.Library.SendCmd([11, 23, 0], 3);

    public void Walk(float x, float z, float yaw, bool stands) => client.Walk(x, z, yaw, stands);

    /// <summary>Walks up to the target and uses a skill.</summary>
    public void Strike(Engine.Vector3 target, int skill)
    {
        client.Walk(target.x, target.z - 2f, stands: true);
        var request = new CG_Use_Skill();
        request.SetNSkillIndex((uint)skill);
        request.SetNSkillDirection(Rules.Heading.ToMessage(0f));
        client.Send(request, MessageID.PACKET_CG_USE_SKILL);
    }

    public void Choose(int fightMode)
    {
        var request = new CG_ObjPKMode();
        request.SetPkMode(fightMode);
        client.Send(request, MessageID.PACKET_CG_OBJPKMODE);
    }

    /// <summary>Sends a chat message. Private messages need the ID of the receiving character.</summary>
    public void Say(GC_CHAT.CHATTYPE channel, string text, long whom = 0)
    {
        var line = new CG_CHAT { ChatType = (uint)channel, ChatInfo = Google.Protobuf.ByteString.CopyFrom(LegacyPackets.Gbk.GetBytes(text)) };
        if (whom != 0) line.ReceiveGuid = (ulong)whom;
        client.Send(line, MessageID.PACKET_CG_CHAT);
    }

    /// <summary>Sends a request to the team or to another player.</summary>
    public void Ask(CG_Group.TYPE request, long whom, int answer = 0) =>
        client.Send(new CG_Group { NFlag = (int)request, NCharID = whom, NData = answer }, MessageID.PACKET_CG_GROUP);

    /// <summary>Accepts an invitation to the guild.</summary>
    public void JoinGuild(long leader) => client.Send(new CG_TongCommonOperation
    {
        OperType = (int)CG_TongCommonOperation.OperTypeEnum.OperType_SomeOneInviteMeToJoinTong, Int64Param1 = leader,
        Param1 = (int)CG_TongCommonOperation.OperTypeEnum_SomeOneInviteMeToJoinTong_Rst.RstType_SomeOneInviteMeToJoinTong_Rst_Accept,
    }, MessageID.PACKET_CG_TONGCOMMONOPERATION);

    /// <summary>Changes to another scene and reports that it has loaded.</summary>
    public void Travel(int scene)
    {
        client.Send(new CG_ChangeScene { NSceneID = scene }, MessageID.PACKET_CG_CHANGESCENE);
        client.Library.SendCmd([11, 23, 0], 3);
    }

    /// <param name="request">What to do with the item.</param>
    /// <param name="thing">The ID of the item.</param>
    public void Ask(GlobalDefine.ItemOperateType request, uint thing) =>
        client.Send(new CG_Item_Operate_Req { WID = thing, NOptType = (uint)request, NData1 = 1 }, MessageID.PACKET_CG_ITEM_OPERATE_REQ);

    /// <summary>Disconnects and gives the server a moment to notice.</summary>
    public void Leave()
    {
        client.Library.ReleaseNetWork();
        Thread.Sleep(300);
    }
}
