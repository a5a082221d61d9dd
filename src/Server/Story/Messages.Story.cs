namespace Server.Net;

public static partial class Messages
{
    /// <param name="count">The progress towards the objective.</param>
    /// <param name="isQuiet">
    /// Whether to send the message to the client's scripts instead of the game, which would lead the player to the objective. Abandoned missions also
    /// have to be sent to the scripts.
    /// </param>
    public static ReadOnlySpan<byte> Mission(int id, GC_Mission_Update.STATE state, int count, bool isQuiet = false)
    {
        var message = GC_Mission_Update.Take();
        message.SetMissionID((uint)id);
        message.SetState((uint)state);
        message.SetNum((uint)count);
        return Record(message, isQuiet ? ScriptRoute : SystemRoute);
    }

    /// <summary>All finished missions and those that the player can accept, each followed by its state.</summary>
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
