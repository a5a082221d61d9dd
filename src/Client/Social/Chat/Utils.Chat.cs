/*
 * Passes local chat lines to the scripts, and sends the player's own text to the server as a
 * GBK-encoded message to nearby players.
 */
using System.Globalization;
using Google.Protobuf;

namespace GCGame;

public partial class Utils
{
    /// <summary>Adds a chat message that only this player can see.</summary>
    public static void addLocalChat(GC_CHAT.CHATTYPE chatType, string chatInfo, long sender, GC_CHAT.CHATUITYPE uiChatType)
    {
        var lua = LuaManager.GetInstance();
        // The sender is passed as text, which keeps every digit of a 64-bit ID.
        if (lua != null) lua.SendEvent("AddLocalChat", [(int)chatType, chatInfo, sender.ToString(CultureInfo.InvariantCulture), (int)uiChatType]);
    }

    public static void SendNearChatPak(string text)
    {
        var bytes = ConverUtil.utf8ToGbkString(text);
        // Text that yields no bytes is not sent, and the player gets a notice instead.
        if (bytes.Length == 0)
        {
            CentreNoticeLogic.AddNotice(5664, []);
            return;
        }
        var packet = CG_CHAT.Take();
        packet.ChatInfo = ByteString.CopyFrom(bytes);
        packet.ChatType = (uint)GC_CHAT.CHATTYPE.CHAT_TYPE_NEAR;
        packet.SendPacket();
    }
}
