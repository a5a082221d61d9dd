using Engine;

// Font styles and depths by type of plate. Some depend on whether the character is an enemy.
public partial class UIHeadInfoHolder
{
    const int NoStyle = -1;

    /// <param name="bForceUseDefaultStyle">Set to true if the default style must be used, even if the character has its own.</param>
    public int GetDefaultNameFontStyle(NameBordType nameBoardType, ref bool bForceUseDefaultStyle)
    {
        var dead = Cha.Lives(out var cha) && cha.isDie;
        switch (nameBoardType)
        {
            case NameBordType.MainPlayer or NameBordType.OtherPlayer or NameBordType.NPC when dead:
            case NameBordType.Teleport or NameBordType.Escort:
                bForceUseDefaultStyle = true;
                break;
            case NameBordType.Monster or < NameBordType.MainPlayer or > NameBordType.CollectObj:
                return NoStyle;
            default:
                bForceUseDefaultStyle = false;
                break;
        }
        return nameBoardType switch
        {
            NameBordType.MainPlayer => dead ? 15 : 1,
            NameBordType.OtherPlayer => dead ? 13 : CheckIsEnemy() ? 7 : 4,
            NameBordType.NPC => dead ? 13 : CheckIsEnemy() ? 10 : 8,
            NameBordType.Teleport => 12,
            NameBordType.Escort => 14,
            NameBordType.CollectObj => 16,
            _ => 1,
        };
    }

    /// <summary>Returns the requested style, or the default one if none is requested or the default must be used.</summary>
    int NameStyle(NameBordType type, int wanted)
    {
        var enforced = false;
        var own = GetDefaultNameFontStyle(type, ref enforced);
        return wanted > 0 && !(own > 0 && enforced) ? wanted : own;
    }

    public int GetNameDepth(NameBordType nameBoardType) => nameBoardType switch
    {
        NameBordType.MainPlayer => 42,
        NameBordType.NPC or NameBordType.Monster => 41,
        _ => 40,
    };

    public int GetDefaultTitleFontStyle(NameBordType nameBoardType) => nameBoardType switch
    {
        NameBordType.MainPlayer => 3,
        NameBordType.OtherPlayer => 6,
        NameBordType.NPC => CheckIsEnemy() ? 11 : 9,
        _ => NoStyle,
    };

    public int GetTitleDepth(NameBordType nameBoardType) => nameBoardType == NameBordType.MainPlayer ? 42 : 41;
    public int GetTongAndPostDepth(NameBordType nameBoardType) => GetTitleDepth(nameBoardType);
    public int GetDefaultTongAndPostFontStyle(NameBordType nameBoardType) => nameBoardType == NameBordType.MainPlayer ? 2 : 5;

    public bool CheckIsEnemy() => Cha.Lives(out var cha) && ClientCha.IsEnemy(ObjManager.Instance.PlayerCha, cha);
}
