/*
 * Shows the chosen race and gender and reacts to the pointer. StartProfessionPreviewRoutin sets
 * the race and picks the gender, and SwitchSex then swaps models and cameras, queues the entrance
 * animation, plays the sounds and updates m_ChooseIndex, from which the creation request takes its
 * role. After that OnFixedStep drives everything: it reads the pointer, counts down the delayed
 * details and changes to the idle camera when the entrance ends. A click on the figure moves it
 * between Near and Far, while a drag does not.
 */
using Engine;
using WidgetKit;

// The character's model, voice and animations.
public partial class RoleCreateController
{
    /// <summary>One race and gender, with its index among all choices, the sound of its entrance and its voice.</summary>
    readonly record struct Figure(int Index, int Sound, int Voice);

    /// <summary>
    /// The two standing clips belong to the poses Near and Far. Approach leads from Far to Near,
    /// and StepBack leads from Near to Far.
    /// </summary>
    const string Enter = "chuchang_01", StandNear = "chuchang_02", StandFar = "chuchang_03", Approach = "chuchang03to02", StepBack = "chuchang02to03";
    const int Near = 2, Far = 3;
    const float SelectVolume = 0.4f;

    /// <summary>Layers that contain widgets.</summary>
    const int WidgetLayers = 1 << 13 | 1 << 19 | 1 << 8 | 1 << 15;

    /// <summary>
    /// Index selects the entry in roleAttrIDIndex and in chuchuangSoundIDList, so the values 0 to
    /// 13 must stay unique and match the order there. A male XianZu has index 5, and
    /// roleAttrIDIndex[5] is role 7, which the selection window also shows in the XianZu scene.
    /// </summary>
    static readonly (string Race, Figure Male, Figure Female)[] figures =
    [
        ("XianZu", new(5, 354, 739), new(1, 263, 740)),
        ("YouXia", new(7, 355, 737), new(3, 356, 738)),
        ("RenZu", new(0, 261, 733), new(4, 352, 734)),
        ("YaoZu", new(2, 262, 735), new(6, 353, 736)),
        ("wuzun", new(8, 878, 880), new(9, 879, 881)),
        ("FeiYu", new(10, 915, 913), new(11, 916, 914)),
        ("QuanShi", new(12, 952, 950), new(13, 953, 951)),
    ];

    NewPlayerSceneInfo? Preview => m_LoginInLogic != null ? m_LoginInLogic.PreviewOf(m_strChooseRole) : null;

    public void StartProfessionPreviewRoutin(string race)
    {
        if (string.IsNullOrEmpty(race)) return;
        // The entrance ends in StandNear, so the pose starts as Near.
        animationState = Near;
        m_strChooseRole = race;
        if (m_LoginInLogic != null) m_LoginInLogic.CreateRoleClick(race);
        if (!Preview.Lives(out var preview)) return;
        // A gender that the player picked is kept across races. Otherwise the scene's default
        // applies, and null tells SwitchSex that this is not the player's choice.
        if (m_isManual ? m_isMale : preview.m_DefaultSex == NewPlayerSceneInfo.PlayerSex.Male) SwitchMale(null);
        else SwitchFemale(null);
        SetSwtichSex(m_isMale);
        // Repeated here because SwitchSex returns early when this race and gender are already
        // shown, which leaves the cameras and the collider as they were.
        SetTouchable(false);
        m_CurrentIdleCamera.SetShown(false);
        m_CurrentCreateCamera.SetShown(true);
        UpdateProDetailSprite(m_strChooseRole, true);
    }

    /// <summary>
    /// Shows the description of the race and marks its button. Descriptions are matched without
    /// regard to case, but button names must contain the race exactly as written.
    /// </summary>
    void UpdateProDetailSprite(string race, bool withSound)
    {
        if (m_ProfessionDetail == null || m_CharSelectRoot == null) return;
        Transform details = m_ProfessionDetail.Transform, buttons = m_CharSelectRoot.Transform;
        for (var i = 0; i < details.ChildCount; i++)
        {
            var detail = details.Child(i).Object;
            detail.Active = detail.Name.Contains(race, StringComparison.OrdinalIgnoreCase);
        }
        for (var i = 0; i < buttons.ChildCount; i++)
        {
            var button = buttons.Child(i);
            var isChosen = button.Object.Name.Contains(race, StringComparison.Ordinal);
            if (button.Find("select").Lives(out var mark)) mark.Object.Active = isChosen;
            if (button.Object.Get<Sprite>().Lives(out var sprite)) sprite.Enabled = !isChosen;
            if (withSound && m_SelectCharSound != null && Camera.Main.Lives(out var ear))
                AudioSource.PlayAt(m_SelectCharSound, ear.Transform.Position, SelectVolume);
        }
    }

