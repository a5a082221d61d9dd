/*
 * Plays the tutorial from login to the village and finds its way by the number of the current
 * step. Step is read from the running tutorial logic and is 0 without one. Until waits for a step
 * and takes a picture, FightTo fights until one is reached, and WalkTo stops once one is passed.
 * Steps are compared with >=, because the tutorial may move on between two looks. The calls in the
 * test must keep the tutorial's order.
 */
using Engine;
using NewbieLogicScripts;
using Server;

namespace Tour;

/// <summary>The tutorial of a new character, which tells of the night when the lamps went out.</summary>
public sealed class TutorialStation() : Station(new ServerSettings())
{
    const int Night = 14;
    const string Hand = "NewBieSkillBarRoot/Corner";

    /// <summary>Gets the number of the current tutorial step, starting at 1.</summary>
    static int Step => NewbieLogic.instance.Lives(out var night) && night.mainGroup is LogicGroup group ? group.currentLogicIndex + 1 : 0;

    [Fact]
    public void The_tutorial_leads_from_character_creation_to_the_village()
    {
        Create();
        Desk.Until("the opening", static () => DramaAnimManager.isPlayingCutscene);
        Look("opening", 3);
        Until("first-talk", 6, 1.5);
        Talk();
        Until("dark-sky", 7, 4);
        Until("court", 11, 1);
        WalkTo(new Vector3(93.5f, 0f, 71f), near: 1f, static () => Step > 11);
        Until("great-lantern", 13, 2);
        Look("above", 3);
        Until("second-talk", 15, 1.5);
        Talk();
        Desk.Until("the way on", static () => Step >= 17);
        Look("way-on", 1.5);
        WalkTo(new Vector3(93.5f, 0f, 79f), near: 1f, static () => Step > 17);
        Until("walls", 23, 1);
        FightTo(24, "first-fight");
        FightTo(27, "second-fight");
        FightTo(30, "third-fight");
        Until("climb", 31, 3.5);
        Until("boss", 38, 2.5);
        // FightTo presses only the attack and skill buttons, so dodging is done here.
        Desk.Tap(Hand + "/DodgeButton");
        FightTo(39, "boss-fight");
        Until("flame", 43, 3);
        Until("last-talk", 45, 1.5);
        Talk();
        Until("fall", 46, 3);
        Desk.Until("the opening words", static () => Desk.Seen("StoryGuideLogic") != null);
        Assert.True(Desk.Seen("MiniMap") == null, "The village is visible before the story.");
        Desk.Until("the village", static () => IsIn(Village));
        Look("story", 2);
    }

    void Create()
    {
        LogIn(Password);
        Desk.Until("the character creation", static () => Desk.Seen("RoleCreate") != null);
        Desk.Type("RoleCreate/Bottom/Name/Input", "Ada");
        // Must be set before the tap below, which creates the character and starts its game.
        GameStart.BeginsWithFirstNight = true;
        Desk.Tap("RoleCreate/Bottom/Create");
    }

    void Look(string picture, double after)
    {
        Desk.Wait(after);
        Desk.Shoot(picture);
    }

    void Until(string picture, int step, double after)
    {
        // Only the wait runs fast. Normal speed returns before Look, so that the delay before the
        // picture is not shortened.
        Desk.IsFastForward = true;
        Desk.Until(picture, () => Step >= step);
        Desk.IsFastForward = false;
        Look(picture, after);
    }

    void Talk()
    {
        if (Desk.Seen("StoryDialogRoot/Board/Right/Skip") != null) Desk.Tap("StoryDialogRoot/Board/Right/Skip");
    }

    /// <summary>Fights manually with all available buttons until the tutorial reaches the given step.</summary>
    void FightTo(int step, string picture)
    {
        var attack = Desk.PlaceOf(Desk.Seen(Hand + "/AttackButton")!);
        // Rounds spent waiting for a cutscene also count towards the 150, so the loop ends even if
        // the fight never resumes.
        for (var presses = 0; Step < step && presses < 150; presses++)
        {
            if (DramaAnimManager.isPlayingCutscene || Desk.Seen(Hand + "/AttackButton") == null)
            {
                Desk.Wait(0.5);
                continue;
            }
            if (presses == 3) Desk.Shoot(picture);
            // Every third round uses a skill, in turn: rounds 1, 4, 7 and 10 press skills 1 to 4,
            // and round 13 starts again with 1.
            if (presses % 3 == 1) Desk.TapAt(Desk.PlaceOf(Desk.Seen($"{Hand}/Skill{1 + presses / 3 % 4}Button")!));
            Desk.Hold(attack, attack, 1.2, () => Step >= step || DramaAnimManager.isPlayingCutscene);
        }
        Assert.True(Step >= step, $"The fight '{picture}' does not end.");
    }
}
