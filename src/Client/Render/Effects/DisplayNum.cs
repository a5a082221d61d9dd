using Engine;

/// <summary>Shows damage numbers at the point of the hit.</summary>
public static class DisplayNum
{
    public enum DisplayType
    {
        LIANJISHU = 0,
        /// <summary>A hit by the main player.</summary>
        HITENEMY = 1,
        /// <summary>A hit on the main player, or on the character that the camera follows.</summary>
        BEHIT = 2,
    }

    const float DefaultSize = 0.6f;

    public static void Display(int val, bool IsCritical, bool IsHuiXin, bool IsBreakDef, DisplayType displaytype, Vector3 tarpos, bool bMp = false)
    {
        if (!PlayerPreferenceData.BShowNoticeUI) return;
        var size = Vector2.One * (IsCritical || IsHuiXin ? 1f : DefaultSize);
        GPUBillboardBuffer.DisplayNumber(val, size, tarpos, new Vector2(0f, 1f), Colour.White, IsCritical, IsHuiXin, IsBreakDef, displaytype);
    }

    public static void Display(int val, bool IsCritical, bool IsHuiXin, bool IsBreakDef, DisplayType displaytype, Vector3 tarpos, Vector2 moveDir, bool bMp = false) =>
        Display(val, IsCritical, IsHuiXin, IsBreakDef, displaytype, tarpos, bMp);
}
