/*
 * Holds test helpers that send chat commands at intervals, draw waypoints as lines and turn a
 * loaded template into the player's character. Both load callbacks go through CopyPlayer, which
 * makes the copy the current PlayerCha before they place it. One callback takes the pose from its
 * parameters, the other uses a fixed one.
 */
using System.Collections;
using Engine;
using GCGame;

/// <summary>Test commands for developers. This is a component of the player's character.</summary>
public class InitTest : Component
{
    const float ButtonTextSize = 20f, LineHeight = 80f, LineSeconds = 1f;

    public readonly float[] waypoints = new float[100];
    public bool bShowChangeScn, bShowPkMode;
    public ClientCha? actor;
    public string useSkillID = "0";
    public static SceneObject? PlayerNode;

    static InitTest() => GameStatics.EndWithGame(static () => PlayerNode = null);

    public override void OnDevPage()
    {
        if (Gui.Skin.Lives(out var skin)) skin.ButtonTextSize = ButtonTextSize;
    }

    public IEnumerator SendCmdListWaitForSecond(List<string> list, float time)
    {
        // The list is enumerated across many frames, so changing it while the task runs makes the
        // next step throw. The pause also follows the last command.
        foreach (var command in list)
        {
            Utils.SendNearChatPak(command);
            yield return Wait.Seconds(time);
        }
    }

    /// <summary>Draws lines between the waypoints.</summary>
    public void DrawWayPoints()
    {
        for (var j = 0; j < waypoints.Length - 4; j += 4)
        {
            // Each group of four numbers holds two points as x and z. Unused entries are zero, so
            // a group with a value of zero or less is skipped.
            if (waypoints[j] <= 0f || waypoints[j + 1] <= 0f || waypoints[j + 2] <= 0f || waypoints[j + 3] <= 0f) continue;
            Draw.Line(Point(j), Point(j + 2), Colour.Green, LineSeconds);
            // Joins the second point of the previous group to the first of this one. At j = 4 that
            // is entries 2 and 3 to entries 4 and 5; at j = 0 there is no previous group.
            if (j >= 4) Draw.Line(Point(j - 2), Point(j), Colour.Green, LineSeconds);
        }
    }

    Vector3 Point(int at) => new(waypoints[at], LineHeight, waypoints[at + 1]);

    /// <param name="modelName">The name of the requested bundle.</param>
    /// <param name="resObj">The loaded template.</param>
    /// <param name="param1">Not used.</param>
    /// <param name="param2">The position on the x and z axes, the object ID and the rotation in radians.</param>
    /// <param name="param3">Not used.</param>
    public static void LoadSingleFinish(string modelName, EngineObject? resObj, object? param1, object? param2, object? param3)
    {
        // The list is checked before the copy is made, so a missing or short list leaves the
        // present player untouched.
        if (param2 is not IList<object?> { Count: >= 4 } start || !CopyPlayer(resObj).Lives(out var copy)) return;
        if (!SceneObject.Find("PlayerNode").Lives(out var node)) node = new SceneObject("PlayerNode");
        copy.Transform.SetParent(node.Transform, false);
        node.Transform.Position = Vector3.Zero;
        var (x, z, id, yaw) = (Convert.ToSingle(start[0]), Convert.ToSingle(start[1]), Convert.ToUInt16(start[2]), Convert.ToSingle(start[3]));
        copy.Transform.Position = new Vector3(x, 0.5f, z);
        copy.Transform.Euler = new Vector3(0f, yaw * Maths.RadToDeg, 0f);
        // PlayerCha is already the new copy here, because CopyPlayer has replaced it.
        ObjManager.Instance.PlayerCha.PathFinderIns?.SetObjID(id);
        // With the player's own ID, the scripts are told and input stays on. With another ID, the
        // copy loses its input control so that it does not react to the keys.
        if (id == ClientCha.PlayerScnID)
        {
            Scripts.CallModule("PlayerFrameLogic", "UpdateData");
            return;
        }
        if (copy.Get<PlayerControl>().Lives(out var control)) control.Enabled = false;
        copy.Tag = "Player";
    }

    public static void LoadSingleFinishTemp(string modelName, EngineObject? resObj, object? param1, object? param2, object? param3)
    {
        if (!CopyPlayer(resObj).Lives(out var copy)) return;
        if (PlayerNode != null)
        {
            copy.Transform.SetParent(PlayerNode.Transform, false);
            PlayerNode.Transform.Position = Vector3.Zero;
        }
        copy.Transform.LocalPosition = new Vector3(101.373f, 0.456f, 52.85f);
        copy.Transform.LocalRotation = Quaternion.FromEuler(0f, -181f, 0f);
        Scripts.CallModule("PlayerFrameLogic", "UpdateData");
    }

    static SceneObject? CopyPlayer(EngineObject? template)
    {
        // If no copy can be made, this returns before PlayerCha is assigned, so the former
        // character stays current.
        if (!SceneObject.Copy(template).Lives(out var copy)) return null;
        copy.Active = true;
        ObjManager.Instance.PlayerCha = copy.Get<ClientCha>()!;
        return copy;
    }
}
