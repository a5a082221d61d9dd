/*
 * Photographs a row of characters, one for each entry in states, at the quality levels from
 * VeryLow to High and once more in dim light. ShowRow removes its characters after the picture, so
 * that the next row can stand in the same places. The light is dimmed last because nothing here
 * restores it.
 */
using Engine;

namespace Tour;

/// <summary>A row of characters with one buff each, as in a fight.</summary>
public sealed class BuffStation : CharacterStation
{
    const int Keeper = 101, Mossback = 201;

    static readonly int[] states = [2, 7, 8, 401, 402, 403, 65, 404, 405];

    [Fact]
    public void Each_buff_has_its_own_look()
    {
        for (var level = QualityLevel.VeryLow; level <= QualityLevel.High; level++)
        {
            EngineEffectsInterface.SetQualityLevelRunTimeData(level);
            ShowRow($"states-{level}".ToLowerInvariant());
        }
        // Simulate a dark corner.
        RenderSettings.Ambient *= 0.3f;
        RenderSettings.AmbientGround *= 0.3f;
        EngineEffectsInterface.m_SceneMainLight!.Intensity *= 0.12f;
        ShowRow("states-in-the-dark");
    }

    void ShowRow(string picture)
    {
        // Index 4 is the middle of nine, so the row reaches from -7.6 to 7.6 beside the player.
        List<ClientCha> row = [.. states.Select((_, i) => Create(i % 2 == 0 ? Keeper : Mossback, (i - 4) * 1.9f, 9f))];
        for (var i = 0; i < row.Count; i++) Give(row[i], states[i]);
        Desk.Wait(1.5);
        Desk.Shoot(picture);
        foreach (var cha in row) ObjManager.Instance.RemoveObj(cha.objID, 0f);
        Desk.Wait(0.2);
    }
}
