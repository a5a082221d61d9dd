/*
 * Finds out what is wrong with a player who should be at rest, and says it in sentences. Broken
 * looks him up on the client and on the server, and gives up with a single sentence if either side
 * lacks him. Otherwise it gathers what Body, Agreement and Screen yield: his model, the match
 * between client and server, and the difference between hero.Screen and what DefaultScreen.Now
 * reads at present. Nothing is changed by these methods themselves; they only read and report.
 */
using Engine;

/// <summary>The conditions that must hold for an idle player, whatever has happened before.</summary>
static class Truths
{
    public static IEnumerable<string> Broken(BusyHero hero)
    {
        if (!ObjManager.Instance.PlayerCha.Lives(out var self)) return ["He isn't there."];
        // The pattern also demands a Fighter, because Agreement reads the figure, its fighter and
        // its health with null checks suppressed.
        if (hero.Player is not { Figure.Fighter: not null } player) return ["The server doesn't know him."];
        return [.. Body(self), .. Agreement(self, player), .. Screen(hero)];
    }

    static IEnumerable<string> Body(ClientCha self)
    {
        if (!self.modelObj.Lives(out var body))
        {
            yield return "He has no body.";
            // The remaining checks need the body, so nothing more can be said about it. Agreement
            // and Screen still run, as Broken calls them separately.
            yield break;
        }
        // Compares references, so a different object with the same look and place still counts as
        // wrong.
        if (!ReferenceEquals(body, self.visualManager!.Object)) yield return "He has somebody else's body.";
        if (!body.ActiveInTree || !self.GetIsModelShow() || !body.GetAllInTree<SkinnedRenderer>().Any(static skin => skin.Enabled)) yield return "His body can't be seen.";
        if (Vector3.Distance(body.Transform.Position, self.Transform.Position) > 0.1f) yield return $"His body is at {body.Transform.Position}, and he at {self.Transform.Position}.";
        // It is enough that one enabled clip has a name starting with "idle" in lower case; others
        // may be enabled beside it.
        if (!body.Get<ClipPlayer>()!.States.Any(static clip => clip.Enabled && clip.Name.StartsWith("idle", StringComparison.Ordinal))) yield return "He doesn't stand there at ease.";
        if (body.Transform.WorldScale != Vector3.One) yield return $"His size is {body.Transform.WorldScale}.";
        if (self.GetCurrStateType() != GlobalDefine.RoleState.STATE_IDLE) yield return $"He is in {self.GetCurrStateType()}.";
    }

    static IEnumerable<string> Agreement(ClientCha self, Server.Player player)
    {
        var (figure, place) = (player.Figure!, self.Transform.Position);
        if (player.Scene!.Plan.Id != GameManager.gameManager.RunningScene) yield return $"He sees the scene {GameManager.gameManager.RunningScene}, and is in {player.Scene.Plan.Id}.";
        if (figure.Id != self.objID) yield return "He is taken for somebody else.";
        if (figure.DistanceTo(place.x, place.z) > 0.5) yield return $"He is at {place}, for the server at {figure.X}, {figure.Z}.";
        if (figure.Mount != (self.mountManager?.mountID ?? 0)) yield return $"He rides {self.mountManager?.mountID}, for the server {figure.Mount}.";
        if (figure.Fighter!.IsDead != self.IsDie()) yield return "He is dead only on one side.";
        if (figure.Fighter.Atbs[Rules.Atb.Health] != (int)self.hitPoint) yield return $"His health is {self.hitPoint}, for the server {figure.Fighter.Atbs[Rules.Atb.Health]}.";
        // Speeds are fractions computed on two sides, so a difference up to 0.01 is accepted
        // instead of demanding equality.
        if (MathF.Abs(figure.Speed - self.GetSpeed()) > 0.01f) yield return $"His pace is {self.GetSpeed()}, for the server {figure.Speed}.";
    }

    static IEnumerable<string> Screen(BusyHero hero)
    {
        var now = DefaultScreen.Now();
        // Both directions are needed: the first finds what vanished, such as a closed window, and
        // the second what was added, such as a layer that stayed hidden.
        return [.. hero.Screen.Except(now).Select(static line => $"Missing: {line}."), .. now.Except(hero.Screen).Select(static line => $"Left over: {line}.")];
    }
}

/// <summary>The state of the screen as text.</summary>
static class DefaultScreen
{
    /// <summary>Windows that show messages and close by themselves, or that are invisible when empty.</summary>
    static readonly string[] passing = ["Gains", "CentreNotice", "KRRollNotice", "ServerReconnectsLabel", "Hint", "BackGroud", "TopBarUI", "TargetFrameRoot", "CastBar", "FastUseItemUI"];

    /// <summary>
    /// Each entry carries its own description, because the lines are compared without regard to
    /// their position. The slice [1..^1] drops the lowest and the highest flag value before the
    /// player is asked about the rest. Camera masks are written in hexadecimal, so 255 reads as ff.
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
            $"his rights {string.Join(' ', Enum.GetValues<GlobalDefine.RoleFlagType>()[1..^1].Where(ObjManager.Instance.PlayerCha!.IsEnbleFlag))}",
            $"touches for {windows.CurrentEventLayer}", $"a camera that follows: {camera.isCameraFollow}", $"time at the pace {Clock.Scale}",
        ];
    }
}
