/*
 * Offers blocking socket calls on top of the asynchronous operations of System.Net.Sockets.
 * Connect and Send start an operation and wait for its event. Receive works ahead: it hands out
 * what an earlier operation has put into mReadBuffer and starts the next one once that is used up,
 * so the first call on a new connection returns 0 and merely starts receiving. Completion
 * callbacks store the error and set the event, and the calling thread throws the error after
 * waiting.
 */
using System.Net;
using System.Net.Sockets;
using NetSocket = System.Net.Sockets.Socket;

namespace PortSocket;

/// <summary>
/// The enums passed to the constructor and to Shutdown are cast by number to their
/// System.Net.Sockets counterparts, so the values must match.
/// </summary>
public enum AddressFamily { InterNetwork = 2 }
public enum SocketType { Stream = 1 }
public enum ProtocolType { Tcp = 6 }
public enum SocketShutdown { Both = 2 }
public enum SelectMode { SelectRead = 0, SelectWrite = 1 }
public enum SocketFlags { None = 0 }

public class SocketException : System.Net.Sockets.SocketException
{
    public SocketException() { }
    public SocketException(int errorCode) : base(errorCode) { }
}

/// <summary>A socket that receives data in advance. Each time its buffer has been read, the next receive operation starts.</summary>
public class Socket
{
    public const uint SOCKET_ERROR = 0xFFFFFFFF;
    public const int MAX_BUFFER_SIZE = 1_048_576;
    /// <summary>
    /// SelectRead in Poll blocks the caller for up to this long if nothing has arrived.
    /// </summary>
    public const int TIMEOUT_MILLISECONDS = 1;

    readonly ManualResetEvent mReadDone = new(true);
    readonly ManualResetEvent mWriteDone = new(true);
    readonly ManualResetEvent mConnectDone = new(false);
    readonly byte[] mReadBuffer = new byte[MAX_BUFFER_SIZE];
    NetSocket? mSocket;
    uint mReadAmount;
    uint mWriteAmount;
    /// <summary>
    /// Bytes in mReadBuffer not yet handed out, starting at mOffset. Data of a finished operation
    /// is counted only after Receive has taken it over from mReadAmount.
    /// </summary>
    uint mAvailable;
    uint mOffset;

    // Operations complete on system threads. Their errors are stored here for the caller.
    SocketError readError;
    SocketError writeError;
    SocketError connectError;

    public Socket(AddressFamily family, SocketType type, ProtocolType protocol) => mSocket = new NetSocket(
        (System.Net.Sockets.AddressFamily)family, (System.Net.Sockets.SocketType)type, (System.Net.Sockets.ProtocolType)protocol);

    public bool Connected => mSocket is { Connected: true };
    public uint Available => mAvailable;

    public void Connect(EndPoint ep)
    {
        if (mSocket == null) return;
        mConnectDone.Reset();
        var operation = new SocketAsyncEventArgs { RemoteEndPoint = ep };
        Run(operation, mSocket.ConnectAsync, done =>
        {
            connectError = done.SocketError;
            mConnectDone.Set();
        });
        mConnectDone.WaitOne();
        Check(connectError);
        mReadDone.Set();
        mWriteDone.Set();
    }

    public uint Send(byte[] buff, int len, SocketFlags flags)
    {
        if (mSocket == null) return 0;
        mWriteDone.Reset();
        var operation = new SocketAsyncEventArgs();
        operation.SetBuffer(buff, 0, len);
        Run(operation, mSocket.SendAsync, done =>
        {
            (writeError, mWriteAmount) = (done.SocketError, (uint)done.BytesTransferred);
            mWriteDone.Set();
        });
        // The operation uses buff directly, so waiting here also lets the caller reuse the array
        // after the call.
        mWriteDone.WaitOne();
        Check(writeError);
        return mWriteAmount;
    }

    /// <summary>Copies buffered data and returns its size in bytes. Once the buffer is empty, the next receive operation starts.</summary>
    public uint Receive(byte[] buff, int len, SocketFlags flags)
    {
        if (mSocket == null) return 0;
        uint given = 0;
        if (mAvailable > 0)
        {
            given = HandOut(buff, len);
        }
        else
        {
            mReadDone.WaitOne();
            // Must come before BeginReceive, which may finish at once: a later reset would erase
            // its signal, and the next call would wait for ever.
            mReadDone.Reset();
            Check(readError);
            if (mReadAmount > 0)
            {
                (mAvailable, mOffset, mReadAmount) = (mReadAmount, 0, 0);
                given = HandOut(buff, len);
            }
        }
        // A new operation writes to mReadBuffer from the start, so it must not begin until
        // everything has been handed out. With 100 bytes and a len of 60, the first call returns
        // 60 and starts nothing; the second returns 40 and starts the next operation.
        if (mAvailable == 0) BeginReceive(mSocket);
        return given;
    }

    /// <summary>Whether data has been received. Always true for <see cref="SelectMode.SelectWrite"/>.</summary>
    public bool Poll(int id, SelectMode mode) => mode switch
    {
        SelectMode.SelectRead => mReadDone.WaitOne(TIMEOUT_MILLISECONDS),
        SelectMode.SelectWrite => true,
        _ => false
    };

    public void Shutdown(SocketShutdown how) => mSocket?.Shutdown((System.Net.Sockets.SocketShutdown)how);

    public void Close()
    {
        mSocket?.Close();
        // From here on, Connected is false, Send and Receive return 0, and Connect does nothing.
        mSocket = null;
    }

    uint HandOut(byte[] buff, int len)
    {
        var given = Math.Min((uint)len, mAvailable);
        if (given > buff.Length || mOffset + given > MAX_BUFFER_SIZE) throw new SocketException();
        Array.Copy(mReadBuffer, mOffset, buff, 0, given);
        mAvailable -= given;
        mOffset += given;
        if (mAvailable == 0)
        {
            Array.Clear(mReadBuffer);
            mOffset = 0;
        }
        return given;
    }

    void BeginReceive(NetSocket socket)
    {
        var operation = new SocketAsyncEventArgs();
        operation.SetBuffer(mReadBuffer, 0, MAX_BUFFER_SIZE);
        Run(operation, socket.ReceiveAsync, done =>
        {
            (readError, mReadAmount) = (done.SocketError, (uint)done.BytesTransferred);
            mReadDone.Set();
        });
    }

    static void Run(SocketAsyncEventArgs operation, Func<SocketAsyncEventArgs, bool> start, Action<SocketAsyncEventArgs> complete)
    {
        operation.Completed += (_, done) => Finish(done);
        // The start method returns false if the operation has already finished, in which case
        // Completed is not raised.
        if (!start(operation)) Finish(operation);

        void Finish(SocketAsyncEventArgs done)
        {
            complete(done);
            done.Dispose();
        }
    }

    static void Check(SocketError error)
    {
        if (error != SocketError.Success) throw new SocketException((int)error);
    }
}
