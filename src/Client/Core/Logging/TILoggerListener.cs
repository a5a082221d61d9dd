namespace Quorvel;

// Stand-in: belongs to the behaviour trees.
public interface TILoggerListener
{
    void log(string msg);
}
