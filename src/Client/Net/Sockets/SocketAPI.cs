using System.Net;
using System.Net.Sockets;

namespace SPacket.Socket_API;

/// <summary>Basic operations on a TCP socket. They return an error value instead of throwing exceptions.</summary>
public static class SocketAPI
{
    const int Failed = -1;

    /// <summary>Connects to an IP address. Returns null on failure, with the reason in <paramref name="result"/>.</summary>
    public static Socket? Connect(string ServerIP, int nPort, out string result)
    {
        var client = new Socket(AddressFamily.InterNetwork, SocketType.Stream, ProtocolType.Tcp);
        try
        {
            client.Connect(IPAddress.Parse(ServerIP), nPort);
            result = "";
            return client;
        }
        catch (Exception e) when (e is SocketException or FormatException or ArgumentException)
        {
            client.Dispose();
            result = e.Message;
            return null;
        }
    }

    public static int Send(Socket client, byte[] buff, int nLen, SocketFlags flags)
    {
        try
        {
            return client.Send(buff, nLen, flags);
        }
        catch (SocketException e)
        {
            Console.WriteLine(e.Message);
            return Failed;
        }
    }

    /// <summary>
    /// Returns the number of bytes received, or -1 on failure. 0 means that there is no data yet or that the other side has closed the connection.
    /// </summary>
    public static int Recv(Socket client, byte[] buff, int nLen, SocketFlags flags)
    {
        try
        {
            return client.Receive(buff, nLen, flags);
        }
        catch (SocketException e)
        {
            DebugLogger.LogError(e.Message);
            return Failed;
        }
    }

    public static void Close(Socket client)
    {
        Try(() =>
        {
            if (client.Connected) client.Shutdown(SocketShutdown.Both);
        });
        Try(client.Close);
    }

    public static int available(Socket client) => client.Available;

    static void Try(Action step)
    {
        try
        {
            step();
        }
        catch (SocketException e)
        {
            DebugLogger.LogError(e.Message);
        }
    }
}
