using Engine;

/// <summary>One kind of sprite among the floating numbers.</summary>
public class GPUBillboardBufferComboData
{
    public string name = "";
    /// <summary>On the screen, where half the height is 1. Damage stands at its hit instead.</summary>
    public Vector3 pos;
    /// <summary>Where its cells begin in the picture, and the size of one.</summary>
    public Vector2 uv, wh;
    public Vector2 size;
    /// <summary>Cells in a row of the picture.</summary>
    public int columnCount = 1;
    /// <summary>From digit to digit, as a share of the width.</summary>
    public float fontWidth = 1f;
    public float leftOffset;
    /// <summary>Seconds.</summary>
    public float life = 1f;
}

/// <summary>How floating numbers look and move. Stands in the template of that name.</summary>
public class GPUBillboardBufferData : Component
{
    /// <summary>Which numbers rise.</summary>
    public enum UpFloatEnum { BothStatic = 0, NormalUpFloat = 1, CritUpFloat = 2, BothUpFloat = 3 }

    /// <summary>Which numbers change their size along <see cref="CritCurve"/>.</summary>
    public enum CurveScaleEnum { BothNoneScale = 0, NormalScale = 1, CritScale = 2, BothScale = 3 }

    public Material? GPUBillboardMaterial;
    public GPUBillboardBufferComboData damageNumData = new(), damageLabelData = new(), moneyNumData = new(), moneyLabelData = new(), expNumData = new(),
        expLabelData = new(), comboNumData = new(), comboLabelData = new(), comboBackgroundData = new(), bonusNumData = new(), bonusLabelData = new();
    /// <summary>Seconds before a number begins to rise.</summary>
    public float damageYDirDelay = 0.4f;
    public float comboShake = 0.004f;
    public UpFloatEnum upFloatEnum = UpFloatEnum.NormalUpFloat;
    public CurveScaleEnum curveScaleEnum = CurveScaleEnum.CritScale;
    /// <summary>Over the life of a number from 0 to 1.</summary>
    public Curve CritCurve = new(), ComboAndDamageBackgroundAlphaCurve = new(), DamageLabelAlphaCurve = new(), ComboLabelScaleCurve = new(), DamageLabelShakeCurve = new();
}
