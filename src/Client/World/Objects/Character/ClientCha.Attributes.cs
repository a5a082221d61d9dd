/*
 * Keeps a character's attributes, points, flags, side and title, and refreshes what depends on
 * them. Attribute changes go through SetChaAtb, which stores the number in iAtb and lets Apply
 * copy it to a field and update the displays. The Change methods for health, mana and rage first
 * limit the new value and then take the same path. Flags live in chaStateFlagManager, and
 * EnableFlag runs side effects only if a flag really flips between off and on.
 */
using GCGame.Table;
using static GlobalDefine;

public partial class ClientCha
{
    /// <summary>
    /// ChgAtb_Max serves as the number of attributes, so valid numbers run from 0 to one below it.
    /// </summary>
    const int AttributeCount = (int)CharAtb.ChgAtb_Max;
    const int FreeForAllLevel = 30;
    const int LeftSafePlace = 7409, InSafePlace = 7408;

    /// <summary>Attributes that are stored in fields, because they are read very often.</summary>
    sealed class PointValues
    {
        public float chaSpeed = 6f, maxHitPoint = 1600f, hitPoint = 1600f, maxManaPoint = 500f, manaPoint = 500f;
        public float maxRagePoint = 9999f, ragePoint, maxPZPoint = 100f, pzPoint, defPoint = 5f;
    }

    /// <summary>
    /// ClearDataForReuse replaces this object, which returns all points to their initial values. A
    /// reference taken from one of the properties below must not be kept across that, because it
    /// would still point into the old object.
    /// </summary>
    PointValues ofPoints = new();

    /// <summary>
    /// These properties return references, so callers can assign to them directly. Such an
    /// assignment changes neither iAtb nor a display; SetChaAtb does both.
    /// </summary>
    public ref float chaSpeed => ref ofPoints.chaSpeed;
    public ref float maxHitPoint => ref ofPoints.maxHitPoint;
    public ref float hitPoint => ref ofPoints.hitPoint;
    public ref float maxManaPoint => ref ofPoints.maxManaPoint;
    public ref float manaPoint => ref ofPoints.manaPoint;
    public ref float maxRagePoint => ref ofPoints.maxRagePoint;
    public ref float ragePoint => ref ofPoints.ragePoint;
    public ref float maxPZPoint => ref ofPoints.maxPZPoint;
    public ref float pzPoint => ref ofPoints.pzPoint;
    public ref float defPoint => ref ofPoints.defPoint;

    /// <summary>
    /// Indexed by CharAtb. It also holds attributes that have no field and no case in Apply, such
    /// as ChgAtb_AP.
    /// </summary>
    readonly int[] iAtb = new int[AttributeCount];
    int m_iGroup, m_PKMode, m_GroupID;
    ClientChaTongInfo? m_tongInfo;

    void InitAtb() => Array.Clear(iAtb);

    /// <summary>
    /// The cast turns a negative number into a huge one, so a single comparison covers both ends:
    /// -1 becomes 4294967295 and is rejected. Unknown attributes read as 0.
    /// </summary>
    public int GetChaAtb(int atb) => (uint)atb < AttributeCount ? iAtb[atb] : 0;
    public int GetChaAtb(CharAtb atb) => GetChaAtb((int)atb);
    /// <summary>
    /// The attribute counts in hundredths, so a value of 450 is a speed of 4.5.
    /// </summary>
    public float GetSpeed() => chaSpeed / 100f;

    /// <summary>Stores an attribute and applies it. Returns false if the attribute is unknown or nothing else depends on it.</summary>
    public bool SetChaAtb(int atb, int value, bool notify)
    {
        if ((uint)atb >= AttributeCount) return false;
        iAtb[atb] = value;
        // The number is already stored at this point. False therefore does not mean that it was
        // lost: GetChaAtb returns it even if Apply has no case for it.
        if (!Apply((CharAtb)atb, value))
        {
            DebugLogger.Log("clientcha set atb iType not exist");
            return false;
        }
        if (!notify || !bMainPlayer) return true;
        Scripts.RaiseUIEvent("AtbChangedManager", "OnAtbChangedHandeler", (CharAtb)atb, value);
        // The rage display needs both numbers whichever one changed. Both are read from iAtb,
        // which already contains the new one.
        if ((CharAtb)atb is CharAtb.ChgAtb_Dander or CharAtb.ChgAtb_MaxDander)
            ClientCI.ShowRage(GetChaAtb(CharAtb.ChgAtb_Dander), GetChaAtb(CharAtb.ChgAtb_MaxDander));
        return true;
    }

