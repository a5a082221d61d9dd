using System.Runtime.CompilerServices;
using System.Runtime.InteropServices;
using Engine;

/// <summary>A cell of the walk grid. Cells are squares with a side length of one unit.</summary>
public class MU
{
    public const sbyte EMU_MASK_OCCUPIED = 0x01, EMU_MASK_BldUp = 0x02, EMU_MASK_MayShoot = 0x04, EMU_MASK_TRIGGERPOINT = 0x08,
        EMU_MASK_Middle = 0x10, EMU_MASK_High = 0x20;
    public const byte EMU_MASK_USE = 0x80;

    /// <summary>The bits that remain when a cell is released. The others describe what occupied it.</summary>
    const byte FreeMask = 0xCA;

    /// <summary>The position of the cell in the world, at ground level.</summary>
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

    // These methods do nothing, because cells are blocked by the scene manager.
    public void SetNoMapPass(bool boo) { }
    public void SetEmuMask(sbyte b, sbyte type, bool boo) { }
    public void SetNoOnePass(bool boo) { }

    // X and Y are swapped, as in the map tools.
    public float GetHigh() => pos.y;
    public void SetHigh(float v) => pos.y = v;
    public float GetX() => pos.z;
    public void SetX(float v) => pos.z = v;
    public float GetY() => pos.x;
    public void SetY(float v) => pos.x = v;
}

/// <summary>A cell that stores the ID of the object occupying it.</summary>
public class EMU : MU
{
    public const ushort NoOwner = 0xFFFF;

    public ushort wObjID = NoOwner;
    public bool IsPassable => IsMapPass();
}

/// <summary>The position of a cell in the grid. Its y is z in the world.</summary>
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

    /// <summary>Whether the other cell is the same one or one of its eight neighbours.</summary>
    public readonly bool IsCloseTo(GPOINT gp) => Math.Abs(x - gp.x) <= 1 && Math.Abs(y - gp.y) <= 1;
}

/// <summary>The header of a map file. The fields have the same order as in the file.</summary>
[StructLayout(LayoutKind.Sequential, Pack = 1)]
public struct SMapFileHeader
{
    public Tag szTag;
    public float fVer;

    /// <summary>The number of cells along x and z, and the number of exits.</summary>
    public ushort wCx, wCy, wPointNum;
    public ushort wDestroyModelNum, wWaterNum, wRoleNum, wBeastieNum, wTriBlockNum;
    public Reserve wReserve;

    [InlineArray(8)]
    public struct Tag { byte first; }

    [InlineArray(6)]
    public struct Reserve { ushort first; }
}

/// <summary>An exit of a scene, as stored in the map file.</summary>
public class SPortalUnit
{
    public static readonly string szRuKouName = "wadang1\0";

    public string szPrevScn = szRuKouName;
    public GPOINT gpPos;
    public byte bDir, bType;
    public ushort wReserve;
    public string szPrevScnName = "";

    /// <summary>The number of the entrance.</summary>
    public int iRuKuo = -1;
}

public class SceneMapPathData : Singleton<SceneMapPathData>
{
    public readonly List<Vector3> PathList = [];
}
