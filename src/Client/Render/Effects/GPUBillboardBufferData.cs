using Engine;

/// <summary>The appearance of one kind of sprite among the floating numbers.</summary>
public class GPUBillboardBufferComboData
{
    public string name = "";
    /// <summary>The position on the screen, in units of half the screen's height. Not used for damage, which appears at the hit.</summary>
    public Vector3 pos;
    /// <summary>The position of the first cell in the texture, and the size of a cell.</summary>
    public Vector2 uv, wh;
    public Vector2 size;
    /// <summary>The number of cells in a row of the texture.</summary>
    public int columnCount = 1;
    /// <summary>
    /// The distance between two digits. For damage, it is relative to the width of a digit, and for gains and the combo counter, to half the width.
    /// For the damage bonus, it is absolute.
    /// </summary>
    public float fontWidth = 1f;
    public float leftOffset;
    /// <summary>The lifetime of a sprite in seconds.</summary>
    public float life = 1f;
}

/// <summary>The appearance and movement of floating numbers. It is loaded from the template of the same name.</summary>
public class GPUBillboardBufferData : Component
{
    /// <summary>Which numbers float upwards.</summary>
    public enum UpFloatEnum { BothStatic = 0, NormalUpFloat = 1, CritUpFloat = 2, BothUpFloat = 3 }

    /// <summary>Which numbers are scaled by <see cref="CritCurve"/>.</summary>
    public enum CurveScaleEnum { BothNoneScale = 0, NormalScale = 1, CritScale = 2, BothScale = 3 }

    public Material? GPUBillboardMaterial;
    public GPUBillboardBufferComboData damageNumData = new(), damageLabelData = new(), moneyNumData = new(), moneyLabelData = new(), expNumData = new(),
        expLabelData = new(), comboNumData = new(), comboLabelData = new(), comboBackgroundData = new(), bonusNumData = new(), bonusLabelData = new();
    /// <summary>The delay in seconds before a number starts to rise.</summary>
    public float damageYDirDelay = 0.4f;
    public float comboShake = 0.004f;
    public UpFloatEnum upFloatEnum = UpFloatEnum.NormalUpFloat;
    public CurveScaleEnum curveScaleEnum = CurveScaleEnum.CritScale;
    /// <summary>Curves over the lifetime of a number, from 0 to 1.</summary>
    public Curve CritCurve = new(), ComboAndDamageBackgroundAlphaCurve = new(), DamageLabelAlphaCurve = new(), ComboLabelScaleCurve = new(), DamageLabelShakeCurve = new();
}
