using Engine;

namespace GCGame;

public partial class Utils
{
    const float QuarterTurn = 1.5707964f, HalfTurn = 3.1415927f, FullTurn = 6.2831855f;

    /// <summary>Converts a direction from the server, which is in radians from the x axis, to a rotation around the vertical axis.</summary>
    public static Quaternion DirServerToClient(float rad) => Quaternion.FromEuler(0f, rad * -180f / HalfTurn + 90f, 0f);
    public static float DirClientToServer(Quaternion rotate) => rotate.Euler.y * -HalfTurn / 180f + QuarterTurn;

    /// <summary>Normalises an angle to a value from 0 to 2π.</summary>
    public static float NormaliseDirection(float fDirection)
    {
        if (fDirection >= FullTurn) return Maths.Clamp(fDirection - FullTurn * (int)(fDirection / FullTurn), 0f, FullTurn);
        if (fDirection < 0f) return Maths.Clamp(fDirection + FullTurn * ((int)(-fDirection / FullTurn) + 1), 0f, FullTurn);
        return fDirection;
    }
}
