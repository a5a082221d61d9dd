/*
 * Guides the player to the nearest monster with an arrow and drinks potions when health or mana
 * runs low. OnFrame drives both: it updates the visibility, checks the potions, calls Aim at
 * intervals to set a new goal for the arrow, and moves the arrow smoothly towards it on each
 * frame. The chosen monster is kept until it is dead or gone, or until the arrow is hidden and
 * shown again. Potions depend on the same early checks as the arrow, so they stop whenever OnFrame
 * returns before them.
 */
using Engine;
using GCGame.Table;
using Rules;
using static GlobalDefine;

// The arrow that points to the next monster, and automatic potions.
public partial class MonsterGenerator
{
    public static float HideWayPointerDistance = 10f;
    const float ArrowInterval = 0.8f, ArrowDistance = 150f, ArrowSpeed = 3f, PotionInterval = 10f;

    /// <summary>
    /// The second field is the wanted state. UpdateWayPointer copies it to the arrow itself.
    /// </summary>
    bool bNeedShowWayPointer = true, mIsShow;
    /// <summary>
    /// Holds the heap that was active when the monster was last chosen, and the percentages below
    /// which potions are used. The 80s apply until OnMainPlayerReady reads the player's own
    /// settings.
    /// </summary>
    int ActiveHeap, _hpSetting = 80, _mpSetting = 80;
    SceneObject? mwayPointer;
    ClientCha? currentPointerMonster;
    float autoTakeMedicineCD, nextUpdateTime;
    Quaternion toTarget = Quaternion.Identity;
    Vector3 toPosition;

    /// <summary>Gets or sets whether the arrow can appear. If it is disabled, automatic potions do not work either.</summary>
    public bool NeedShowWayPointer { get => bNeedShowWayPointer; set => bNeedShowWayPointer = value; }

    /// <summary>
    /// Looked up again on each access until the joystick exists, then kept.
    /// </summary>
    SceneObject? Arrow => mwayPointer != null ? mwayPointer : mwayPointer = UIJoyStick.Instance.Lives(out var joystick) ? joystick.WayPointer : null;

    public void OnMainPlayerReady()
    {
        if (ClientCI.GetClientCI() is { } data) (_hpSetting, _mpSetting) = (data.GetFlag(Potions.HealthFlag), data.GetFlag(Potions.ManaFlag));
    }

    /// <summary>Sets the player's initial health, mana and other points in scenes where the client creates the monsters.</summary>
    public void InitMainPlayerAtb()
    {
        if (!Player.Lives(out var player)) return;
        // The maxima come before the current points, so that full health and mana are not set
        // against older maxima.
        foreach (var (points, value) in (ReadOnlySpan<(CharAtb, float)>)
                 [
                     (CharAtb.ChgAtb_MaxHP, player.maxHitPoint), (CharAtb.ChgAtb_MaxMP, player.maxManaPoint),
                     (CharAtb.ChgAtb_HP, player.maxHitPoint), (CharAtb.ChgAtb_MP, player.maxManaPoint),
                     (CharAtb.ChgAtb_Dander, player.ragePoint), (CharAtb.ChgAtb_PZ, player.pzPoint),
                 ])
            player.SetChaAtb((int)points, (int)value, true);
    }

    public override void OnFrame()
    {
        if (!Player.Lives(out var player) || Arrow == null) return;
        // The second case clears mIsShow, so it skips a single frame and potions continue on the
        // next. A disabled arrow skips them on each frame.
        if (!bNeedShowWayPointer || mIsShow && (player.isDie || monsterDic.Count == 0))
        {
            ShowWayPointer(false);
            return;
        }
        UpdateWayPointer();
        UpdateTakeMedicine(player);
        if (Clock.Now >= nextUpdateTime)
        {
            // Adds to the time that was due, not to the current time, so a late frame does not
            // shift the rhythm: due at 4.0 and handled at 4.1, the next is due at 4.8.
            nextUpdateTime += ArrowInterval;
            Aim(player);
        }
        if (!Arrow.Active) return;
        // With a frame time of 0.02 the share is 0.06, so the arrow covers 6% of the remaining way
        // and slows down as it gets closer.
        var share = Clock.Delta * ArrowSpeed;
        Arrow.Transform.LocalRotation = Quaternion.Lerp(Arrow.Transform.LocalRotation, toTarget, share);
        Arrow.Transform.LocalPosition = Vector3.Lerp(Arrow.Transform.LocalPosition, toPosition, share);
    }

