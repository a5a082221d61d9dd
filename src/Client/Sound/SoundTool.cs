using Engine;
using GCGame.Table;

/// <summary>What the sound tables say. Draws go from 1 to 99, so that 99 percent is certain and 0 never happens.</summary>
public static class SoundTool
{
    /// <summary>One of the sound's variants; 0, which is none, when the draws say silence or the row is faulty.</summary>
    public static int GetChildSoundId(int soundsId)
    {
        if (TableManager.GetSoundsByID(soundsId, 0) is not { } row) return 0;
        var variants = row.SoundGroup;
        if (variants.Length == 0 || row.ShowProbability.Length != variants.Length) return 0;
        var chosen = Draw(row.ShowProbability);
        return chosen < 0 ? 0 : GetSoundId(variants[chosen], row.PlayProbability, chosen);
    }

    /// <summary>The variant, when it wins its own chance.</summary>
    public static int GetSoundId(int soundsId, int[] szGroup, int index)
    {
        if (index >= szGroup.Length) return 0;
        if (Wins(szGroup[index])) return soundsId;
        DebugLogger.Log("sound id Path is null");
        return 0;
    }

    /// <param name="soundsId">A variant.</param>
    public static string? GetFullPath(int soundsId) => TableManager.GetSoundsPathByID(soundsId, 0)?.FullPathName;

    public static float GetRandPitch(int soundsId)
    {
        if (TableManager.GetSoundsByID(soundsId, 0)?.Pitch is not { Length: > 0 } pitch) return 1f;
        if (pitch.Length == 1) return pitch[0] / 100f;
        var interval = Draw(TableManager.GetSoundsByID(soundsId, 0)!.PitchProbability);
        return interval >= 0 && interval + 1 < pitch.Length ? Dice.Range(pitch[interval], pitch[interval + 1]) / 100f : 1f;
    }

    public static bool IsCanPlaySounds(int soundsId) =>
        TableManager.GetSoundsByID(soundsId, 0) is { SoundGroup.Length: 1, PlayProbability: [var chance] } && Wins(chance);

    /// <summary>Whether a draw falls within so many percent.</summary>
    public static bool Wins(int percent) => Dice.Range(1, 100) <= percent;

    /// <summary>Where the sum of the weights reaches a draw; -1 when it never does.</summary>
    static int Draw(int[] weights)
    {
        int draw = Dice.Range(1, 100), sum = 0;
        for (var i = 0; i < weights.Length; i++)
            if ((sum += weights[i]) >= draw) return i;
        return -1;
    }
}
