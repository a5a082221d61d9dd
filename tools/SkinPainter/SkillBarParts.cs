using SkiaSharp;
using static SkinPainter.Brush;
using static SkinPainter.Palette;

namespace SkinPainter;

/// <summary>Images on and around the buttons of the skill bar.</summary>
static class SkillBarParts
{
    /// <summary>The fraction of the rage ring that the skill bar always shows as filled, even if there is no rage. Nothing is drawn there.</summary>
    const float HiddenShare = 0.367f;
    const int ReadyFrames = 9;

    public static void Draw(Sheet sheet)
    {
        sheet.Add("key_cap", 44, 44, KeyCap, 14);
        sheet.Add("rage_ring", 208, 208, RageRing);
        sheet.Add("finisher_glow", 256, 256, c => { c.Line(Disc(128, 128, 74), Hex(0xFF8A1E).Fade(0.75f), 44f, 16f); c.Line(Disc(128, 128, 72), Hex(0xFFB545), 16f, 6f); });
        sheet.Add("skill_poor", 128, 128, c => c.Fill(Disc(64, 64, 52), Hex(0x2B3A58).Fade(0.74f)));
        sheet.Add("skill_shut", 128, 128, c => c.Fill(Disc(64, 64, 52), Mix(RedDeep, LacquerDeep, 0.45f).Fade(0.72f)));
        for (var frame = 0; frame < ReadyFrames; frame++)
        {
            var at = frame / (float)ReadyFrames;
            sheet.Add($"ready_{frame}", 160, 160, c => Ready(c, at));
        }
    }

    static void KeyCap(SKCanvas c)
    {
        var r = Whole(44, 44, 4f);
        c.Fill(Box(r, 9f), SKColors.Black.Fade(0.5f), 2f);
        c.Fill(Box(r, 9f), Down(r, LacquerLight, LacquerDeep));
        c.Line(Box(r.Inset(1f), 8f), Down(r, GoldLight.Fade(0.9f), GoldDark.Fade(0.9f)), 2f);
    }

    /// <summary>
    /// Draws the rage ring. It is white so that the skill bar can tint it. The skill bar uses it twice: as a full ring for the groove, and partly
    /// filled for the rage.
    /// </summary>
    static void RageRing(SKCanvas c)
    {
        using var ring = new SKPath();
        // Draw clockwise from the top, because the skill bar fills the ring in this direction.
        ring.AddArc(new SKRect(12, 12, 196, 196), HiddenShare * 360f - 80f, (1f - HiddenShare) * 360f - 20f);
        // A nearly invisible full circle. Without it, packing would trim the image and move the centre of the ring.
        c.Line(Disc(104, 104, 92), SKColors.White.Fade(0.02f), 13f);
        c.Line(ring, SKColors.White.Fade(0.55f), 13f, 3f);
        c.Line(ring, SKColors.White, 7f);
    }

    /// <summary>Draws one frame of the "skill ready" animation: a ring that widens and fades, and a brief flash on the whole button.</summary>
    static void Ready(SKCanvas c, float at)
    {
        var left = 1f - at;
        c.Fill(Disc(80, 80, 45), GoldShine.Fade(0.75f * left * left * left), 3f);
        var ring = Disc(80, 80, 47f + 22f * (1f - left * left));
        c.Line(ring, GoldLight.Fade(left), 12f * left + 2f, 4f);
        c.Line(ring, SKColors.White.Fade(left), 5f * left + 1f);
    }
}
