/*
 * Tests the skill preview at two levels. The first class drives the stage object directly in a
 * village and checks which characters it creates and what remains after clean-up. The second goes
 * through character creation as a player would: choose a race, open the preview, press the skill
 * buttons, leave, and continue with the same choices. Entering the stage switches the game to a
 * local connection, so both classes check that leaving it restores the online one.
 */
using Engine;
using GCGame;
using SkillPreview;
using static GlobalDefine;

/// <summary>Tests for the stage on which players can try out the skills of a character class.</summary>
public sealed class SkillPreviewTests : IDisposable
{
    readonly VillageWorld world = new VillageWorld().Open();

    public void Dispose() => world.Dispose();

    [Theory]
    [InlineData(Profession.PROFESSION_JIANKE, 2)]
    [InlineData(Profession.PROFESSION_LISHI, 1)]
    [InlineData((Profession)5, 6)]
    [InlineData((Profession)14, 14)]
    [InlineData(Profession.PROFESSION_INVALID, 0)]
    public void Each_profession_has_its_own_character(Profession profession, int role) => Assert.Equal(role, SkillPreviewLogic.GetRoleAttrID(profession));

    [Fact]
    public void Leaving_the_stage_goes_back_online_and_removes_all_characters()
    {
        var stage = new SceneObject("stage").Add<SkillPreviewLogic>();
        stage.CreateMainPlayer(Profession.PROFESSION_JIANKE);
        Assert.Equal((ClientNetConnectType.Client_Local, 2), (GameManager.gameManager.ClientNetType, VillageWorld.Self.objAttrID));
        for (var i = 0; i < 3; i++) stage.CreateNPC();
        Assert.Equal(new Vector3(2f, 2f, 2f), ObjManager.Instance.GetObj(4)!.Transform.Position);
        stage.Reset();
        stage.CleanUp();
        // The removal of the characters is only checked after some frames have passed.
        world.Game.Step(30);
        Assert.Equal((ClientNetConnectType.OnLine, true), (GameManager.gameManager.ClientNetType, VillageWorld.Self == null));
        Assert.Empty(ObjManager.Instance.allClientChaIdInScene);
    }
}

/// <summary>Tests for the skill preview during character creation, with the packed content.</summary>
public sealed class SkillStageTests : IDisposable
{
    readonly LaunchWorld world = new();

    public void Dispose() => world.Dispose();

    static SkillPreviewLogic? Stage => SkillPreviewLogic.Instance;
    /// <summary>
    /// The stage can be destroyed while the static reference remains, so it is checked for life
    /// before its player is read.
    /// </summary>
    static ClientCha? Hero => Stage.Lives(out var stage) ? stage.MainPlayer : null;

    /// <summary>
    /// The connection type alone is not enough: the stage and its player must also be gone before
    /// the preview counts as left.
    /// </summary>
    static bool IsOnline => GameManager.gameManager.ClientNetType == ClientNetConnectType.OnLine && Stage == null && ObjManager.Instance.PlayerCha == null;

    /// <returns>The name that was entered for the new character.</returns>
    string Open(string race, bool isMale = true)
    {
        // The choice takes effect some frames later, so the gender is switched only after the race
        // and the profession have both arrived.
        RoleCreateController.Instance()!.OnClickProfession(race);
        Assert.True(world.Until(() => RoleCreateController.Instance()!.m_strChooseRole == race
            && RoleCreateController.Instance()!.ChosenProfession != Profession.PROFESSION_INVALID));
        world.Run.Step(5);
        if (isMale) RoleCreateController.Instance()!.SwitchMale();
        else RoleCreateController.Instance()!.SwitchFemale();
        // The name is read before the preview opens, so the caller can check that the same name is
        // there on return.
        var name = RoleCreateController.Instance()!.inputName!.Value;
        RoleCreateController.Instance()!.BtnSkillPreviewHandler();
        Assert.True(world.Until(static () => Hero.Lives(out var hero) && hero.GetIsModelShow()), "The character does not appear on the stage.");
        return name;
    }

    [Fact]
    public void All_preview_skills_work_and_character_creation_continues_afterwards()
    {
        world.Start();
        world.LogIn("ada");
        // The same race appears with both genders because they lead to different roles, 2 and 6.
        foreach (var (race, isMale, role) in new[] { ("RenZu", true, 2), ("YouXia", true, 8), ("RenZu", false, 6) })
        {
            var name = Open(race, isMale);
            Assert.Equal(ClientNetConnectType.Client_Local, GameManager.gameManager.ClientNetType);
            Assert.Equal(Utils.GetProfessionID(role), Hero!.chaProfession);
            Assert.True(world.Until(static () => Buttons().Length >= 10), "There are no skills to try.");
            var dummies = ObjManager.Instance.allClientChaIdInScene.Values.OfType<ClientCha>().Where(static cha => cha != Hero).ToArray();
            Assert.Equal(3, dummies.Length);
            // The hero is placed 1.5 units in front of the first dummy so that skills can reach
            // it. Without a hit, the check for lost hit points below would fail.
            Hero.SetPositionWLP(dummies[0].Transform.Position.x, dummies[0].Transform.Position.z - 1.5f);
            foreach (var button in Buttons())
            {
                button.OnClick();
                // The start is awaited before the end. Otherwise the second wait would succeed at
                // once, while no skill is running yet.
                Assert.True(world.Until(static () => Hero!.currMethod != null), $"No skill starts with {button.Object.Name}.");
                Assert.True(world.Until(static () => Hero!.currMethod == null), $"{button.Object.Name} never ends.");
            }
            // One damaged dummy is enough, since not every skill has to hit.
            Assert.Contains(dummies, static dummy => dummy.hitPoint < dummy.maxHitPoint);
            Assert.NotEmpty(DaBiShaLogic.Instance()!.Object.GetAllInTree<WidgetKit.Label>(true)[0].Text);
            world.Run.PressKey(Keys.Escape);
            Assert.True(world.Until(() => IsOnline && RoleCreateController.Instance() is { m_ChooseIndex: >= 0 } creation && creation.m_strChooseRole == race));
            world.Run.Step(5);
            // The controller is fetched again after the return, and its role, gender and name must
            // match the choices made before the preview.
            var back = RoleCreateController.Instance()!;
            Assert.Equal((role, isMale, name), (back.roleAttrIDIndex[back.m_ChooseIndex], LoginUILogic.Instance()!.PreviewOf(race)!.NewPlayer2!.Active, back.inputName!.Value));
        }
        // Closing the window early must clean up too, and the player can still create the character.
        Open("RenZu");
        // This closes the window directly instead of pressing Escape, and does so before any skill
        // is used.
        UIManager.CloseUI(UIInfo.RoleSkillPreview);
        Assert.True(world.Until(static () => IsOnline));
        UIManager.ShowUI(UIInfo.RoleCreate);
        Assert.True(world.Until(static () => RoleCreateController.Instance() is { m_ChooseIndex: >= 0 }));
        world.EnterVillage("Ada");
        Assert.Equal(160, SceneMng.Instance.MapWidth);
    }

    static SkillPreviewButton[] Buttons() => [.. RoleSkillPreviewController.Instance()!.Object.GetAllInTree<SkillPreviewButton>(false)];
}