    /// <param name="isManual">Any value other than null if the player requested the change.</param>
    public void SwitchMale(object? isManual) => SwitchSex(true, isManual);
    public void SwitchFemale(object? isManual) => SwitchSex(false, isManual);

    // Called by the window's two gender buttons.
    public void SwitchMale() => SwitchSex(true, true);
    public void SwitchFemale() => SwitchSex(false, true);

    void SwitchSex(bool toMale, object? isManual)
    {
        // Both must match, because a new race with the same gender still needs its own figure. The
        // setter of Choices empties old_strChooseRole to force a new display.
        var isShown = m_isMale == toMale && old_strChooseRole == m_strChooseRole;
        if (isShown || !Preview.Lives(out var preview)) return;
        // Later changes of race then keep this gender instead of the scene's default.
        if (isManual is not null) m_isManual = true;
        var sounds = GameManager.gameManager.SoundManager;
        if (sounds != null) sounds.StopAllSoundEffect();
        m_isMale = toMale;
        ShowFigure(preview);
        if (Animation.Lives(out var clips))
        {
            // Stop the animation first. An interrupted entrance would otherwise continue from where it stopped.
            clips.Stop();
            clips.Play(Enter);
            clips.Queue(StandNear, QueueMode.AfterOthers, 0.3f);
        }
        var race = Array.Find(figures, known => m_strChooseRole.Contains(known.Race, StringComparison.Ordinal));
        // If no race matches, Find returns an empty tuple whose Race is null. The index and sounds
        // are then left alone.
        if (race.Race is not null)
        {
            var figure = toMale ? race.Male : race.Female;
            m_ChooseIndex = figure.Index;
            if (sounds != null)
            {
                sounds.PlaySoundEffect(figure.Sound, 1f);
                // Keeps the ID of the playing voice, so that StopSoundChuChangEffect can stop it
                // later.
                chuchuangSoundIDList[figure.Index] = sounds.PlaySoundEffect(figure.Voice, 1f);
            }
        }
        SetTouchable(false);
        // The order matters. The typed name is saved first, and SetRandomNameToInput then leaves
        // it in place. A random name is replaced by one for the new gender if the list is empty.
        KeepTypedName();
        SetRandomNameToInput();
        old_strChooseRole = m_strChooseRole;
    }

    /// <summary>
    /// NewPlayer1 is the female figure and NewPlayer2 the male one. The other gender's cameras are
    /// switched off, and the fields for the current model and cameras are pointed at the chosen
    /// set, which UpdateAnimation and SetTouchable work on.
    /// </summary>
    void ShowFigure(NewPlayerSceneInfo preview)
    {
        preview.NewPlayer1.SetShown(!m_isMale);
        preview.NewPlayer2.SetShown(m_isMale);
        preview.ChooseCamera.SetShown(false);
        preview.SceneIdleCamera1.SetShown(false);
        preview.SceneIdleCamera2.SetShown(false);
        (m_isMale ? preview.SceneCamera : preview.SceneCamera2).SetShown(false);
        (m_currentModel, m_CurrentIdleCamera, m_CurrentCreateCamera) = m_isMale
            ? (preview.NewPlayer2, preview.SceneIdleCamera2, preview.SceneCamera2)
            : (preview.NewPlayer1, preview.SceneIdleCamera1, preview.SceneCamera);
        LoginUILogic.ResetRotations(preview);
        m_CurrentCreateCamera.SetShown(true);
    }

    ClipPlayer? Animation => Preview.Lives(out var preview) ? m_isMale ? preview.m_CameraAni1 : preview.m_CameraAni2 : null;

    public void SetSwtichSex(bool isMale)
    {
        m_isMale = isMale;
        if (btnMale != null) btnMale.Set(isMale, false);
        if (btnFeMale != null) btnFeMale.Set(!isMale, false);
    }

    public bool IsMaleIndex(int index) => m_isMale;

    /// <summary>
    /// With its collider off, the figure cannot be hit by the ray of a click. It is turned off for
    /// the entrance, and ReadPointer turns it on again afterwards.
    /// </summary>
    void SetTouchable(bool on)
    {
        if (m_currentModel != null && m_currentModel.Get<BoxCollider>().Lives(out var body)) body.Enabled = on;
    }

    public void StopSoundChuChangEffect()
    {
        if (!GameManager.gameManager.SoundManager.Lives(out var sounds)) return;
        foreach (var id in chuchuangSoundIDList) sounds.StopSoundEffectByGlobalID(id);
    }

