/*
 * Shows the lake's image effects one by one and then the garden gate, mostly for the eye, with a
 * picture at each stage. Look fixes the camera for the fireworks and the glow; it is set free
 * before the grey and ripple pictures and fixed again in the garden.
 */
using Engine;

namespace Tour;

/// <summary>An evening at the lake, with fireworks, glow and other image effects.</summary>
public sealed class LakeStation() : Station(Village, x: 93, z: 62, level: 10, isSkilled: true)
{
    const string Book = "SkillBarRoot/Corner/FirstChild/Book";

    static MainCameraControl Eye => MainCameraControl.Instance()!;

    [Fact]
    public void The_lake_shines()
    {
        EngineEffectsInterface.SetQualityLevelRunTimeData(QualityLevel.High);
        Look(new Vector3(96f, 8.5f, 62f), new Vector3(30f, 9f, 62f));
        // Waits for living particles and not just for the object, so the following 2.6 seconds
        // count from a visible burst.
        Desk.Until("fireworks", static () => SceneObject.Find("FireworksGold").Lives(out var show) && show.GetInTree<Particles>() is { Living: > 0 });
        Desk.Wait(2.6);
        Desk.Shoot("fireworks");
        Desk.Wait(8);
        var glow = Eye.Get<HDREffect>()!;
        Assert.True(glow.Enabled);
        Desk.Shoot("glow");
        // Switched off for a comparison from the same view, then on again for the later pictures.
        glow.Enabled = false;
        Desk.Wait(0.1);
        Desk.Shoot("without-glow");
        glow.Enabled = true;
        Eye.SetCameraTransformFree();

        Desk.Wait(0.5);
        Eye.GreySceneEffectEnabled(true);
        Desk.Wait(0.4);
        Desk.Shoot("grey");
        Eye.GreySceneEffectEnabled(false);
        GameManager.ShowWater();
        Desk.Wait(0.5);
        Desk.Shoot("ripple");
        Desk.Wait(3);
        VisitGarden();
    }

    /// <summary>Visits the garden, whose gate opens when a player approaches.</summary>
    void VisitGarden()
    {
        var wing = SceneObject.Find("GardenGate")!.Transform.Find("Wing")!;
        Look(new Vector3(126f, 9.5f, 99f), new Vector3(130.5f, 6.2f, 107f));
        Desk.Wait(0.5);
        Desk.Shoot("gate-shut");
        // Puts the player down about 2.4 units from the point the camera looks at, after the shut
        // gate was photographed.
        Self!.SetPositionWLP(130.5f, 104.6f);
        // The wing counts as open once it is turned more than 80 degrees from the identity
        // rotation.
        Desk.Until("the gate opens", () => Quaternion.Angle(wing.LocalRotation, Quaternion.Identity) > 80f);
        Desk.Wait(0.5);
        Desk.Shoot("gate-open");
    }

    static void Look(Vector3 from, Vector3 to) => Eye.SetCameraTransformFixed(from, Quaternion.Look(to - from));
}
