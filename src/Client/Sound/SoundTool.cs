using Engine;
using GCGame.Table;

/// <summary>Looks up sounds in the tables.</summary>
public static class SoundTool
{
    /// <summary>Returns a random variant of the sound, or 0 if no sound should play or the row is invalid.</summary>
    public static int GetChildSoundId(int soundsId)
    {
        if (TableManager.GetSoundsByID(soundsId, 0) is not { } row) return 0;
        var variants = row.SoundGroup;
        if (variants.Length == 0 || row.ShowProbability.Length != variants.Length) return 0;
        var chosen = Draw(row.ShowProbability);
        return chosen < 0 ? 0 : GetSoundId(variants[chosen], row.PlayProbability, chosen);
    }

    /// <summary>Returns the variant if its own probability succeeds, or 0 otherwise.</summary>
    public static int GetSoundId(int soundsId, int[] szGroup, int index)
    {
        if (index >= szGroup.Length) return 0;
        if (Succeeds(szGroup[index])) return soundsId;
        DebugLogger.Log("sound id Path is null");
        return 0;
    }

    /// <param name="soundsId">The ID of a variant.</param>
    public static string? GetFullPath(int soundsId) => TableManager.GetSoundsPathByID(soundsId, 0)?.FullPathName;

    public static float GetRandPitch(int soundsId)
    {
        if (TableManager.GetSoundsByID(soundsId, 0)?.Pitch is not { Length: > 0 } pitch) return 1f;
        if (pitch.Length == 1) return pitch[0] / 100f;
        var interval = Draw(TableManager.GetSoundsByID(soundsId, 0)!.PitchProbability);
        return interval >= 0 && interval + 1 < pitch.Length ? Dice.Range(pitch[interval], pitch[interval + 1]) / 100f : 1f;
    }

    public static bool IsCanPlaySounds(int soundsId) =>
        TableManager.GetSoundsByID(soundsId, 0) is { SoundGroup.Length: 1, PlayProbability: [var chance] } && Succeeds(chance);

    /// <summary>Returns true with the given probability.</summary>
    public static bool Succeeds(int percent) => Dice.Range(1, 100) <= percent;

    /// <summary>
    /// Returns a random index, chosen according to the weights in percent. Returns -1 if none was chosen, which can happen if the weights add up to
    /// less than 99.
    /// </summary>
    static int Draw(int[] weights)
    {
        int draw = Dice.Range(1, 100), sum = 0;
        for (var i = 0; i < weights.Length; i++)
            if ((sum += weights[i]) >= draw) return i;
        return -1;
    }
}
