using Engine;

// The column at the left.
public partial class TestUI
{
    const float ButtonHeight = 20f, ButtonWidth = 150f, ComboWidth = 126f, FadeSeconds = 2f;
    const int MostLetters = 25, SkillFrameRate = 25;

    public override void OnDevPage()
    {
        if (Button("EnableDamage:" + GlobalDefine.enableDamage))
        {
            GlobalDefine.enableDamage = !GlobalDefine.enableDamage;
            ChangeModel();
        }
        if (Button("Combo", ComboWidth)) Scripts.CallModule("StoryDialogLogic", "ShowStory", StoryOfCombo);
        if (Button("ReloadScene"))
        {
            Navigation.GameEnd();
            Engine.Scenes.Load(SceneName);
        }
        if (Button("EnableDebugLogger:" + DebugLogger.isDebug)) DebugLogger.isDebug = !DebugLogger.isDebug;
        if (Button("GenerateNPC")) GenerateNPC();
        if (Button("OnMount") && Player.Lives(out var rider)) rider.mountManager?.MountHorse(rider.mountManager.mountID >= 1 ? 0 : TestMount);
        if (Button("AddTorque"))
            foreach (var body in Bodies()) body.Spin += new Vector3(force, 0f, 0f);
        intputRoleAttrID = Gui.TextField(intputRoleAttrID, MostLetters, ButtonWidth);
        if (Button("生成敵人")) SpawnEnemy();
        intputChangeModelRoleID = Gui.TextField(intputChangeModelRoleID, MostLetters, ButtonWidth);
        if (Button("ChangeModel") && Player.Lives(out var changing)) changing.ChangeModel(Number(intputChangeModelRoleID));
        if (Button("ChangeModelBack") && Player.Lives(out var changed) && changed.changeModelList.Count > 0) changed.ChangeModelBack(changed.changeModelList[^1].changeModelID);
        if (Button("Alpha")) Fade();
        if (Button("使用技能")) UseSkill();
        Gui.Label(mainPlayer.Lives(out var cha) && cha.currMethod is { methodMainModel: { } step } method
            ? GCGame.Utils.Text.Format("當前技能段ID：{0}，當前技能幀數：{1}", step.methodMainID, (int)(method.GetMethodCurrTime() * SkillFrameRate))
            : "當前未使用技能");
    }

    static bool Button(string text, float width = ButtonWidth) => Gui.Button(text, width, ButtonHeight);

    void Fade()
    {
        if (Player.Lives(out var cha)) cha.materialeffectController?.FadeToAlpha(isAlpha ? 1f : 0f, 0, FadeSeconds);
        isAlpha = !isAlpha;
    }

    static void UseSkill()
    {
        if (ObjManager.Instance.GetObj<ClientCha>(SkillUser).Lives(out var cha) && Player.Lives(out var player))
            cha.SendSkill(TestSkill, player.transCached.Position - cha.transCached.Position, 0, -1);
    }
}
