/*
 * Keeps timed lines in a list and turns them into thin quads that face the given eye position,
 * which Update rebuilds in one shared batch.
 */
namespace Engine;

/// <summary>Draws lines for debugging, all in one batch.</summary>
static class DebugLines
{
    const float Width = 0.03f;

    static readonly List<(Vector3 A, Vector3 B, Colour Colour, float Until)> lines = [];
    static DrawBatch? batch;

    public static void Add(Vector3 a, Vector3 b, Colour colour, float seconds)
    {
        // The limit stays below the 16,383 quads that a batch can hold, so Update gets four
        // corners for every line. Lines beyond it are dropped.
        if (lines.Count < 16_000) lines.Add((a, b, colour, Clock.Now + seconds));
    }

    /// <summary>Creates the geometry. Called before the cameras are drawn.</summary>
    public static void Update(Vector3 eye)
    {
        // After the last line has expired, one more pass must run to empty the batch.
        if (lines.Count == 0 && batch is not { VertexCount: > 0 }) return;
        if (batch == null) batch = new DrawBatch("lines") { Material = new Material(Shader.Find("Engine/Widget")) };
        var corners = batch.Quads(lines.Count);
        for (var i = 0; i < lines.Count; i++)
        {
            var (a, b, colour, _) = lines[i];
            var side = Vector3.Cross(b - a, a - eye).Normalised * (Width / 2f);
            var packed = colour.Packed;
            corners[i * 4] = new BatchVertex(a - side, default, packed);
            corners[i * 4 + 1] = new BatchVertex(a + side, default, packed);
            corners[i * 4 + 2] = new BatchVertex(b + side, default, packed);
            corners[i * 4 + 3] = new BatchVertex(b - side, default, packed);
        }
        // Lines expire only after they are in the geometry, so one added with 0 seconds still
        // appears once.
        lines.RemoveAll(static l => l.Until <= Clock.Now);
    }

    public static void Clear()
    {
        lines.Clear();
        batch = null;
    }
}