    public override void OnFixedStep()
    {
        ReadPointer();
        // Fires once, because the value is no longer positive afterwards. With a delay of 0.05 and
        // steps of 0.02, the details appear in the third step.
        if (m_showProDetailDelay > 0f && (m_showProDetailDelay -= Clock.FixedDelta) <= 0f) ShowProDetail();
        UpdateAnimation();
    }

    /// <summary>Distinguishes drags, which rotate the character, from clicks, which make it move.</summary>
    void ReadPointer()
    {
        if (InputState.Touches.Count == 0) return;
        var touch = InputState.Touches[0];
        // The end of a touch clears isDrag, so the earlier value is needed to tell a finished drag
        // from a click. Began, Moved and Ended give false, true and false, and wasDrag is true at
        // the end, so the figure does not move.
        var wasDrag = isDrag;
        isDrag = touch.Phase is TouchPhase.Moved || isDrag && touch.Phase is not (TouchPhase.Began or TouchPhase.Ended);
        // Comes after the drag state is updated, so that the state stays correct while the finger
        // is over a widget.
        if (m_LoginInLogic == null || IsClickOnUI(touch.Position)) return;
        if (!m_LoginInLogic.IsPlayingChuChangAni()) SetTouchable(true);
        if (touch.Phase == TouchPhase.Ended && !wasDrag && !m_LoginInLogic.IsPlayingIdleAni()) ProcessChooseRole3D(touch.Position);
    }

    public bool IsClickOnUI(Vector2 screenPos) =>
        UIManager.Instance.Lives(out var windows) && windows.UICamera.Lives(out var camera) && Physics.Ray(camera.Camera.ScreenRay(screenPos), mask: WidgetLayers);

    /// <summary>
    /// Uses the idle camera that is showing the figure, since the ray must start from the view the
    /// player clicked in.
    /// </summary>
    void ProcessChooseRole3D(Vector2 position)
    {
        if (m_LoginInLogic == null || !m_LoginInLogic.ChosenPreview(out var preview, out var isFirst)) return;
        var shown = isFirst ? preview.SceneIdleCamera2 : preview.SceneIdleCamera1;
        if (shown != null && shown.Get<Camera>().Lives(out var camera) && Physics.Ray(camera.ScreenRay(position))) PlayProfessionAnimation(m_strChooseRole);
    }

    public void PlayProfessionAnimation(string race)
    {
        if (string.IsNullOrEmpty(race) || !Animation.Lives(out var clips)) return;
        // The pose is 0 until a race has been shown, and clicks do nothing then.
        if (animationState is not (Near or Far)) return;
        var goesBack = animationState == Near;
        // Changes as soon as the movement starts, so another click during it requests the way
        // back.
        animationState = goesBack ? Far : Near;
        clips.Play(goesBack ? StepBack : Approach);
        clips.Queue(goesBack ? StandFar : StandNear);
    }

    /// <summary>Switches to the idle camera after the character's entrance. Some characters also have an effect when they step closer.</summary>
    void UpdateAnimation()
    {
        if (m_LoginInLogic == null || Instance() == null) return;
        // Checked in every step but acts once for each entrance, because the idle camera is active
        // afterwards.
        if (m_currentModel != null && m_CurrentIdleCamera != null && !m_CurrentIdleCamera.Active && !m_LoginInLogic.IsPlayingChuChangAni())
        {
            m_CurrentCreateCamera.SetShown(false);
            m_CurrentIdleCamera.SetShown(true);
        }
        ShowEffect("XianZu", static preview => preview.NewPlayer1, m_LoginInLogic.m_SanXianEffect1);
        ShowEffect("YaoZu", static preview => preview.NewPlayer2, m_LoginInLogic.m_NvYaoEffect1);
    }

    /// <summary>
    /// Turns the effect on while the figure of this race plays Approach in a visible scene. An
    /// effect that is already active is left alone, so it is not started again in each step. The
    /// caller has checked m_LoginInLogic.
    /// </summary>
    void ShowEffect(string race, Func<NewPlayerSceneInfo, SceneObject?> figureOf, SceneObject? effect)
    {
        if (effect == null || effect.Active || !m_LoginInLogic!.PreviewOf(race).Lives(out var preview) || preview.SceneRoot is not { Active: true }) return;
        if (figureOf(preview).Lives(out var figure) && figure.GetInTree<ClipPlayer>().Lives(out var clips) && clips.IsPlaying(Approach)) effect.Active = true;
    }
}
