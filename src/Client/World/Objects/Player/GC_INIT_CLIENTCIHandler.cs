/*
 * Passes the packet to the main client's CI when a network manager exists, then in either case
 * hands the character ID's text to the connection library.
 */
using System.Globalization;
using System.Text;
using Connection;

namespace SPacket.SocketInstance;

public sealed partial class GC_INIT_CLIENTCIHandler
{
    partial void Handle(GC_Init_ClientCI packet, ref PACKET_EXE result)
    {
        if (ClientNetMng.GetInstance() != null) ClientNetMng.GetInstance().CreateMainClientCI().Init(packet);

        var id = Encoding.UTF8.GetBytes(packet.NCharID.ToString(CultureInfo.InvariantCulture));
        ConnectionLibrary.Current.Talk_CharID(id, id.Length);
    }
}
