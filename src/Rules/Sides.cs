using System.Numerics;

namespace Rules;

/// <summary>Where those stand who go to the same place, as friends do with the same mission: each on a side of his own, not inside the others.</summary>
public static class Sides
{
    /// <summary>Metres from one side to the next at people and at what is gathered. From the outermost one still reaches them.</summary>
    public const float AtHand = 0.7f;

    const int Columns = 5, Rows = 3;

    /// <param name="figure">His figure's number.</param>
    /// <param name="step">From one side to the next.</param>
    /// <returns>The way there from the place itself.</returns>
    public static Vector2 Of(uint figure, float step) => new Vector2((int)(figure % Columns) - Columns / 2, (int)(figure / Columns % Rows) - Rows / 2) * step;
}
