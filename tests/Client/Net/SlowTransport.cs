using Connection;

namespace ClientTests.Net;

/// <summary>Delays records from the server, as a poor connection would. The records stay in order, so a delayed record also holds up those behind it.</summary>
/// <param name="now">Returns the current time in seconds.</param>
/// <param name="delay">Returns the delay of the next record in seconds.</param>
sealed class SlowTransport(ITransport inner, Func<double> now, Func<double> delay) : ITransport
{
    bool isWaited;

    public ILink Connect(string address, int port) => new SlowLink(this, inner.Connect(address, port));

    /// <summary>Records are not delayed while the client waits for a response, because time does not advance during the wait.</summary>
    public bool Wait(ILink? link, int round)
    {
        isWaited = true;
        return inner.Wait((link as SlowLink)?.Inner, round);
    }

    sealed class SlowLink(SlowTransport owner, ILink inner) : ILink
    {
        readonly Queue<(byte[] Record, double Due)> delayed = new();

        public ILink Inner => inner;
        public LinkState State => inner.State;
        public void Send(ReadOnlySpan<byte> record) => inner.Send(record);
        public void Flush() => inner.Flush();
        public void Close() => inner.Close();

        public bool TryReceive(out ReadOnlySpan<byte> record)
        {
            while (inner.TryReceive(out record)) delayed.Enqueue((record.ToArray(), owner.isWaited ? 0 : owner.TimeOfArrival()));
            record = default;
            if (!delayed.TryPeek(out var next) || (next.Due > owner.Now && !owner.isWaited))
            {
                owner.isWaited = false;
                return false;
            }
            record = delayed.Dequeue().Record;
            return true;
        }
    }

    double Now => now();
    double TimeOfArrival() => now() + delay();
}
