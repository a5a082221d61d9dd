// Stand-in: only the record of a role, and the name and sex of the one that plays.
public class LoginData
{
    public static List<PlayerRoleData> loginRoleList = [];
    public static bool m_sbIsMale;
    public static string? m_sRoleName;

    public static void UpdateRoleSexInfo() { }

    public class PlayerRoleData
    {
        /// <summary>
        /// Copies up to the shorter of the two lengths. With three values, slots 0 to 2 change and
        /// the others keep what they had; surplus values are dropped.
        /// </summary>
        public void UpdateChaEquipVisual(int[] equipVisuals) => Array.Copy(equipVisuals, chaEquipVisual, Math.Min(equipVisuals.Length, chaEquipVisual.Length));

        public ulong guid;
        public int type;
        public string name;
        public int level;
        public int ModelVisualID;
        public int WeaponID;
        public int WeaponEffectGem;
        /// <summary>
        /// The length is fixed by the enum, with one place for each slot, so both ways of filling
        /// the array stop at its end.
        /// </summary>
        public int[] chaEquipVisual = new int[(int)GlobalDefine.EquipVisual.EQUIPVISUAL_MAX];
        public uint nFashionHairColor;
        public uint nFashionEquipColor;
        public int nLingYunBuffID;
        public int nFaXiangBuffID;

        /// <summary>
        /// WeaponID and WeaponEffectGem are not among the parameters, so they stay 0 until other
        /// code sets them.
        /// </summary>
        public PlayerRoleData(ulong guid, int type, string name, int level, int modelVisualID, IReadOnlyList<ushort> equipVisuals, uint hairColor,
            uint equipColor, int lingYunBuffID, int faXiangBuffID)
        {
            (this.guid, this.type, this.name, this.level, ModelVisualID) = (guid, type, name, level, modelVisualID);
            (nFashionHairColor, nFashionEquipColor, nLingYunBuffID, nFaXiangBuffID) = (hairColor, equipColor, lingYunBuffID, faXiangBuffID);
            // Copied one by one because the source is a read-only list of ushort, not an array of
            // int. Slots beyond its end stay 0.
            for (var i = 0; i < Math.Min(equipVisuals.Count, chaEquipVisual.Length); i++) chaEquipVisual[i] = equipVisuals[i];
        }
    }
}
