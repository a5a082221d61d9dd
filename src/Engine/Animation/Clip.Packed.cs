/*
 * Fills a clip with sampled tracks and converts it to and from a byte array. The packed form has
 * no field names or offsets, so Pack and Unpack must handle the same fields in the same order and
 * types. Unpack restores Length from the data and rebuilds the events through AddEvent.
 */
namespace Engine;

public sealed partial class Clip
{
    /// <summary>
    /// Written as the first byte, and Unpack rejects any other value. Change it whenever the layout
    /// changes.
    /// </summary>
    const byte Version = 1;

    /// <summary>
    /// Sets the keyframes of one object, sampled at <see cref="Rate"/>. An empty array leaves that property unchanged, and a single value keeps it
    /// constant.
    /// </summary>
    public void SetTrack(string path, Vector3[] positions, Quaternion[] rotations, Vector3[] scales)
    {
        // q and -q are the same rotation. Keeping neighbours in the same hemisphere lets playback interpolate them without a check.
        for (var i = 1; i < rotations.Length; i++)
            if (Quaternion.Dot(rotations[i - 1], rotations[i]) < 0f) rotations[i] = new Quaternion(-rotations[i].x, -rotations[i].y, -rotations[i].z, -rotations[i].w);
        // A track with the same path is replaced. The arrays are stored without copying, and the
        // sign changes above were made in the caller's rotation array.
        Tracks = [.. Tracks.Where(t => t.Path != path), new Track(path) { Positions = positions, Rotations = rotations, Scales = scales }];
        // Keyframes span one interval fewer than their number: 31 at 30 per second last 1 second.
        // The length only grows here, so replacing a long track with a short one keeps the old
        // length until SetLength is called.
        Length = Math.Max(Length, (Math.Max(Math.Max(positions.Length, rotations.Length), scales.Length) - 1) / Rate);
    }

    public void SetLength(float seconds) => Length = seconds;

    public byte[] Pack()
    {
        using var stream = new MemoryStream();
        using var to = new BinaryWriter(stream);
        to.Write(Version);
        to.Write(Length);
        to.Write((byte)Wrap);
        to.Write(Tracks.Length);
        foreach (var t in Tracks)
        {
            to.Write(t.Path);
            to.WriteAll(t.Positions);
            to.WriteAll(t.Rotations);
            to.WriteAll(t.Scales);
        }
        to.Write(Events.Count);
        foreach (var e in Events)
        {
            to.Write(e.Time);
            to.Write(e.Method);
            // The kind tells Unpack how to parse the text after it. Null, or an argument of
            // another type, gets '-' and comes back as null.
            to.Write(e.Argument switch { int => 'i', float => 'f', string => 's', _ => '-' });
            // The invariant culture lets a float such as 0.5 be read on a system that uses a
            // decimal comma.
            to.Write(Convert.ToString(e.Argument, System.Globalization.CultureInfo.InvariantCulture) ?? "");
        }
        return stream.ToArray();
    }

    /// <exception cref="InvalidDataException">The data is damaged.</exception>
    public static Clip Unpack(ReadOnlyMemory<byte> data)
    {
        using var from = PackedArrays.Reader(data);
        if (from.ReadByte() != Version) throw new InvalidDataException("its format version is not supported");
        var clip = new Clip { Length = from.ReadSingle(), Wrap = (WrapMode)from.ReadByte() };
        var count = from.ReadInt32();
        // Checked before the array is allocated, so a damaged count cannot request a huge one.
        if (count is < 0 or > 4096) throw new InvalidDataException($"the number of tracks is invalid ({count})");
        clip.Tracks = new Track[count];
        for (var i = 0; i < count; i++)
            clip.Tracks[i] = new Track(from.ReadString()) { Positions = from.ReadAll<Vector3>(), Rotations = from.ReadAll<Quaternion>(), Scales = from.ReadAll<Vector3>() };
        // Pack writes the events in list order, and AddEvent inserts after events of equal time,
        // so their order survives.
        for (var n = from.ReadInt32(); n > 0; n--)
        {
            var (time, method, kind, text) = (from.ReadSingle(), from.ReadString(), from.ReadChar(), from.ReadString());
            var invariant = System.Globalization.CultureInfo.InvariantCulture;
            clip.AddEvent(time, method, kind switch { 'i' => int.Parse(text, invariant), 'f' => float.Parse(text, invariant), 's' => text, _ => null });
        }
        return clip;
    }
}
