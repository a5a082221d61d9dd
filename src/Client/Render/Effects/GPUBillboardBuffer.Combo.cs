using Engine;

// The combo counter and its damage bonus. Every digit and label has its own board.
public static partial class GPUBillboardBuffer
{
    const int ComboBackground = MAX_DAMAGE_BUFFER_COUNT, ComboLabel = ComboBackground + 1, BonusLabel = ComboLabel + 1;
    const int ComboDigits = MAX_DAMAGE_BUFFER_COUNT + MAX_BUFFER_COUNT_EXTRA, BonusDigits = ComboDigits + MaxComboDigits;
    const int MaxComboDigits = 4, MaxBonusDigits = 3;

    /// <param name="damageNum">The damage bonus as a percentage.</param>
    public static void DisplayComboDamage(int comboNum, int damageNum, Colour clr)
    {
        if (!CanShow || comboNum <= 0) return;
        var data = mData!;
        var now = Clock.SinceSceneLoad;
        for (var board = ComboBackground; board < Boards; board++) Start(board, board < ComboDigits ? now : LongAgo);
        var motion = new Vector4(0f, 0f, now, ComboKind);
        ShowCombo(data.comboNumData, comboNum, motion);
        ShowBonus(data.bonusNumData, damageNum, motion);
        Show(ref mComboActiveTime, Math.Max(data.comboLabelData.life, data.bonusNumData.life));
    }

    static void ShowCombo(GPUBillboardBufferComboData look, int num, Vector4 motion)
    {
        var count = ProcessNum(Math.Min(num, 9999));
        var half = look.size * 0.5f;
        var step = half.x * look.fontWidth;
        for (var i = 0; i < count; i++)
            SetBoard(ComboDigits + i, look, Anchor(look), step * (i - count), half, new Vector2(look.wh.x * mNumArray[count - 1 - i], look.wh.y), motion);
    }

    static void ShowBonus(GPUBillboardBufferComboData look, int num, Vector4 motion)
    {
        var count = Math.Min(ProcessNum(num), MaxBonusDigits);
        for (var i = 0; i <= count; i++)
        {
            // The cell after the last digit contains the percent sign.
            var cell = i < count ? Cell(look, mNumArray[count - 1 - i]) : new Vector2(look.wh.x * look.columnCount, look.wh.y);
            SetBoard(BonusDigits + i, look, Anchor(look), look.fontWidth * i, look.size * 0.5f, new Vector2(look.uv.x + cell.x, look.uv.y - cell.y), motion);
        }
    }

    static Vector3 Anchor(GPUBillboardBufferComboData look) => look.pos + new Vector3(look.leftOffset, 0f, 0f);

    /// <summary>
    /// Writes the background and the labels, whose contents are the same for every combo. In their settings, <c>size</c> is half the width and
    /// height.
    /// </summary>
    static void SetupComboFrame(GPUBillboardBufferData data)
    {
        Frame(ComboBackground, data.comboBackgroundData);
        Frame(ComboLabel, data.comboLabelData);
        Frame(BonusLabel, data.bonusLabelData);

        static void Frame(int board, GPUBillboardBufferComboData look) =>
            SetBoard(board, look, look.pos, 0f, look.size, look.uv, new Vector4(0f, 0f, LongAgo, ComboKind));
    }

    static void Start(int board, float time)
    {
        for (var at = board * BC_VERTEX_EACH_BOARD; at < (board + 1) * BC_VERTEX_EACH_BOARD; at++) mDirectionStartDC[at].z = time;
    }

    static void AnimateCombo(GPUBillboardBufferData data, float now)
    {
        var progress = 1f - (mComboActiveTime - now) / data.comboNumData.life;
        var (frame, digits) = (data.ComboAndDamageBackgroundAlphaCurve.Evaluate(progress), data.DamageLabelAlphaCurve.Evaluate(progress));
        var size = data.ComboLabelScaleCurve.Evaluate(progress);
        var shake = data.DamageLabelShakeCurve.Evaluate(progress) * data.comboShake;
        var (x, y) = (Shake(shake), Shake(shake));
        Fade(ComboBackground, frame);
        Fade(BonusLabel, frame);
        Scale(BonusLabel, 1f, x, y);
        for (var board = ComboDigits; board < Boards; board++)
        {
            Fade(board, digits);
            if (board < BonusDigits) Scale(board, size);
            else Scale(board, 1f, x, y);
        }
    }

    /// <summary>
    /// Returns a random offset of up to <paramref name="max"/> in either direction. Uses <c>Random</c> instead of <c>Dice</c> so that a visual effect
    /// does not change the game's sequence of random numbers.
    /// </summary>
    static float Shake(float max) => (Random.Shared.NextSingle() * 2f - 1f) * max;

    static void Fade(int board, float alpha)
    {
        for (var at = board * BC_VERTEX_EACH_BOARD; at < (board + 1) * BC_VERTEX_EACH_BOARD; at++) mPosXYAlpha[at].z = alpha;
    }
}
