namespace Rules;

/// <summary>How far skills carry their caster.</summary>
public static class Dash
{
    /// <summary>What slows a dash down may stop it at its end, but never turns it back.</summary>
    public static float Braked(float speed, float seconds, float acceleration) =>
        seconds * acceleration + speed < 0f ? -speed / seconds : acceleration;

    public static float Distance(float speed, float seconds, float acceleration) => speed * seconds + acceleration * seconds * seconds / 2f;
}
