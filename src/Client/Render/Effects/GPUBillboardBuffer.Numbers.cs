using Engine;

// Damage numbers, and the money and experience that the player gains. When all boards are in use, the oldest is replaced.
public static partial class GPUBillboardBuffer
{
    /// <summary>The texture cells at which the digits for damage taken and for critical hits start. The digits for normal hits start at cell 0.</summary>
    const int TakenRow = 10, CriticalRow = 20;

    public static void DisplayNumber(int num, Vector2 size, Vector3 center, Vector2 dir, Colour clr, bool IsCritical, bool IsHuiXin, bool IsBreakDef,
        DisplayNum.DisplayType displaytype)
    {
        if (!CanShow) return;
        var (data, digits, label) = (mData!, mData!.damageNumData, mData.damageLabelData);
        var count = ProcessNum(Math.Abs((long)num));
        var half = size * 0.5f;
        var width = half.x * digits.fontWidth * count;
        var motion = new Vector4(Applies((int)data.upFloatEnum, IsCritical) ? 1f : 0f, data.damageYDirDelay, Clock.SinceSceneLoad, DamageKind);
        var row = displaytype == DisplayNum.DisplayType.BEHIT ? TakenRow : IsCritical && displaytype == DisplayNum.DisplayType.HITENEMY ? CriticalRow : 0;
        for (var i = 0; i < count; i++)
        {
            var cell = Cell(digits, row + mNumArray[count - 1 - i]);
            SetBoard(NextBoard(), digits, center, i * size.x * digits.fontWidth - width, half, new Vector2(cell.x, 1f - cell.y), motion, IsCritical);
        }
        if (IsCritical)
            SetBoard(NextBoard(), label, center, -width - label.leftOffset - 1f, label.size * 0.5f, new Vector2(label.uv.x, 1f - label.uv.y), motion, follows: true);
        Show(ref mDamageActiveTime, Math.Max(label.life, digits.life));
    }

    public static void DisplayMoney(int num)
    {
        if (CanShow) DisplayGain(num, mData!.moneyNumData, mData.moneyLabelData);
    }

    public static void DisplayExp(int num)
    {
        if (CanShow) DisplayGain(num, mData!.expNumData, mData.expLabelData);
    }

    static void DisplayGain(int num, GPUBillboardBufferComboData digits, GPUBillboardBufferComboData label)
    {
        var count = ProcessNum(Math.Abs((long)num));
        var half = digits.size * 0.5f;
        var step = half.x * digits.fontWidth;
        var start = (digits.leftOffset - step * count) * 0.5f;
        var motion = new Vector4(1f, 0f, Clock.SinceSceneLoad, GainKind);
        for (var i = 0; i < count; i++)
        {
            var cell = Cell(digits, mNumArray[count - 1 - i]);
            SetBoard(NextBoard(), digits, digits.pos, start + i * step, half, new Vector2(digits.uv.x + cell.x, digits.uv.y - cell.y), motion);
        }
        SetBoard(NextBoard(), label, label.pos, start + label.leftOffset, label.size * 0.5f, label.uv, motion);
        Show(ref mDamageActiveTime, Math.Max(label.life, digits.life));
    }

    static int NextBoard()
    {
        var board = mDamageBoardIndex;
        mDamageBoardIndex = (board + 1) % MAX_DAMAGE_BUFFER_COUNT;
        return board;
    }

    /// <summary>Whether a setting applies to a hit. The setting consists of flags, 1 for normal hits and 2 for critical ones.</summary>
    static bool Applies(int choice, bool isCritical) => (choice & (isCritical ? 2 : 1)) != 0;

    /// <summary>Scales the visible damage numbers. Returns false if there are none.</summary>
    static bool ScaleDamage(GPUBillboardBufferData data, float now)
    {
        var touched = false;
        var life = data.damageNumData.life;
        for (var board = 0; board < MAX_DAMAGE_BUFFER_COUNT; board++)
        {
            var first = board * BC_VERTEX_EACH_BOARD;
            var age = now - mDirectionStartDC[first].z;
            if (age > life) continue;
            var follows = Applies((int)data.curveScaleEnum, mOriginalPosAlphaSizable[first].w > 0.01f);
            Scale(board, follows ? data.CritCurve.Evaluate(age / life) : 1f);
            touched = true;
        }
        return touched;
    }

    /// <summary>Sets the corners of a board to their original positions, scaled and then moved by an offset.</summary>
    static void Scale(int board, float factor, float x = 0f, float y = 0f)
    {
        for (var at = board * BC_VERTEX_EACH_BOARD; at < (board + 1) * BC_VERTEX_EACH_BOARD; at++)
        {
            ref var corner = ref mPosXYAlpha[at];
            ref readonly var written = ref mOriginalPosAlphaSizable[at];
            (corner.x, corner.y) = (written.x * factor + x, written.y * factor + y);
        }
    }
}