    public void ShowWayPointer(bool isShow)
    {
        if (Arrow == null || !Player.Lives(out var player)) return;
        // Chooses only when changing from hidden to shown. Repeated calls from Aim would otherwise
        // make the arrow jump between monsters.
        if (isShow && !mIsShow) ChooseMonster(player);
        mIsShow = isShow;
        if (!isShow) Arrow.Active = false;
    }

    void ChooseMonster(ClientCha player) => (currentPointerMonster, ActiveHeap) = (GetNearestMonster(player.Transform.Position), currentActiveHeap);

    public void UpdateWayPointer()
    {
        if (Arrow == null || !Player.Lives(out var player)) return;
        if (mIsShow && (currentPointerMonster == null || currentPointerMonster.isDie))
        {
            ChooseMonster(player);
            mIsShow = currentPointerMonster != null;
        }
        Arrow.Active = mIsShow;
    }

    void Aim(ClientCha player)
    {
        if (IsAnyNear(player)) ShowWayPointer(false);
        else if (ActiveMonsters != null && !player.isDie && currentActiveHeap == ActiveHeap) ShowWayPointer(true);
        if (!mIsShow || currentPointerMonster == null) return;
        var way = currentPointerMonster.Transform.Position - player.Transform.Position;
        // Maps the ground to the screen: x stays x, and z becomes up.
        var onScreen = new Vector3(way.x, way.z, 0f).Normalised;
        // The angle has no sign, so the side decides it below. A monster straight along x gives
        // 90, turned into -90, and puts the arrow at (150, 0); one straight along z gives 0 and
        // (0, 150).
        var angle = Vector3.Angle(onScreen, Vector3.Up);
        (toTarget, toPosition) = (Quaternion.FromEuler(0f, 0f, way.x > 0f ? -angle : angle), onScreen * ArrowDistance);
    }

    bool IsAnyNear(ClientCha player)
    {
        foreach (var info in ActiveMonsters ?? [])
            if (MonsterOf(info).Lives(out var monster) && Vector3.Distance(monster.Transform.Position, player.Transform.Position) < HideWayPointerDistance) return true;
        return false;
    }

    void UpdateTakeMedicine(ClientCha player)
    {
        if (Clock.Now <= autoTakeMedicineCD || player.isDie) return;
        // Set before the points are checked, so a check that finds nothing to drink also waits the
        // full interval.
        autoTakeMedicineCD = Clock.Now + PotionInterval;
        if (TableManager.GetDrugsByID(player.chaLevel, 0) is not { } drinks) return;
        if (IsLow(player.hitPoint, player.maxHitPoint, _hpSetting)) TakeHPMedicine(drinks.Blood);
        if (IsLow(player.manaPoint, player.maxManaPoint, _mpSetting)) TakeMPMedicine(drinks.Magic);
    }

    /// <summary>
    /// At 80 percent of 500, a potion is due below 400 but not at 400. A maximum of zero is never
    /// low.
    /// </summary>
    static bool IsLow(float has, float most, int percent) => most > 0f && has < most * (percent / 100f);

    public void TakeHPMedicine(int tValue) => Drink(CharAtb.ChgAtb_HP, tValue, static player => (player.hitPoint, player.maxHitPoint));
    public void TakeMPMedicine(int tValue) => Drink(CharAtb.ChgAtb_MP, tValue, static player => (player.manaPoint, player.maxManaPoint));

    static void Drink(CharAtb points, int value, Func<ClientCha, (float Has, float Max)> read)
    {
        if (!Player.Lives(out var player)) return;
        var (has, most) = read(player);
        // Caps the new value at the maximum, while the display shows the full amount: 450 of 500
        // plus 100 gives 500 and shows 100.
        player.SetChaAtb((int)points, (int)MathF.Min(has + value, most), false);
        player.headInfoHodler?.ShowAtbChange(value, points);
    }
}
