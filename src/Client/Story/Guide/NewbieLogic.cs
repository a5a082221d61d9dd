namespace NewbieLogicScripts
{
    // Stand-in: the tutorial has no steps.
    public class NewbieLogic : Engine.Component;
}

// Stand-in: no mark shows where the tutorial sends the player.
public class NewBieCopySceneLogic : Engine.Component
{
    public static NewBieCopySceneLogic? Instance => null;
    public void SetMoveEffectPos(float x, float z) { }
    public void HideMoveEffectPos() { }
}
