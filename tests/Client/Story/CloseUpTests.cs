/*
 * Checks that a conversation hides another player and shows it again, and that the options wait
 * while a window or the chat is in the way. Play provides the client together with its server:
 * Stand moves a character on both, TalkTo sends the request, and Until or Step lets time pass
 * before the result is checked. The tests wait for the ferryman to exist and place the player 1.5
 * units from him before talking.
 */
using Benchmarks;
using Engine;

/// <summary>Tests for the close-up during conversations, which hides all characters except the one talking to the player. A server applies the rules.</summary>
public sealed class CloseUpTests : IDisposable
{
    static readonly int hidden = Layers.Number("HideLayer");

    readonly Play play = new(draws: false, level: 10);

    public void Dispose() => play.Dispose();

    /// <summary>
    /// Returns null if no character has this name, in spite of the non-nullable type, so tests can
    /// wait for a character by comparing the result with null.
    /// </summary>
    static ClientCha Find(string name) => ObjManager.Instance.allClientChaIdInScene.Values.OfType<ClientCha>().FirstOrDefault(cha => cha != null && cha.Name == name)!;

    /// <summary>
    /// Moves a player on the server and on the client, which hold separate positions. Only x and z
    /// are used, so the height of the place has no effect. The server must already have a player
    /// with this name, otherwise First throws.
    /// </summary>
    void Stand(string name, Vector3 place)
    {
        var figure = play.Server.Players.First(player => player.Character!.Name == name).Figure!;
        (figure.X, figure.Z) = (place.x, place.z);
        Find(name).SetPositionWLP(place.x, place.z);
    }

    /// <summary>Simulates a server that creates the other characters before the player.</summary>
    static void AnnounceHeroLast()
    {
        var self = Play.Self!;
        ObjManager.Instance.PlayerCha = null!;
        // ToArray copies the keys, so the loop is not disturbed if initialising a character
        // changes the collection.
        foreach (var talker in ClientCha_NPC.AllClientCha_NPC.Keys.ToArray()) talker.InitClientCha_NPC();
        ObjManager.Instance.PlayerCha = self;
    }

    /// <param name="leaves">
    /// Whether the character disappears in the middle of a story. If not, the player ends the conversation by clicking elsewhere in the scene.
    /// </param>
    [Theory]
    [InlineData(false)]
    [InlineData(true)]
    public void Other_players_are_visible_again_after_a_conversation(bool leaves)
    {
        play.Enter("ada");
        play.Join("bea");
        play.Until("both", static () => Play.Self!.GetIsModelShow() && Find("bea") != null && Find("Ferryman Bo") != null);
        AnnounceHeroLast();
        var bo = Find("Ferryman Bo");
        Stand("ada", bo.Transform.Position + new Vector3(0f, 0f, -1.5f));
        Stand("bea", bo.Transform.Position + new Vector3(1f, 0f, -1.5f));
        play.Until("bea", static () => Find("bea").GetIsModelShow());

        TalkTo(bo);
        play.Until("the options", static () => UIManager.Instance!.IsUIShow(UIInfo.OptionDialogRoot));
        play.Until("the other player to be hidden", static () => Find("bea").Object.Layer == hidden);
        for (var i = 0; i < 30; i++) play.Step();
        // With leaves set, the character is removed while the story flag is on. The flag is
        // cleared before the final check, so the other player has to reappear without it.
        GameManager.gameManager.PlayerDataPool.IsInModelStory = leaves;
        if (leaves) ObjManager.Instance.RemoveObj(bo.objID, 0f);
        else UIEventDefaultHandler.Instance!.OnClick();
        play.Until("the end of the conversation", static () => !UIManager.Instance!.IsUIShow(UIInfo.OptionDialogRoot));
        GameManager.gameManager.PlayerDataPool.IsInModelStory = false;
        for (var i = 0; i < 30; i++) play.Step();
        // Comparing both characters in one tuple makes a failure show which of them is still
        // hidden.
        Assert.Equal((false, false), (Find("bea").Object.Layer == hidden, Play.Self!.Object.Layer == hidden));
    }
    /// <summary>
    /// Sends the talk request directly, with the object ID of the character, so the tests need no
    /// click on the character.
    /// </summary>
    static void TalkTo(ClientCha who)
    {
        var request = CG_InteractNPC.Take();
        request.WID = who.objID;
        request.Msg_Type = (int)GC_InteractNPC.Interact_Msg_Type.Talk;
        request.SendPacket();
    }

    /// <summary>Auto-navigation may reach a character while the player is reading the news.</summary>
    [Theory]
    [InlineData(false)]
    [InlineData(true)]
    public void A_conversation_waits_until_the_player_has_closed_other_windows(bool leaves)
    {
        play.Enter("ada");
        play.Until("Bo", static () => Find("Ferryman Bo") != null);
        var bo = Find("Ferryman Bo");
        Stand("ada", bo.Transform.Position + new Vector3(0f, 0f, -1.5f));
        play.Until("the news", static () => UIManager.Instance!.IsUIShow(UIInfo.HouGongGao));
        TalkTo(bo);
        for (var i = 0; i < 60; i++) play.Step();
        Assert.Equal((true, false), (UIManager.Instance!.IsUIShow(UIInfo.HouGongGao), UIManager.Instance.IsUIShow(UIInfo.OptionDialogRoot)));
        // The player moves from 1.5 to 9 units away while the news is still open. The pending
        // conversation must then be dropped, so closing the news opens nothing.
        if (leaves) Stand("ada", bo.Transform.Position + new Vector3(0f, 0f, -9f));
        UIManager.CloseUI(UIInfo.HouGongGao);
        for (var i = 0; i < 60; i++) play.Step();
        if (!leaves) play.Until("the options", static () => UIManager.Instance!.IsUIShow(UIInfo.OptionDialogRoot));
        // True stands for closed options on both sides. If the player left, the 60 steps above
        // gave the dialog time to appear by mistake; otherwise, the wait above has already seen it
        // open.
        Assert.Equal(leaves, !UIManager.Instance.IsUIShow(UIInfo.OptionDialogRoot));
    }

    /// <summary>Enter sends a chat message and lets the player type the next one. In between, it must not answer a dialog.</summary>
    [Fact]
    public void A_conversation_waits_until_the_player_has_finished_chatting()
    {
        play.Enter("ada");
        play.Until("Bo", static () => Find("Ferryman Bo") != null);
        var bo = Find("Ferryman Bo");
        Stand("ada", bo.Transform.Position + new Vector3(0f, 0f, -1.5f));
        play.Until("the news", static () => UIManager.Instance!.IsUIShow(UIInfo.HouGongGao));
        UIManager.CloseUI(UIInfo.HouGongGao);
        LuaManager.GetInstance().DoString("ChatWindow.Open(Chat.Near, true)");
        play.Until("the chat", static () => InputState.Typing);
        TalkTo(bo);
        for (var i = 0; i < 60; i++) play.Step();
        LuaManager.GetInstance().DoString("ChatWindow.input.IsSelected = false");
        // The input has lost its focus, but the options must stay closed for these 30 steps and
        // open only later. This covers the gap between two messages.
        for (var i = 0; i < 30; i++) play.Step();
        Assert.False(UIManager.Instance!.IsUIShow(UIInfo.OptionDialogRoot));
        play.Until("the options", static () => UIManager.Instance!.IsUIShow(UIInfo.OptionDialogRoot));
    }
}
