/*
 * Turns a click that reached the world into a selection, a conversation or a walk.
 * Handle3DWorldClickEvent casts a ray for objects and leaves the result in the shared hits list,
 * from which ChooseHit picks a target or opens the selection list. Both ways lead to
 * HandleClickOnObj, which sets the player's target or starts a path search. Only if no object was
 * hit is the ground tested, and WalkTo then sends the player there.
 */
using Engine;
using WidgetKit;
using static GlobalDefine;

// Clicks on the world.
public partial class UIEventDefaultHandler
{
    const int clickGroundEffectID = 218;
    const float ClickPause = 0.1f, TalkDistance = 1.5f;
    const int Anything = -1;

    static readonly List<RayHit> hits = [];

    /// <summary>Handles a click on the world. Returns true if an object was hit.</summary>
    bool Handle3DWorldClickEvent()
    {
        if (!(GameManager.gameManager.ActiveScene?.MainCamera).Lives(out var camera)) return false;
        var player = ObjManager.Instance.PlayerCha;
        // If IsEnbleFlag returns false for this flag, the click only resets the joystick, and
        // neither objects nor ground are tested.
        if (player != null && !player.IsEnbleFlag(RoleFlagType.NOTACCEPTCLICKGROUND))
        {
            player.OnJoyStickReset();
            return false;
        }
        var ray = camera.ScreenRay(KitCamera.Current?.Position ?? KitCamera.LastPosition);
        var length = camera.Far - camera.Near;
        hits.Clear();
        Physics.RayAll(ray, hits, length, Layers.Mask("LogicObj", "CityCha", "HideLayer"));
        if (hits.Count > 0)
        {
            ChooseHit(player);
            return true;
        }
        // HitNothing is evaluated first, so it closes windows and clears the target even if
        // walking by click is turned off. A click that closed a window doesn't also move the
        // player.
        if (HitNothing() || !PlayerPreferenceData.ClickFindPath || PlayerControl.Instance.Lives(out var control) && control.IsJoySticking()) return false;
        if (player != null && Physics.Ray(ray, out var ground, length, Layers.Mask("Ground"))) WalkTo(player, ground.Point);
        return false;
    }

    /// <summary>
    /// If the click hit several other players or friendly NPCs, opens a list to choose from. If it hit only one of them, the click applies to that
    /// one, even if it is behind other objects. If it hit none, the click applies to the first object that was hit.
    /// </summary>
    void ChooseHit(ClientCha? player)
    {
        var figures = new List<ClientCha>();
        foreach (var hit in hits)
        {
            if (!hit.Object.Get<ClientCha>().Lives(out var figure) || !figure.IsCanSelect()) continue;
            if (figure.clientChaType == ClientChaType.ClientCha_OtherPlayer
                || figure.clientChaType == ClientChaType.ClientCha_NPC && !ClientCha.IsEnemy(player, figure)) figures.Add(figure);
        }
        // Reading hits[0] relies on the caller having checked that the list isn't empty.
        if (figures.Count > 1) ClickedMultiChaUILogic.ShowClickedMultiChaUI(figures);
        else HandleClickOnObj(figures.Count == 1 ? figures[0].Object : hits[0].Object);
    }

    static void WalkTo(ClientCha player, Vector3 point)
    {
        // lastFindPathTime is the end of a pause, not the time of the last walk. A click at 10.0 s
        // sets it to 10.1, so one at 10.05 is dropped and one at 10.2 is accepted.
        if (Clock.Now <= player.lastFindPathTime) return;
        player.lastFindPathTime = Clock.Now + ClickPause;
        if (AutoSearchManager.instance.Lives(out var search)) search.StopSearch();
        if (JoyStickLogic.OnPressing) return;
        if (ClientCI.GetClientCI() is { } data)
        {
            if (data.isAutoFighting) data.StopAutoFight();
            if (data.isAutoMining) data.StopAutoMining();
            // Full following is reduced to half following, and a player who is already half
            // following is left alone.
            if (data is { isAutoFollowing: true, isHalfFollowing: false }) PlayerControl.StartHalfFollow();
        }
        player.RunTo(point);
        if (GameManager.gameManager.EffectManager.Lives(out var effects))
            effects.PlayEffect(clickGroundEffectID, null, point, Quaternion.Identity, 1f, out _, 0, true, 1f);
    }

    /// <summary>
    /// Also called by ClickedMultiChaUILogic with the chosen character. Scripts are told about the
    /// object at the end, whichever branch ran.
    /// </summary>
    public void HandleClickOnObj(SceneObject obj)
    {
        var player = ObjManager.Instance.PlayerCha;
        var search = AutoSearchManager.instance;
        if (!obj.Get<ObjWLP>().Lives(out var thing))
        {
            HitNothing();
            if (obj.Get<KRTelePortPoint>() != null)
            {
                Search(search, obj.Transform.Position, Anything, Anything);
            }
            else if (obj.Get<KRQingGongPoint>() != null && player != null)
            {
                if (search != null) search.StopSearch();
                player.RunTo(obj.Transform.Position);
            }
        }
        else if (thing is ClientCha figure && player != null)
        {
            // Clicking oneself clears the target. A dead character isn't targeted but can still be
            // approached below if it allows interaction.
            if (figure == player) player.SendTargetChaID(0);
            else if (!figure.isDie) player.SendTargetChaID(figure.objID);
            if (figure.CanInteract(true) && figure.GetcharID() == 0) GoAndTalk(player, figure, search);
        }
        else if (thing.CanInteract(true))
        {
            // A character also gets here when there is no player object.
            Search(search, obj.Transform.Position, 0, thing.objID);
        }
        var lua = LuaManager.GetInstance();
        if (lua != null) lua.CallFunction("ClientCI.OnClickObj", obj);
    }

    /// <summary>Walks up to a character and stops in front of it.</summary>
    static void GoAndTalk(ClientCha player, ClientCha figure, AutoSearchManager? search)
    {
        Vector3 from = player.Transform.Position, way = from - figure.Transform.Position;
        // With the player at x = 10 and the figure at x = 4, the way is 6 long, so the player
        // moves 4.5 and stops at 5.5. From x = 5 the distance is negative, and the player backs
        // off to 5.5.
        var place = from - way.Normalised * (way.Length - TalkDistance);
        // If that spot can't be walked on, the search goes to the figure's own position.
        if (!SceneMng.Instance.IsPass((int)place.x, (int)place.z)) place = figure.Transform.Position;
        player.targetObjID = figure.objID;
        Search(search, place, 0, figure.objID);
    }

    static void Search(AutoSearchManager? search, Vector3 place, int line, int objID)
    {
        if (search != null) search.SearchToTarget(Anything, place, line, objID, Anything, ObjType.OBJTYPE_INVALID, 1f, true, null, null, null);
    }
}
