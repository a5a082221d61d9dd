/*
 * Fills a grid with skill buttons once the preview stage has a character, and passes clicks on to
 * the player's controls. The bar polls the stage each frame, because the character is created
 * later, in a window callback. Each button remembers its place in the character's list of method
 * groups, and a click sends that place to PlayerControl.
 */
using Engine;
using GCGame;
using SkillPreview;
using WidgetKit;

/// <summary>Shows a button for each skill of the character in the preview.</summary>
public class SkillPreviewBar : Component
{
    public EngineObject? ButtonTemplate;

    /// <summary>
    /// The character the buttons were built for. Comparing references limits the rebuild to once
    /// per character.
    /// </summary>
    ClientCha? shown;

    public override void OnFrame()
    {
        if (!SkillPreviewLogic.Instance.Lives(out var stage) || !stage.MainPlayer.Lives(out var hero) || ReferenceEquals(hero, shown)) return;
        shown = hero;
        ClearJoyStickWindow();
        Utils.CleanGrid(Object);
        // The first negative group ID ends the list.
        for (var place = 0; hero.GetMethodGroupIDByIndex(place) is >= 0 and var group; place++)
        {
            // A skipped group still uses up its place, so later buttons keep the index that
            // PlayerControl expects.
            if (SkillOf(group) is not { skillIconID.Length: > 0 } skill || !Utils.BindObjToParent(ButtonTemplate, Object, skill.skillName).Lives(out var button)) continue;
            button.Active = true;
            if (button.Get<SkillPreviewButton>().Lives(out var part)) part.SetData(place, skill);
        }
        if (Get<GridLayout>().Lives(out var grid)) grid.Reposition();
    }

    static ModelPlayerSkill? SkillOf(int group)
    {
        var methods = GameManager.gameManager.MethodManager;
        return methods.GetModelMethodGroupByID(group) is { } model ? methods.GetModelPlayerSkillByID(model.playerSkillID) : null;
    }

    /// <summary>Removes everything except the joystick from its window, because there is no bag, mount or home during character creation.</summary>
    static void ClearJoyStickWindow()
    {
        if (!JoyStickRootLogic.Instance.Lives(out var window) || !JoyStickLogic.Instance.Lives(out var stick)) return;
        var parts = window.m_FirstChild.Transform;
        // Counts down so that removing a child cannot shift the ones still to be visited.
        for (var i = parts.ChildCount - 1; i >= 0; i--)
            if (!ReferenceEquals(parts.Child(i), stick.Transform.Parent)) Destroy(parts.Child(i).Object);
    }
}

public class SkillPreviewButton : Component
{
    public Sprite? Picture;
    public Label? Caption;

    int place;

    public void SetData(int place, ModelPlayerSkill skill)
    {
        this.place = place;
        if (Picture != null) Picture.SpriteName = skill.skillIconID;
        Caption.SetText(skill.skillName);
    }

    public void OnClick()
    {
        if (PlayerControl.Instance.Lives(out var control)) control.PressSkillButton(place, true);
    }
}
