using System.Numerics;

namespace Rules;

/// <summary>Spreads out characters that walk to the same place, such as friends on the same mission, so that they do not stand inside each other.</summary>
public static class Sides
{
    /// <summary>The spacing in metres around NPCs and objects to gather. Even the outermost position is close enough to interact with them.</summary>
    public const float AtHand = 0.7f;

    const int Columns = 5, Rows = 3;

    /// <summary>Returns a character's offset from the destination.</summary>
    /// <param name="figure">The character's ID.</param>
    /// <param name="step">The spacing in metres.</param>
    public static Vector2 Of(uint figure, float step) => new Vector2((int)(figure % Columns) - Columns / 2, (int)(figure / Columns % Rows) - Rows / 2) * step;
}
