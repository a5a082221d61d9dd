/*
 * Builds the portals of a scene and asks the server for a teleport when the player stands close to
 * one. InitTeleports passes each row to RefreshInfo, which also sets up the name plate.
 * OnFixedStep then tests the distance and calls Trigger, which sends the request and sets
 * IsCanPlaySounds. That static flag outlasts the portal, so DealPortalSounds can play the arrival
 * sound in the next scene.
 */
using Engine;
using GCGame.Table;

/// <summary>A portal to another scene. When the player comes near, it requests a teleport from the server.</summary>
public class KRTelePortPoint : Component
{
    const string RootName = "telePortRoot", Model = "CJ_ChuanSongZhen";
    const int Radius = 2, NameStyle = 12, LeaveSound = 109, ArriveSound = 110;
    const float PlateHeight = 3f, Rest = 3f;

    public static SceneObject? telePortRoot;

    /// <summary>Whether the arrival sound still has to be played.</summary>
    public static bool IsCanPlaySounds;

    /// <summary>
    /// The default holds until RefreshInfo replaces it; InitTeleports passes 2.
    /// </summary>
    public int ActiveRadius = 3;
    public bool m_bValid = true;
    public float m_fLastInvaildTime;
    public Tab_Teleport? portalData;
    public UIHeadInfo? HeadInfoLogic => Holder.headInfoLogic;
    public UIHeadInfoHolder Holder = new();

    /// <summary>Creates the portals of a scene and removes those of the previous one.</summary>
    public static void InitTeleports(int runingScene) =>
        telePortRoot = ScenePoints.Build(telePortRoot, RootName, Model, runingScene, TableTools.GetSenceTeleport(runingScene), static (place, row) =>
        {
            place.Transform.Position = new Vector3(row.SrcPosX, row.SrcPosY, row.SrcPosZ);
            // No component is added here, so a place whose model lacks one stays without a row and
            // does nothing.
            if (place.Get<KRTelePortPoint>().Lives(out var point)) point.RefreshInfo(row, Radius);
        });

    public void RefreshInfo(Tab_Teleport row, int activeRadius)
    {
        (portalData, ActiveRadius) = (row, activeRadius);
        Holder.CreateHeadInfo(Object, this);
        Holder.UpdateHeadAttachDeltHeight(PlateHeight);
        Holder.RefreshNameBoardNotClientCha(NameBordType.Teleport, row.TeleportName, NameStyle, Colour.White, true);
    }

    public static bool IsMainPlayer() => false;
    public static bool IsPlayer() => false;

    /// <summary>Plays the arrival sound. Called when the new scene is visible.</summary>
    public static void DealPortalSounds()
    {
        if (!IsCanPlaySounds) return;
        IsCanPlaySounds = false;
        if (GameManager.gameManager.SoundManager.Lives(out var sounds)) sounds.PlaySoundEffect(ArriveSound, 1f);
    }

    public override void OnFixedStep()
    {
        // The pause depends on time alone: a portal that fired at 10 can fire again from 13, even
        // if the player never left it.
        if (!m_bValid) m_bValid = Clock.Now - m_fLastInvaildTime >= Rest;
        if (!m_bValid || !ObjManager.Instance.PlayerCha.Lives(out var player)) return;
        var way = player.Transform.Position - Transform.Position;
        // Height is ignored. A player offset by (1, 5, 1) is about 1.41 away and sets off a portal
        // of radius 2.
        way.y = 0f;
        if (way.Length <= ActiveRadius) Trigger();
    }

    void Trigger()
    {
        // Portals do not work without a server.
        if (portalData == null || GameManager.gameManager.ClientNetType == GlobalDefine.ClientNetConnectType.Client_Local) return;
        (m_bValid, m_fLastInvaildTime) = (false, Clock.Now);
        var request = CG_Teleport_Trigger.Take();
        request.SetTeleportID(portalData.Id);
        request.SendPacket();
        if (GameManager.gameManager.SoundManager.Lives(out var sounds))
        {
            // This has to come first, or it would cut off the departure sound as well.
            sounds.StopAllSoundEffect();
            sounds.PlaySoundEffect(LeaveSound, 1f);
        }
        IsCanPlaySounds = true;
        if (AutoSearchManager.instance != null) AutoSearchManager.instance.StopSearch();
    }

    public override void OnEnabled() => ShowPlate(true);
    public override void OnDisabled() => ShowPlate(false);
    public override void OnDestroyed() => Holder.ReleaseHeadInfo();

    void ShowPlate(bool isShown)
    {
        // The component can be enabled before RefreshInfo has created the plate, so there may be
        // nothing to show or hide.
        if (HeadInfoLogic != null) Holder.SetNameBoardVisible(isShown);
    }
}
