using Connection;

namespace ClientTests.Net;

/// <summary>
/// Lets records from the server arrive late, as over a poor line. Their order stays: one that is held up holds up those behind.
/// </summary>
/// <param name="now">The time that the delays count in, in seconds.</param>
/// <param name="delay">How long the next record takes.</param>
sealed class SlowTransport(ITransport inner, Func<double> now, Func<double> delay) : ITransport
{
    bool isWaited;

    public ILink Connect(string address, int port) => new SlowLink(this, inner.Connect(address, port));

    /// <summary>Who waits for an answer takes no steps meanwhile, so nothing is held up then.</summary>
    public bool Wait(ILink? link, int round)
    {
        isWaited = true;
        return inner.Wait((link as SlowLink)?.Inner, round);
    }

    sealed class SlowLink(SlowTransport owner, ILink inner) : ILink
    {
        readonly Queue<(byte[] Record, double Due)> underWay = new();

        public ILink Inner => inner;
        public LinkState State => inner.State;
        public void Send(ReadOnlySpan<byte> record) => inner.Send(record);
        public void Flush() => inner.Flush();
        public void Close() => inner.Close();

        public bool TryReceive(out ReadOnlySpan<byte> record)
        {
            while (inner.TryReceive(out record)) underWay.Enqueue((record.ToArray(), owner.isWaited ? 0 : owner.TimeOfArrival()));
            record = default;
            if (!underWay.TryPeek(out var next) || (next.Due > owner.Now && !owner.isWaited))
            {
                owner.isWaited = false;
                return false;
            }
            record = underWay.Dequeue().Record;
            return true;
        }
    }

    double Now => now();
    double TimeOfArrival() => now() + delay();
}