    bool Apply(CharAtb atb, int value)
    {
        switch (atb)
        {
            case CharAtb.ChgAtb_Level:
                chaLevel = value;
                if (value == FreeForAllLevel) UIHeadInfoHolder.RefreshPKModel(this);
                if (TargetFrame is { } frame && frame.IsSameTarget(this)) frame.ChangeTarget(this);
                return true;
            case CharAtb.ChgAtb_Profesion:
                chaProfession = value;
                return true;
            case CharAtb.ChgAtb_Sin:
                atbSin = value;
                return true;
            case CharAtb.ChgAtb_HP:
                hitPoint = value;
                ShowHitPoint();
                return true;
            case CharAtb.ChgAtb_MaxHP:
                maxHitPoint = value;
                ShowHitPoint();
                return true;
            case CharAtb.ChgAtb_MP:
                manaPoint = value;
                return true;
            case CharAtb.ChgAtb_MaxMP:
                maxManaPoint = value;
                return true;
            case CharAtb.ChgAtb_Dander:
                ragePoint = value;
                return true;
            case CharAtb.ChgAtb_MaxDander:
                maxRagePoint = value;
                return true;
            case CharAtb.ChgAtb_PZ:
                pzPoint = value;
                ShowPZPoint();
                return true;
            case CharAtb.ChgAtb_MaxPZ:
                maxPZPoint = value;
                ShowPZPoint();
                return true;
            case CharAtb.ChgAtb_SP:
                chaSpeed = value;
                // A dead character only stores the new speed; navigation is not told about it.
                if (!isDie) Navigation.SetSpeed((uint)objID, GetSpeed());
                // The partner has attributes of its own, so without this it would keep its old
                // speed when its owner becomes faster or slower.
                if (myPartner != null) myPartner.SetChaAtb((int)atb, value, false);
                return true;
            default:
                return false;
        }
    }

    /// <summary>
    /// Only fills the array. Points, displays and navigation stay as they are until SetChaAtb runs
    /// for an attribute. A shorter source leaves the remaining attributes unchanged, and the
    /// surplus of a longer one is ignored.
    /// </summary>
    public void ResetAtbs(int[] values) => Array.Copy(values, iAtb, Math.Min(values.Length, AttributeCount));

    /// <summary>
    /// Copies the main values from the ClientCI record to the character and raises the interface
    /// events. Does nothing for a character without a record.
    /// </summary>
    public void RefCurAtb()
    {
        if (clientCI is not { } data) return;
        // The maximum health comes before the health, so that the bar is drawn against the new
        // maximum when the health arrives.
        ReadOnlySpan<CharAtb> shown =
            [CharAtb.ChgAtb_MaxHP, CharAtb.ChgAtb_MaxMP, CharAtb.ChgAtb_HP, CharAtb.ChgAtb_MP, CharAtb.ChgAtb_Dander, CharAtb.ChgAtb_PZ];
        foreach (var atb in shown) SetChaAtb((int)atb, data.GetAtb(atb), true);
    }

    public void ChangeHitPoint_Client(float change)
    {
        // While damage is disabled, healing is ignored too, because both come through this method.
        if (!enableDamage) return;
        hitPoint = Changed(hitPoint, change, maxHitPoint);
        // The cast drops the fraction, and Apply writes the whole number back to hitPoint: 100
        // points and a change of -0.5 leave 99.
        SetChaAtb((int)CharAtb.ChgAtb_HP, (int)hitPoint, true);
        ShowHitPoint();
    }

    public void ChangeManaPoint_Client(float change) => SetChaAtb((int)CharAtb.ChgAtb_MP, (int)Changed(manaPoint, change, maxManaPoint), true);
    public void ChangeRagePoint_Client(float change) => SetChaAtb((int)CharAtb.ChgAtb_Dander, (int)Changed(ragePoint, change, maxRagePoint), true);

