/*
 * Checks a player who should be standing idle by comparing the character with its model, the
 * client with the server, and the present screen with the lines in hero.Screen. Violations first
 * makes sure that the character exists on both sides, because the later checks use it without
 * asking again. Then it joins their results, one sentence for each broken condition, so an empty
 * result means that all of them hold. DefaultScreen.Now supplies the screen as lines of text,
 * which can be compared as sets.
 */
using Engine;

/// <summary>The conditions that must hold for an idle player, regardless of what happened before.</summary>
static class Invariants
{
    /// <summary>
    /// The spread runs the three iterators to their end before returning, so the result describes
    /// the moment of the call and does not change when it is read later.
    /// </summary>
    public static IEnumerable<string> Violations(BusyHero hero)
    {
        if (!ObjManager.Instance.PlayerCha.Lives(out var self)) return ["The player is missing."];
        if (hero.Player is not { Figure.Fighter: not null } player) return ["The player is missing on the server."];
        return [.. Body(self), .. Agreement(self, player), .. Screen(hero)];
    }

    static IEnumerable<string> Body(ClientCha self)
    {
        // Without a model the iterator ends here, since the checks below all read the body or
        // would only repeat the same failure.
        if (!self.modelObj.Lives(out var body))
        {
            yield return "The player has no model.";
            yield break;
        }
        if (!ReferenceEquals(body, self.visualManager!.Object)) yield return "The player has the wrong model.";
        // One enabled renderer is enough, because parts of a model may be switched off.
        if (!body.ActiveInTree || !self.GetIsModelShow() || !body.GetAllInTree<SkinnedRenderer>().Any(static skin => skin.Enabled)) yield return "The player's model is not visible.";
        if (Vector3.Distance(body.Transform.Position, self.Transform.Position) > 0.1f) yield return $"The player's model is at {body.Transform.Position}, but the player is at {self.Transform.Position}.";
        if (!body.Get<ClipPlayer>()!.States.Any(static clip => clip.Enabled && clip.Name.StartsWith("idle", StringComparison.Ordinal))) yield return "The player does not play an idle animation.";
        if (body.Transform.WorldScale != Vector3.One) yield return $"The scale of the player's model is {body.Transform.WorldScale}.";
        if (self.GetCurrStateType() != GlobalDefine.RoleState.STATE_IDLE) yield return $"The player is in the state {self.GetCurrStateType()}.";
    }

    static IEnumerable<string> Agreement(ClientCha self, Server.Player player)
    {
        var (figure, place) = (player.Figure!, self.Transform.Position);
        if (player.Scene!.Plan.Id != GameManager.gameManager.RunningScene) yield return $"The client is in the scene {GameManager.gameManager.RunningScene}, and the server in {player.Scene.Plan.Id}.";
        if (figure.Id != self.objID) yield return "The player has another ID on the server.";
        // Only x and z are compared, so a difference in height is not reported. A gap of 0.4
        // passes, and one of 0.6 is a violation.
        if (figure.DistanceTo(place.x, place.z) > 0.5) yield return $"The player is at {place}, and on the server at {figure.X}, {figure.Z}.";
        // A missing mount manager counts as mount 0, which agrees with a server figure whose Mount
        // is 0.
        if (figure.Mount != (self.mountManager?.mountID ?? 0)) yield return $"The player rides the mount {self.mountManager?.mountID}, and on the server {figure.Mount}.";
        if (figure.Fighter!.IsDead != self.IsDie()) yield return "The player is only dead on one side.";
        if (figure.Fighter.Atbs[Rules.Atb.Health] != (int)self.hitPoint) yield return $"The player's health is {self.hitPoint}, and on the server {figure.Fighter.Atbs[Rules.Atb.Health]}.";
        if (MathF.Abs(figure.Speed - self.GetSpeed()) > 0.01f) yield return $"The player's speed is {self.GetSpeed()}, and on the server {figure.Speed}.";
    }

    static IEnumerable<string> Screen(BusyHero hero)
    {
        var now = DefaultScreen.Now();
        // Except ignores order and repetition. A line whose value changed appears twice: if the
        // time scale went from 1 to 0, "the time scale 1" is missing and "the time scale 0" is
        // left over.
        return [.. hero.Screen.Except(now).Select(static line => $"Missing: {line}."), .. now.Except(hero.Screen).Select(static line => $"Left over: {line}.")];
    }
}

/// <summary>The state of the screen as text.</summary>
static class DefaultScreen
{
    /// <summary>Windows that show messages and close by themselves, and windows that are invisible while empty.</summary>
    static readonly string[] passing = ["Gains", "CentreNotice", "KRRollNotice", "ServerReconnectsLabel", "Hint", "BackGroud", "TopBarUI", "TargetFrameRoot", "CastBar", "FastUseItemUI"];

    /// <summary>
    /// Needs a main camera and a player character, which Violations has checked for the character.
    /// Windows are skipped when their key ends with a name in passing, so a path before the name
    /// does not matter. A disabled camera is written with mask 0, so switching it off changes its
    /// line.
    /// </summary>
    public static string[] Now()
    {
        var windows = UIManager.Instance!;
        var camera = MainCameraControl.Instance()!;
        return
        [
            .. from layer in windows.AllUILayers() where layer != null from window in layer.addedUIs
               where window.Value is { ActiveInTree: true } && !passing.Any(window.Key.EndsWith) select $"the window {window.Key}",
            .. from layer in windows.AllUILayers() where layer != null && layer.IsHideLayer() select $"the hidden layer {layer.layerType}",
            .. SceneObject.FindAll<Camera>().Select(static eye => $"the camera {eye.Object.Name} with {(eye.Enabled ? eye.CullingMask : 0):x}"),
            $"the camera's parts {string.Join(' ', Camera.Main!.Object.GetAllInTree<Component>().Select(static part => part.GetType().Name))}",
            $"the flags {string.Join(' ', Enum.GetValues<GlobalDefine.RoleFlagType>()[1..^1].Where(ObjManager.Instance.PlayerCha!.IsEnbleFlag))}",
            $"input for {windows.CurrentEventLayer}", $"a following camera: {camera.isCameraFollow}", $"the time scale {Clock.Scale}",
        ];
    }
}
