using System.Runtime.CompilerServices;
using System.Runtime.InteropServices;
using Engine;

/// <summary>One cell of the walk grid: a square of one unit.</summary>
public class MU
{
    public const sbyte EMU_MASK_OCCUPIED = 0x01, EMU_MASK_BldUp = 0x02, EMU_MASK_MayShoot = 0x04, EMU_MASK_TRIGGERPOINT = 0x08,
        EMU_MASK_Middle = 0x10, EMU_MASK_High = 0x20;
    public const byte EMU_MASK_USE = 0x80;

    /// <summary>What stays when a cell is given up: all but the bits of who and what stood on it.</summary>
    const byte FreeMask = 0xCA;

    /// <summary>The node's place in the world; y is the ground there.</summary>
    public Vector3 pos;
    public ushort wPlantID;
    public sbyte bAttrib;

    public bool IsMapPass() => (bAttrib & EMU_MASK_OCCUPIED) == 0;

    public static bool IsOccupied(sbyte b) => (b & EMU_MASK_OCCUPIED) != 0;
    public static bool IsUse(sbyte b) => ((byte)b & EMU_MASK_USE) != 0;
    public static bool IsOnlyUse(sbyte b) => (byte)b == EMU_MASK_USE;
    public static bool IsEmuMask(sbyte b, sbyte type) => (b & type) != 0 && IsUse(b);

    public static sbyte Occupy(sbyte b, bool boo)
    {
        if (boo) return (sbyte)((byte)b | EMU_MASK_USE | (byte)EMU_MASK_OCCUPIED);
        var free = (byte)((byte)b & FreeMask);
        return free == EMU_MASK_USE ? (sbyte)0 : (sbyte)free;
    }

    public void SetAttrib(sbyte b) => bAttrib = b;
    public void SetAttribOR(sbyte b) => bAttrib |= b;

    // Cells are blocked through the scene manager: these change nothing.
    public void SetNoMapPass(bool boo) { }
    public void SetEmuMask(sbyte b, sbyte type, bool boo) { }
    public void SetNoOnePass(bool boo) { }

    // The two ground axes are crossed, as the map's own tools name them.
    public float GetHigh() => pos.y;
    public void SetHigh(float v) => pos.y = v;
    public float GetX() => pos.z;
    public void SetX(float v) => pos.z = v;
    public float GetY() => pos.x;
    public void SetY(float v) => pos.x = v;
}

/// <summary>A cell that knows who holds it.</summary>
public class EMU : MU
{
    public const ushort NoOwner = 0xFFFF;

    public ushort wObjID = NoOwner;
    public bool IsPassable => IsMapPass();
}

/// <summary>A cell's place in the grid; y is the world's z.</summary>
public struct GPOINT(int x0, int y0)
{
    public int x = x0, y = y0;

    public readonly int X() => x;
    public readonly int Y() => y;
    public readonly int RefX() => x;
    public readonly int RefY() => y;
    public readonly int GetX() => x;
    public readonly int GetY() => y;
    public void SetX(int value) => x = value;
    public void SetY(int value) => y = value;

    public GPOINT Set(int x0, int y0)
    {
        (x, y) = (x0, y0);
        return this;
    }

    /// <summary>The same cell or one of its eight neighbours.</summary>
    public readonly bool IsCloseTo(GPOINT gp) => Math.Abs(x - gp.x) <= 1 && Math.Abs(y - gp.y) <= 1;
}

/// <summary>How a map file begins, field by field.</summary>
[StructLayout(LayoutKind.Sequential, Pack = 1)]
public struct SMapFileHeader
{
    public Tag szTag;
    public float fVer;

    /// <summary>Cells along x and z, and ways out of the scene.</summary>
    public ushort wCx, wCy, wPointNum;
    public ushort wDestroyModelNum, wWaterNum, wRoleNum, wBeastieNum, wTriBlockNum;
    public Reserve wReserve;

    [InlineArray(8)]
    public struct Tag { byte first; }

    [InlineArray(6)]
    public struct Reserve { ushort first; }
}

/// <summary>A way out of the scene, as the map file records it.</summary>
public class SPortalUnit
{
    public static readonly string szRuKouName = "wadang1\0";

    /// <summary>The scene that it leads from.</summary>
    public string szPrevScn = szRuKouName;
    public GPOINT gpPos;
    public byte bDir, bType;
    public ushort wReserve;
    public string szPrevScnName = "";

    /// <summary>Number of the entrance.</summary>
    public int iRuKuo = -1;
}

public class SceneMapPathData : Singleton<SceneMapPathData>
{
    public readonly List<Vector3> PathList = [];
}
