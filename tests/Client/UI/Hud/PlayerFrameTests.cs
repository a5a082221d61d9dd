/*
 * Tests the frame with the player's health, mana and rage, and the folding of the main screen when
 * its menu is clicked. Frame builds the component with just the widgets that the bars need. The
 * tests then pass values to the Change methods and read texts, widths and fill amounts back from
 * the widgets. The folding depends on an animation whose end the test reports itself through
 * TweenFinishHandler.
 */
using Engine;
using WidgetKit;

public class PlayerFrameTests
{
    static PlayerFrameLogic Frame()
    {
        var frame = new SceneObject("PlayerFrameRoot").Add<PlayerFrameLogic>();
        // The parts become children of the frame, so destroying the frame removes them too.
        T Part<T>(string name) where T : Component, new()
        {
            var part = new SceneObject(name);
            part.Transform.SetParent(frame.Transform, false);
            return part.Add<T>();
        }
        (frame.m_PlayerHPSprite, frame.m_PlayerHPText, frame.m_PlayerMPSprite, frame.m_PlayerMPText) =
            (Part<Sprite>("HP"), Part<Label>("HPText"), Part<Sprite>("MP"), Part<Label>("MPText"));
        (frame.RageLevel, frame.RageLevelPrecentSprite) = (Part<Sprite>("Rage"), [Part<Sprite>("1"), Part<Sprite>("2"), Part<Sprite>("3")]);
        (frame.MPSpriteTotalLength, frame.MPMinSpriteLength) = (100, 14);
        return frame;
    }

    [Theory]
    [InlineData(0, "0", 0)]
    [InlineData(2999, "2", 2)]
    [InlineData(3000, "3", 3)]
    [InlineData(4000, "4", 0)]
    public void The_rage_display_lights_a_flame_per_thousand_points(int rage, string picture, int lit)
    {
        using var game = new GameFixture();
        var frame = Frame();
        // The picture is the number of whole thousands, so 2999 gives "2" and two flames. At 4000
        // the picture is "4" and no flame is lit.
        frame.ChangeRage(rage, 9999);
        Assert.Equal((picture, lit), (frame.RageLevel!.SpriteName, frame.RageLevelPrecentSprite.Count(static step => step!.Alpha > 0f)));
    }

    [Fact]
    public void Bars_match_their_numbers()
    {
        using var game = new GameFixture(new() { ["StrDictionary"] = """[{"Id": 2224, "StrDictionary": "{0}0k"}]""" });
        var frame = Frame();
        frame.ChangeHP(1_234_567, 2_469_134);
        // The text counts in steps of ten thousand and drops the rest: 1,234,567 becomes 123, and
        // the template turns it into "1230k". The fill amount uses the exact values.
        Assert.Equal(("1230k/2460k", 0.5f), (frame.m_PlayerHPText!.Text, frame.m_PlayerHPSprite!.FillAmount));
        frame.ChangeMP(50, 100);
        // The width is the minimum of 14 plus half of 100. At zero mana, this minimum would still
        // be visible, so the sprite is hidden.
        Assert.Equal((64, true), (frame.m_PlayerMPSprite!.Width, frame.m_PlayerMPSprite.Object.Active));
        frame.ChangeMP(0, 100);
        Assert.Equal(("0/100", false), (frame.m_PlayerMPText!.Text, frame.m_PlayerMPSprite.Object.Active));
        // A maximum of 0 or a negative value gives an empty bar, and 200 of 100 gives a full one.
        foreach (var (current, most, full) in ((int, int, float)[])[(5, 0, 0f), (-5, 100, 0f), (200, 100, 1f), (int.MinValue, 0, 0f)])
        {
            frame.ChangeHP(current, most);
            frame.ChangeMP(current, most);
            Assert.Equal((full, full > 0f), (frame.m_PlayerHPSprite.FillAmount, frame.m_PlayerMPSprite.Object.Active));
        }
    }

    [Fact]
    public void Lost_health_stays_visible_for_a_second()
    {
        using var game = new GameFixture();
        var frame = Frame();
        frame.m_PlayerHPBakSprite = new SceneObject("Back").Add<Sprite>();
        game.Step();
        frame.ChangeHP(100, 100);
        game.Step(40);
        frame.ChangeHP(40, 100);
        game.Step(10);
        // Ten frames after the loss, the bar behind is still close to full. After 25 more it has
        // reached the new value of 0.4.
        Assert.InRange(frame.m_PlayerHPBakSprite.FillAmount, 0.8f, 0.99f);
        game.Step(25);
        Assert.Equal(0.4f, frame.m_PlayerHPBakSprite.FillAmount, 0.001f);
    }

    [Fact]
    public void The_main_screen_folds_once_and_unfolds_on_a_click_elsewhere()
    {
        using var game = new GameFixture();
        GameManager.gameManager.ClientNetType = GlobalDefine.ClientNetConnectType.OnLine;
        var frame = Frame();
        frame.OnClickMenu();
        frame.OnClickMenu();
        Assert.True(frame.IsHidePlayerHead);
        // This click comes before the folding has finished, so it is ignored. The same call works
        // after TweenFinishHandler.
        frame.HandleCloseUI();
        Assert.True(frame.IsHidePlayerHead);
        frame.TweenFinishHandler();
        frame.HandleCloseUI();
        Assert.False(frame.IsHidePlayerHead);

        // A menu that was left open must not intercept a click after the next login.
        frame.TweenFinishHandler();
        frame.OnClickMenu();
        EngineObject.DestroyNow(frame.Object);
        // The table of open menus is static and outlives the frame, so destroying the frame has to
        // remove its entry.
        Assert.All(UIEventDefaultHandler.allNeedClickEmptyAreaToCloseUI.Values, Assert.Empty);
    }
}
