using Engine;
using static NewbieLogicScripts.Guide_GenMonster.GenMonsterType;

namespace NewbieLogicScripts;

// The tutorial's script, step by step.
public partial class NewbieLogic
{
    const int Guest = 1505, Foe = 762, FoesEntry = 279;

    static ILogicImpl Show(int entry, bool isShown) => new ChangeObjStateByObjRef { ObjRef = SceneObjHolder.Get(entry), ObjTargetState = isShown };
    static ILogicImpl Wall(int index, Vector2 start, Vector2 end, bool isSeen) => new CreateDynamicBlock { index = index, startPos = start, endPos = end, needShowEffect = isSeen };

    static ILogicImpl[] Fight(Guide_GenMonster.GenMonsterType wave) =>
    [
        new Guide_GenMonster { genMonsterType = wave },
        new Guide_UseBornSkill { attrId = Foe, bornSkillId = FoesEntry },
        new Guide_WaitAllMonsterToDie { aliveCount = 1 },
    ];

    internal static List<ILogicImpl?> MainSteps() =>
    [
        // The beginning.
        Show(0, false),
        Show(2, false),
        Show(3, false),
        new Guide_GenMonster { genMonsterType = CaiHua },
        new ShowStoryDialog { storyId = 111 },
        new WaitStoryDialogClose(),
        new PlayCutScene { cutSceneId = 36 },
        Show(0, true),
        new ShowInitUI(),

        // The walk to the lantern.
        new GuidePlayerMoveToPosition { guideType = GuidePlayerMoveToPosition.GuideType.MoveToShiJian },
        new TickPlayerToEnterRegion { targetPosition = new Vector2(93.48f, 68f), effectId = 237 },
        new Guide_RemoveCha { roleAttrId = Guest },
        new PlayAnimationAndFrezzMainPlayer(),
        new ShowStoryDialog { storyId = 112 },
        new WaitStoryDialogClose(),
        new GuidePlayerMoveToPosition { guideType = GuidePlayerMoveToPosition.GuideType.MoveInShiJian },
        new TickPlayerToEnterRegion { targetPosition = new Vector2(93f, 75f) },

        // Three fights in the court.
        Wall(20, new Vector2(87f, 72f), new Vector2(100f, 72f), isSeen: false),
        Wall(5, new Vector2(87f, 72f), new Vector2(100f, 72f), isSeen: true),
        Wall(6, new Vector2(87f, 96f), new Vector2(101f, 96f), isSeen: true),
        .. Fight(SecondWave),
        .. Fight(ThirdWave),
        .. Fight(FourthWave),
        new ClearAllDynamicBlock(),

        // The boss.
        new PlayCutScene { cutSceneId = 37 },
        Show(3, true),
        new Guide_ImmediateMoveMainPlayer { targetPos = new Vector3(93.6f, 98.384f, 148.727f), targetRotation = Quaternion.FromEuler(0f, 0f, 0f) },
        new Guide_ImmediateChangeCamera { targetPos = Guide_GenMonster.cameraPlace, targetRotation = Guide_GenMonster.cameraTurn },
        new Guide_GenMonster { genMonsterType = FiveWave },
        new Guide_SkillOpen { skillIndex = [NewBieSkillBarLogic.SideStep] },
        new Guide_ChangeObjLayer { targetObj = SceneObjHolder.Get(1), targetLayer = Layers.Number("CityCha") },
        new Guide_WaitAllMonsterToDie { aliveCount = 2 },
        new Guide_StopSecondGroup(),
        new Guide_PlaySound { firstSoundID = 529, secondSoundID = 853 },
        Show(3, false),

        // The end.
        new Guide_WaitTime { waitTime = 5f },
        new PlayCutScene { cutSceneId = 38 },
        new ShowStoryDialog { storyId = 113 },
        new WaitStoryDialogClose(),
        new PlayCutScene { cutSceneId = 30 },
        new Guide_ExitNewbieCopyScene(),
    ];

    /// <summary>The steps that run at the same time as the last fight.</summary>
    internal static List<ILogicImpl?> SecondSteps() =>
        [new Guide_RandomNpc { npcAttrID = Guide_GenMonster.Caller, npcSkillID = 495, minPosition = new Vector2(88f, 148f), width = 10f, height = 6f }];
}
