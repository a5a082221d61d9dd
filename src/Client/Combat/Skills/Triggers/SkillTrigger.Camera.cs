using Engine;
using static GlobalDefine;

// Triggers that affect the camera and the screen.
public partial class SkillTrigger
{
    Vector3 Three(int first) => new(floatData[first], floatData[first + 1], floatData[first + 2]);

    static bool Follows(MainCameraControl camera, ClientCha cha) => camera.followTarget == cha.transCached;

    /// <summary>Whether this is the main player's skill and the camera is following them.</summary>
    static bool IsOwn(MainCameraControl camera, ClientCha source) => source.IsMainPlayer() && Follows(camera, source);

    /// <summary>Shakes the camera if it is following a player within the radius. If the radius is 0, only the main player's own skill shakes it.</summary>
    void ShakeCamera(MethodBase run, ClientCha source)
    {
        var radius = floatData[0];
        if (!MainCameraControl.Instance().Lives(out var camera)) return;
        if (radius > 0f ? !IsPlayerNear(camera, run, radius, source) : !IsOwn(camera, source)) return;
        camera.ShakeCamera(source.chaRotation * Three(1), floatData[4] / ANIM_FPS);
    }

    bool IsPlayerNear(MainCameraControl camera, MethodBase run, float radius, ClientCha source)
    {
        var scan = ScanAround(Player_Filter.Instance, run, radius, source);
        for (var i = 0; i < scan.scanedTargetLength; i++)
            if (Follows(camera, scan.scanedTarget[i]!.targetCha)) return true;
        return false;
    }

    void MoveCamera(ClientCha source)
    {
        if (!MainCameraControl.Instance().Lives(out var camera) || !IsOwn(camera, source)) return;
        float moveTime = shortData[0] / ANIM_FPS, totalTime = shortData[1] / ANIM_FPS;
        camera.MoveCamera(Three(0), Quaternion.FromEuler(Three(3)), Three(6), Quaternion.FromEuler(Three(9)), moveTime, totalTime);
    }

    void DarkenBackground(ClientCha source)
    {
        if (MainCameraControl.Instance().Lives(out var camera) && IsOwn(camera, source)) camera.BlackScreen(floatData[0], floatData[1] / ANIM_FPS);
    }

    static void ShowName(ClientCha source)
    {
        if (source.IsMainPlayer() && DaBiShaLogic.Instance().Lives(out var window)) window.SetShow();
    }
}
