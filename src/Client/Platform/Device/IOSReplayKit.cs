/// <summary>Screen recording, which this platform does not support.</summary>
public class IOSReplayKit
{
    /// <summary>
    /// Only keeps the value it is given. The members below ignore it, so recording stays
    /// unavailable even while this is true.
    /// </summary>
    public static bool IsOpen { get; set; } = true;
    public static bool APIAvailable => false;
    public static bool isRecording => false;
    public static bool recordingAvailable => false;
    public static void StartRecording() { }
    public static bool StopRecording() => false;
    public static bool Preview() => true;
    public static bool Discard() => true;
}
