/*
 * Stores the fashion colours of hair and clothes and passes them to the material controller. Each
 * setter stores its value before the matching Confirm method applies it. Without a controller the
 * value just stays stored, and InitMaterialEffectController confirms it later. ModelVisualManager
 * also confirms both colours when a part finishes loading.
 */
using Engine;

public partial class ModelObjWLP
{
    /// <summary>
    /// Null means that no colour is set, in which case the Confirm methods reset the material
    /// parameter.
    /// </summary>
    Colour? fashionHairColor, fashionEquipColor;
    /// <summary>
    /// The setters that take a Colour and the Reset methods leave these packed values unchanged.
    /// </summary>
    uint fashionHairColorHSB, fashionEquipColorHSB;

    public uint GetFashionHairColorHSB() => fashionHairColorHSB;
    public uint GetFashionEquipColorHSB() => fashionEquipColorHSB;

    /// <summary>Sets the hair colour. From the lowest byte up, the value contains whether a colour is set, its hue, saturation and brightness.</summary>
    public void SetFashionHairColor(uint packed)
    {
        fashionHairColor = Unpack(packed);
        fashionHairColorHSB = packed;
        ConfirmFashionHairColor();
    }

    public void SetFashionHairColor(Colour colour)
    {
        fashionHairColor = colour;
        ConfirmFashionHairColor();
    }

    public void ResetFashionHairColor()
    {
        fashionHairColor = null;
        ConfirmFashionHairColor();
    }

    public void ConfirmFashionHairColor()
    {
        if (m_MaterialeffectController == null) return;
        if (fashionHairColor is { } colour) m_MaterialeffectController.SetHairColorParam(colour);
        else m_MaterialeffectController.ResetHairColorParam();
    }

    public void SetFashionEquipColor(uint packed)
    {
        fashionEquipColor = Unpack(packed);
        fashionEquipColorHSB = packed;
        ConfirmFashionEquipColor();
    }

    public void SetFashionEquipColor(Colour colour)
    {
        fashionEquipColor = colour;
        ConfirmFashionEquipColor();
    }

    public void ResetFashionEquipColor()
    {
        fashionEquipColor = null;
        ConfirmFashionEquipColor();
    }

    public void ConfirmFashionEquipColor()
    {
        if (m_MaterialeffectController == null) return;
        if (fashionEquipColor is { } colour) m_MaterialeffectController.SetClothColorParam(colour);
        else m_MaterialeffectController.ResetClothColorParam();
    }

    /// <summary>
    /// For example, 0xFF800001 has a nonzero lowest byte and gives hue 0, saturation 128/255 and
    /// brightness 1, while 0xFF800000 gives null.
    /// </summary>
    static Colour? Unpack(uint packed) =>
        (packed & 0xFF) == 0 ? null : Colour.FromHsv((packed >> 8 & 0xFF) / 255f, (packed >> 16 & 0xFF) / 255f, (packed >> 24) / 255f);
}
