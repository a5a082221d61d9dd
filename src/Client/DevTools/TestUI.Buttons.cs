/*
 * Draws a column of test buttons and runs the action of each one that is clicked. Button draws and
 * reports the click in the same call, so the order of the statements is also the layout. Text
 * fields return their new content, which must be stored again for typed letters to stay. The
 * helpers that look up scene objects by name do nothing when the object is absent.
 */
using Engine;

// The column of buttons on the left.
public partial class TestUI
{
    const float ButtonHeight = 20f, ButtonWidth = 150f, ComboWidth = 126f, FadeSeconds = 2f;
    const int MaxLetters = 25, SkillFrameRate = 25;

    public override void OnDevPage()
    {
        if (Button("EnableDamage:" + GlobalDefine.enableDamage))
        {
            GlobalDefine.enableDamage = !GlobalDefine.enableDamage;
            // This is the method of TestUI, which swaps the look of the player's equipment, and
            // not the ChangeModel of the character used further down.
            ChangeModel();
        }
        if (Button("Combo", ComboWidth)) Scripts.CallModule("StoryDialogLogic", "ShowStory", StoryOfCombo);
        if (Button("ReloadScene"))
        {
            // Navigation is ended before the scene is loaded again, since OnWake adds a new one.
            Navigation.GameEnd();
            Engine.Scenes.Load(SceneName);
        }
        if (Button("EnableDebugLogger:" + DebugLogger.isDebug)) DebugLogger.isDebug = !DebugLogger.isDebug;
        if (Button("GenerateNPC")) GenerateNPC();
        // Works as a toggle: with a mount ID of 1 or more it passes 0, otherwise TestMount.
        if (Button("OnMount") && Player.Lives(out var rider)) rider.mountManager?.MountHorse(rider.mountManager.mountID >= 1 ? 0 : TestMount);
        if (Button("AddTorque"))
            foreach (var body in Bodies()) body.Spin += new Vector3(force, 0f, 0f);
        intputRoleAttrID = Gui.TextField(intputRoleAttrID, MaxLetters, ButtonWidth);
        if (Button(Captions.Of("生成敵人"))) SpawnEnemy();
        intputChangeModelRoleID = Gui.TextField(intputChangeModelRoleID, MaxLetters, ButtonWidth);
        // Text that is not a number becomes 0 in Number, and that is then passed as the model ID.
        if (Button("ChangeModel") && Player.Lives(out var changing)) changing.ChangeModel(Number(intputChangeModelRoleID));
        // The pattern matches only a list whose last entry is not null, so an empty list is
        // skipped and the latest change is undone first.
        if (Button("ChangeModelBack") && Player.Lives(out var changed) && changed.changeModelList is [.., { } last]) changed.ChangeModelBack(last.changeModelID);
        if (Button("Alpha")) Fade();
        if (Button("Restart effects")) StartRow();
        if (Button("Next camera")) SwitchToNextCamera();
        if (Button("Black screen") && Camera.Main.Lives(out var lens)) CoverImage(lens);
        if (Button("Dark background") && Camera.Main.Lives(out var eye)) Darken(eye);
        if (Button(Captions.Of("使用技能"))) UseSkill();
        // The time in seconds is turned into frames at 25 a second, so 2 seconds give frame 50.
        // Without a current method or step, the second text appears.
        Gui.Label(mainPlayer.Lives(out var cha) && cha.currMethod is { methodMainModel: { } step } method
            ? GCGame.Utils.Text.Format(Captions.Of("當前技能段ID：{0}，當前技能幀數：{1}"), step.methodMainID, (int)(method.GetMethodCurrTime() * SkillFrameRate))
            : Captions.Of("當前未使用技能"));
    }

    static bool Button(string text, float width = ButtonWidth) => Gui.Button(text, width, ButtonHeight);

    /// <summary>Restarts all effects in the object "Row", including animations that do not start by themselves.</summary>
    static void StartRow()
    {
        if (!SceneObject.Find("Row").Lives(out var row)) return;
        // Switching the object off and on restarts whatever starts on activation; the loop below
        // then plays the animations.
        row.Active = false;
        row.Active = true;
        foreach (var clip in row.GetAllInTree<AnimationTest>()) clip.Play();
    }

    /// <summary>Covers the whole screen for two seconds.</summary>
    static void CoverImage(Camera eye)
    {
        if (!SceneObject.Find("Night").Lives(out var night)) return;
        night.Transform.SetParent(eye.Transform, false);
        // The object "Night" must carry a BlackScreenTrigger, as its absence is not checked.
        night.Get<BlackScreenTrigger>()!.StartBlackScreen();
    }

    /// <summary>Darkens the world behind the characters for two seconds.</summary>
    static void Darken(Camera eye)
    {
        // An existing trigger is switched off first, so that switching it on below counts as a new
        // start on a repeated click.
        if (eye.Get<BackGroundBlackTrigger>().Lives(out var trigger)) trigger.Enabled = false;
        else trigger = eye.Object.Add<BackGroundBlackTrigger>();
        trigger.Enabled = true;
    }

    /// <summary>Switches to the next camera in the object "Row". After the last one, it returns to the game's own camera.</summary>
    static void SwitchToNextCamera()
    {
        if (!SceneObject.Find("Row/Eyes").Lives(out var eyes)) return;
        var cameras = Enumerable.Range(0, eyes.Transform.ChildCount).Select(i => eyes.Transform.Child(i).Object).Where(static eye => eye.Get<WaypointCam>() == null).ToList();
        var present = cameras.FindIndex(static eye => eye.Active);
        // If none is active, present is -1 and camera 0 comes on. With three cameras, the step
        // after index 2 asks for 3, which matches none, so all are off and the game's own camera
        // is left.
        for (var i = 0; i < cameras.Count; i++) cameras[i].Active = i == present + 1;
        var shaken = eyes.GetInTree<CameraRockTest>();
        if (shaken != null) shaken.Play();
        // The shake test moves the game's own camera, so switch off the normal camera control.
        if (MainCameraControl.Instance().Lives(out var control)) control.Enabled = shaken == null;
    }

    void Fade()
    {
        // The flag starts as false, so the first click fades out to 0 and the second fades back to
        // 1.
        if (Player.Lives(out var cha)) cha.materialeffectController?.FadeToAlpha(isAlpha ? 1f : 0f, 0, FadeSeconds);
        isAlpha = !isAlpha;
    }

    static void UseSkill()
    {
        // The skill is aimed from the user towards the player. With the default objid, object 2 is
        // the first NPC that Create makes.
        if (ObjManager.Instance.GetObj<ClientCha>(SkillUser).Lives(out var cha) && Player.Lives(out var player))
            cha.SendSkill(TestSkill, player.transCached.Position - cha.transCached.Position, 0, -1);
    }
}