    /// <summary>
    /// Limits the result to the maximum and turns everything below 1 into 0, so a character cannot
    /// live on with a fraction of a point. With 50 points and a maximum of 100, a change of 80
    /// gives 100 and a change of -49.5 gives 0 instead of 0.5. NaN fails the comparison and also
    /// gives 0.
    /// </summary>
    static float Changed(float now, float change, float most) => MathF.Min(most, now + change) is >= 1f and var left ? left : 0f;

    /// <summary>Updates the health bars. The main player only has one in duels. Others have one on their name plate and in the target frame.</summary>
    public void ShowHitPoint()
    {
        if (bMainPlayer)
        {
            if (clientCI is { iCurScnID: 33 or 34 or 35 }) headInfoHodler?.RefreshBlood(true);
            return;
        }
        headInfoHodler?.RefreshBlood(false);
        if (TargetFrame is { } frame && frame.IsSameTarget(this)) frame.ChangeHP((int)hitPoint, (int)maxHitPoint);
    }

    public void ShowManaPoint() { }
    public void ShowRagePoint() { }

    /// <summary>
    /// Shows the health bar of whichever of the two is not the main player. Nothing happens between
    /// two other characters.
    /// </summary>
    public void CheckIsNeedShowBlood(ClientCha? other)
    {
        if (other == null || other.objID == objID) return;
        if (bMainPlayer) other.headInfoHodler?.RefreshBlood(true);
        else if (other.bMainPlayer) headInfoHodler?.RefreshBlood(true);
    }

    public void CheckIsNeedShowBlood_Client(ClientCha? other)
    {
        if (other == null || other.objID == objID) return;
        CheckIsNeedShowBlood(other);
        // When the main player is this character, the other one appears in the target frame only
        // if it is already the target. In the opposite case, this character takes over the frame
        // whatever the current target is. Both need a ShowFace of at least 1 in their table row.
        if (bMainPlayer && HasFace(other) && targetChaID == other.objID) TargetFrame?.ChangeTarget(other);
        else if (other.bMainPlayer && HasFace(this)) TargetFrame?.ChangeTarget(this);
    }

    static bool HasFace(ClientCha cha) => TableManager.GetRoleAttrByID(cha.objAttrID, 0) is { ShowFace: >= 1 };
    static TargetFrameLogic? TargetFrame => GameManager.gameManager.ActiveScene?.TargetFrameLogic;

    public bool IsEnbleFlag(RoleFlagType flag) => GetFlagStateValue(flag) != 0;

    public int GetFlagStateValue(RoleFlagType flag) => FlagOperation(flag)?.GetFlagState() ?? 0;

    /// <summary>Switches a flag. Most flags count their users, so each call has to be matched by the opposite one.</summary>
    public void EnableFlag(RoleFlagType flag, bool enable)
    {
        if (FlagOperation(flag) is not { } operation) return;
        // The state can be a count. If a flag was enabled twice, the first disabling leaves it at
        // 1 and nothing else happens; the second one brings it to 0 and runs the side effects.
        var before = operation.GetFlagState() != 0;
        var after = (enable ? operation.EnbleFlag() : operation.DisEnbleFlag()) != 0;
        if (before != after) RefreshCurrentStateByChangeFlag(flag, after);
    }

    IChaFlagOperation? FlagOperation(RoleFlagType flag)
    {
        if (chaStateFlagManager != null) return chaStateFlagManager.GetFlagOperationByType(flag);
        DebugLogger.LogWaring("IsEnableFlag ChaStateFlagManager is null");
        return null;
    }

