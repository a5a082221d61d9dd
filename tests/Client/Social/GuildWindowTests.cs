/*
 * Sends guild messages through the Lua packet handler and checks the guild window, the flag and
 * the list of guild members in the team window. The data arrives before the windows open, so they
 * have to fill themselves from what the scripts have stored. A later message, which takes the
 * guild away, must change the window while it is open.
 */
using Engine;
using LuaFramework;
using WidgetKit;

/// <summary>Tests for the guild windows, with the real templates and scripts.</summary>
public sealed class GuildWindowTests : IDisposable
{
    readonly ContentStage stage = new();

    public void Dispose() => stage.Dispose();

    /// <summary>
    /// The fields are the inside of a Lua table, so a test can leave some out, as Bea's entry does
    /// with her level.
    /// </summary>
    static void Receive(MessageID id, string name, string fields) =>
        LuaManager.GetInstance().DoString($"RecNetPacket({(int)id}, require('protocol').encode('{name}', {{ {fields} }}))");

    [Fact]
    public void The_window_shows_the_members_and_the_flag_of_the_guild()
    {
        // Banner 3, with text in the colour F08040. As a signed number, this value is negative.
        const int flag = unchecked((int)0xF0804003);
        // The flag is written into the script as -260030461. The doubled braces give the name Reed
        // #{5161}, which must appear as typed and not be replaced by a text of the game.
        Receive(MessageID.PACKET_GC_TONG_MYTONGDATA, "GC_Tong_MyTongData", $"nTongID = 7, szName = 'Reed #{{5161}}', nTongIconID = {flag}, szTongIconText = '灯'");
        Receive(MessageID.PACKET_GC_TONGALLMEMBER_DATA, "GC_TongALLMember_Data",
            "nTongID = 7, nMemberInfo = { { nCharID = int64.New('1'), szName = 'Ada', nLevel = 3, nOfficer = 0, nOnline = 1, nProfession = 2 }, { nCharID = int64.New('2'), szName = 'Bea', nOfficer = 12 } }");
        var window = stage.Open(UIInfo.UETongMian);
        stage.Run.Step(3);
        stage.Shoot("guild");
        var module = window.Get<UIModule>()!;
        Assert.Equal("Reed #{5161}", module.List_Label[0].PlainText);
        var rows = module.List_Grid[0].Transform;
        Assert.Equal(["Ada", "Bea"], [rows.Child(0).Find("Name")!.Get<Label>()!.Text, rows.Child(1).Find("Name")!.Get<Label>()!.Text]);
        Assert.Equal((true, false), (rows.Child(0).Find("Leader")!.Object.Active, rows.Child(1).Find("Leader")!.Object.Active));
        var painted = module.List_Object[3].Get<UITongFlagEditorPreviewLogic>()!;
        // The lowest byte, 3, selects the banner, and the highest, F0, is the red part of the text
        // colour.
        Assert.Equal(("guild_flag_3", "灯"), (painted.List_Sprite[0].SpriteName, painted.List_Label[0].Text));
        Assert.Equal(0xF0 / 255f, painted.List_Label[0].Colour.r, 3);
        // Splitting the number and joining it again must give the same negative value, not its
        // unsigned form.
        LuaManager.GetInstance().DoString($"local f = UITongFlagEditorPreviewLogic assert(f.Write(f.Read({flag})) == {flag})");

        // An id of 0 means that the player has no guild. The open window must switch at once, with
        // an empty input field.
        Receive(MessageID.PACKET_GC_TONG_MYTONGDATA, "GC_Tong_MyTongData", "nTongID = 0");
        Assert.Equal((true, ""), (module.List_Object[0].Active, module.List_Input[0].Value));

        stage.Open(UIInfo.TongFlagEditor);
        stage.Run.Step(3);
        stage.Shoot("flag-editor");
        Assert.Empty(stage.Run.TakeErrors());
    }

    [Fact]
    public void Guild_members_can_be_invited_to_the_team_and_whispered_to()
    {
        ClientNetMng.GetInstance().CreateMainClientCI();
        VillageWorld.CreateSelf();
        Receive(MessageID.PACKET_GC_TONG_MYTONGDATA, "GC_Tong_MyTongData", "nTongID = 7, szName = 'Reed', nTongIconID = 3");
        Receive(MessageID.PACKET_GC_TONGALLMEMBER_DATA, "GC_TongALLMember_Data",
            "nTongID = 7, nMemberInfo = { { nCharID = int64.New('5'), szName = 'Ada', nLevel = 3, nOfficer = 0, nOnline = 1, nProfession = 2 }, { nCharID = int64.New('6'), szName = 'Bea', nOfficer = 12 } }");
        var team = stage.Open(UIInfo.Group);
        stage.Tap(team.Transform.Find("Guests")!.Object);
        Assert.True(stage.Run.StepUntil(static () => GroupInviteLogic.Instance is { ListGrid.Transform.ChildCount: > 0 }));
        stage.Run.Step(12);
        stage.Shoot("team-invite");
        // Ada alone gets a row. Bea's entry has no nOnline.
        var row = Assert.Single(GroupInviteLogic.Instance!.ListGrid!.GetAllInTree<GroupInviteItemLogic>(false));
        Assert.Equal((5L, "Ada", "Invite guild members"), (row.nCharID, row.name!.Text, GroupInviteLogic.Instance.title!.Text));

        LuaManager.GetInstance().DoString("ChatWindow.Whisper(int64.New('5'), 'Ada')");
        Assert.True(stage.Run.StepUntil(static () => UIManager.Instance!.IsUIShow(UIInfo.ChatInfoRoot)));
        // Whispering from here must not leave the team window open as a pop-up over the chat.
        Assert.False(UIManager.Instance!.IsPopUIShow());
        Assert.Empty(stage.Run.TakeErrors());
    }
}
