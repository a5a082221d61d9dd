/*
 * Parses a scene's map file: a header, then Width x Depth cells of 20 bytes, then the portals.
 * Read decodes the header and the portals at once, and logs the reason and returns null if a
 * length does not fit. Cells stay in the byte array until FillCell decodes one, so the array must
 * not change while this value is in use.
 */
using System.Buffers.Binary;
using System.Runtime.CompilerServices;
using System.Runtime.InteropServices;
using System.Text;
using Engine;

/// <summary>A scene's map file. All lengths in it are checked before any data is used.</summary>
readonly struct SceneMapFile
{
    const int CellSize = 20, PortalSize = 12;
    static readonly int HeaderSize = Unsafe.SizeOf<SMapFileHeader>();

    readonly byte[] data;
    public int Width { get; }
    public int Depth { get; }
    public List<SPortalUnit> Portals { get; }

    SceneMapFile(byte[] data, int width, int depth, List<SPortalUnit> portals) => (this.data, Width, Depth, Portals) = (data, width, depth, portals);

    public static SceneMapFile? Read(byte[] data)
    {
        if (data.Length < HeaderSize) return Refuse("it is shorter than its header");
        // Copies the bytes straight into the struct, so the field layout of SMapFileHeader must
        // match the file.
        var header = MemoryMarshal.Read<SMapFileHeader>(data);
        int width = header.wCx, depth = header.wCy;
        // Calculated as long because the product can exceed an int: 20000 x 20000 cells take
        // 8,000,000,000 bytes. Once the check below has passed, the offset fits an int again.
        var at = HeaderSize + (long)width * depth * CellSize;
        if (at > data.Length) return Refuse($"it is too short for {width} x {depth} cells");
        var portals = new List<SPortalUnit>();
        for (var i = 0; i < header.wPointNum; i++)
        {
            if (at + 4 > data.Length) return Refuse("its list of portals is incomplete");
            var length = BinaryPrimitives.ReadInt32LittleEndian(data.AsSpan((int)at));
            // A record is a 4-byte length, the name and 12 fixed bytes, so a 5-byte name makes 21
            // bytes. The sum is a long, so a huge length does not wrap round and pass.
            if (length < 0 || at + 4 + length + PortalSize > data.Length) return Refuse("the name of a portal has an invalid length");
            var rest = data.AsSpan((int)at + 4 + length);
            portals.Add(new SPortalUnit
            {
                szPrevScn = Encoding.UTF8.GetString(data, (int)at + 4, length),
                gpPos = new GPOINT(BinaryPrimitives.ReadInt32LittleEndian(rest), BinaryPrimitives.ReadInt32LittleEndian(rest[4..])),
                bDir = rest[8], bType = rest[9], wReserve = BinaryPrimitives.ReadUInt16LittleEndian(rest[10..]),
            });
            at += 4 + length + PortalSize;
        }
        return new SceneMapFile(data, width, depth, portals);
    }

    /// <summary>Reads a cell from the file and marks it as unoccupied.</summary>
    public void FillCell(int index, EMU cell)
    {
        // Cell 3 starts 60 bytes after the header. The index must be below Width x Depth, because
        // a larger one can land in the portal data without an error.
        var record = data.AsSpan(HeaderSize + index * CellSize, CellSize);
        cell.pos = new Vector3(BinaryPrimitives.ReadSingleLittleEndian(record), BinaryPrimitives.ReadSingleLittleEndian(record[4..]),
            BinaryPrimitives.ReadSingleLittleEndian(record[8..]));
        cell.wPlantID = BinaryPrimitives.ReadUInt16LittleEndian(record[14..]);
        cell.bAttrib = (sbyte)record[16];
        cell.wObjID = EMU.NoOwner;
    }

    static SceneMapFile? Refuse(string why)
    {
        DebugLogger.LogError("Cannot read the map file: " + why);
        return null;
    }
}