    /// <summary>
    /// Called by EnableFlag after a flip. Losing a permission ends what it allowed: the run, the
    /// skill, the ride, the forced move or the cast. Flags without a case here need no reaction.
    /// </summary>
    void RefreshCurrentStateByChangeFlag(RoleFlagType flag, bool on)
    {
        switch (flag)
        {
            case RoleFlagType.MOVE when !on:
                StopRun();
                break;
            case RoleFlagType.USESKILL when !on:
                currMethod?.BreakMethod(false, true, true);
                break;
            case RoleFlagType.MOUNT when !on && IsOnMount():
                // IsOnMount is only true if there is a mount manager, which is why the null check
                // can be left out.
                mountManager!.MountHorse(0);
                break;
            case RoleFlagType.INSAFEPLACE when bMainPlayer:
                CentreNoticeLogic.AddNotice(on ? InSafePlace : LeftSafePlace, []);
                break;
            case RoleFlagType.FORCE_MOVE when !on:
                forceMoveParam.totalTime = 0f;
                break;
            case RoleFlagType.CANCAST when !on:
                castManager?.BreakCast(false);
                break;
            case RoleFlagType.FSBANGBEHIT:
                headInfoHodler?.RefreshFSBangMonsterHeadInfo(on ? 1 : 0);
                break;
            case RoleFlagType.HIDEWEAPON:
                if (visualManager != null) visualManager.EnableEquipVisual(EquipVisual.EQUIPVISUAL_WEAPON, !on);
                break;
        }
    }

    /// <summary>Gets or sets the side that the character is on. Neutral characters do not act on their own.</summary>
    public int GetGroup
    {
        get => m_iGroup;
        set
        {
            m_iGroup = value;
            // This works in one direction only: leaving the neutral range does not set IsDoingAI
            // again.
            if (IsNeutralNPC()) IsDoingAI = false;
        }
    }

    public bool IsNeutralNPC() => m_iGroup is >= GroupAI_NeutralBegin and <= GroupAI_NeutralEnd;
    public bool IsEnemyNPC() => m_iGroup is >= GroupAI_EnemyBegin and <= GroupAI_EnemyEnd;
    public bool IsInFightingNPC() => m_iGroup is >= GroupAI_InFightingBegin and <= GroupAI_InFightingEnd;
    /// <summary>
    /// Unlike the other ranges, this one has no upper end.
    /// </summary>
    public bool IsTongLingShiNPC() => m_iGroup > GroupAI_PlayerEnd;

    public int GetPKMode { get => m_PKMode; set => m_PKMode = value; }

    /// <summary>Gets or sets the ID of the team, or 0 for none.</summary>
    public int GetGroupID { get => m_GroupID; set => m_GroupID = value; }
    public int MonsterUID { get => monsterUID; set => monsterUID = value; }
    /// <summary>
    /// Created on first use. ClearDataForReuse drops it, so a reused character starts with an empty
    /// one.
    /// </summary>
    public ClientChaTongInfo TongInfo => m_tongInfo ??= new ClientChaTongInfo();

    /// <summary>Gets or sets the displayed name. The scene object itself is named after its ID.</summary>
    public new string Name { get => m_Name; set => m_Name = value ?? ""; }

    /// <summary>
    /// Gets or sets the title. The value is either the title itself, or a dictionary key and up to three arguments, separated by asterisks. Plain
    /// titles can contain asterisks too, because names can.
    /// </summary>
    public string Title
    {
        get => Title_;
        set
        {
            var parts = (value ?? "").Split('*');
            // The key is accepted with or without its brackets, which are put back for the lookup.
            // "#{123}*a*b" and "123*a*b" both look up 123 with the arguments a and b. "Tom*Jerry"
            // is kept as it is because its first part is not a number, and so is "123" because it
            // has no asterisk.
            var key = parts[0].StartsWith("#{", StringComparison.Ordinal) && parts[0].EndsWith('}') ? parts[0][2..^1] : parts[0];
            Title_ = parts.Length > 1 && key.Length > 0 && key.All(char.IsAsciiDigit)
                ? StrDictionary.GetClientDictionaryString($"#{{{key}}}", [.. parts.Skip(1).Take(3)]) : value ?? "";
        }
    }

    /// <summary>
    /// Measures the time since the last stop, so it is also true for that many seconds after
    /// OnWake, which sets LastStopRunTime.
    /// </summary>
    public bool IsPlayerMove(float seconds) => Engine.Clock.Now - LastStopRunTime < seconds;
    public bool IsOnMount() => mountManager is { isOnMount: true };
    public short GetSkillLevel(int skillId) => clientCI?.SkillManager.GetSkillLevel(skillId) ?? 0;
}
