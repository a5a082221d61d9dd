namespace Server.Net;

// What clients hear of missions.
public static partial class Messages
{
    /// <param name="id">Of the mission.</param>
    /// <param name="state">How it stands.</param>
    /// <param name="count">How far it is.</param>
    /// <param name="isQuiet">For the scripts, which don't send the hero off. They also hear what has been given up.</param>
    public static ReadOnlySpan<byte> Mission(int id, GC_Mission_Update.STATE state, int count, bool isQuiet = false)
    {
        var message = GC_Mission_Update.Take();
        message.SetMissionID((uint)id);
        message.SetState((uint)state);
        message.SetNum((uint)count);
        return Record(message, isQuiet ? ScriptRoute : SystemRoute);
    }

    /// <summary>Pairs of missions and states: those that are done, and those that somebody has to give.</summary>
    public static ReadOnlySpan<byte> Offers(IEnumerable<int> done, IEnumerable<int> offered)
    {
        var message = GC_AllMissionState.Take();
        Add(done, GC_Mission_Update.STATE.SUBMIT);
        Add(offered, GC_Mission_Update.STATE.CANACCEPT);
        return Record(message, ScriptRoute);

        void Add(IEnumerable<int> missions, GC_Mission_Update.STATE state)
        {
            foreach (var id in missions)
            {
                message.AddMissionState(id);
                message.AddMissionState((int)state);
            }
        }
    }
}
