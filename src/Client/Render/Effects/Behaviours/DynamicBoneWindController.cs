/*
 * Alternates between calm and gusts on one timer, and passes the resulting strength to the spring
 * bones in every frame. Each gust draws its own strength and length at random when it starts,
 * overwriting curWindFacotr and windTime.
 */
using Engine;

/// <summary>Applies gusts of wind to all spring bones below this object.</summary>
public class DynamicBoneWindController : Component
{
    const float MinChange = 0.01f;

    public float noWindTime = 8f, changeTime = 1f, minWindFactor = 0.02f, maxWindFactor = 0.04f, minWindTime = 3f, maxWindTime = 6f, curWindFacotr = 0.02f, windTime = 5f;
    public bool isWind;
    float currentTime;
    readonly List<SpringBone> dynamicBoneComs = [];

    public override void OnWake()
    {
        // The bones are collected only once, so those added later get no wind from here.
        Object.GetAllInTree(inactive: true, dynamicBoneComs);
        foreach (var chain in dynamicBoneComs) chain.EnableWind = true;
    }

    public override void OnFrame()
    {
        if (dynamicBoneComs.Count == 0) return;
        // Keeps the division below from dividing by zero.
        changeTime = MathF.Max(changeTime, MinChange);
        currentTime += Clock.Delta;
        var blows = isWind;
        if (isWind && currentTime > windTime)
        {
            (currentTime, isWind) = (0f, false);
        }
        else if (!isWind && currentTime > noWindTime)
        {
            (currentTime, isWind) = (0f, true);
            (curWindFacotr, windTime) = (Dice.Range(minWindFactor, maxWindFactor), Dice.Range(minWindTime, maxWindTime));
        }
        // Grows from 0 to 1 over changeTime: 0.5 s into a changeTime of 2 gives 0.25.
        var share = Maths.Clamp01(currentTime / changeTime);
        foreach (var chain in dynamicBoneComs)
            if (chain != null) chain.WindTotalFactor = curWindFacotr * (blows ? share : 1f - share);
    }
}
