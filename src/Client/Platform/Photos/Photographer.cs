using System.Collections;
using Engine;
using GCGame;
using static GlobalDefine;

/// <summary>
/// Photo mode. Hides the main screen, the name boards and any characters that the player does not want in the picture, applies camera filters, and
/// takes, saves and shares photos. Its window is scripted.
/// </summary>
public class Photographer : Component
{
    const string Depth = "DepthOfField";
    const int MAX_WIDTH = PictureScaling.MaxWidth, Quality = 50;

    static readonly string[] colours = ["LOMO", "WarmToned", "ColdToned", "HDREffect"];

    public int width, height;

    /// <summary>The last photo taken.</summary>
    public Picture? texture;
    public bool inPose;
    public ImageFilterEffect? ife;
    string file_name = "";

    /// <summary>
    /// The player's model while its weapon is hidden, or null. It is stored because the character may not be available when photo mode ends during a
    /// scene change.
    /// </summary>
    ModelVisualManager? unarmed;

    public override void OnWake() => (width, height) = (GameWindow.Width, GameWindow.Height);

    public void StartScreenPhoto()
    {
        // Set this first, because it determines which characters are visible.
        inPose = true;
        foreach (var cha in Others())
        {
            if (cha.clientChaType == ClientChaType.ClientCha_OtherPlayer) cha.SetChaRelationType();
            if (!cha.isNeedShowInCamera()) Show(cha, false);
        }
        UtilsForLua.IsHideBaseLayer(true);
        HeadInfoManager.ShowOrHideNameBoard(false);
        if (ife != null) Destroy(ife);
        ife = null;
        if (MainCamera.Lives(out var camera)) ife = camera.Object.Add<ImageFilterEffect>();
        if (PlayerPreferenceData.CameraDOF == 1) OpenDepth();
        ShowOrHideWeapon(PlayerPreferenceData.CameraLook == 0);
    }

    public void FinishScreenPhoto()
    {
        inPose = false;
        foreach (var cha in Others())
            if (cha.clientChaType == ClientChaType.ClientCha_NPC) Show(cha, true);
        UtilsForLua.IsHideBaseLayer(false);
        HeadInfoManager.ShowOrHideNameBoard(true);
        if (ife.Lives(out var filters))
        {
            filters.CloseEffect(Depth);
            foreach (var colour in colours) filters.CloseEffect(colour);
            Destroy(filters);
        }
        ife = null;
        ShowOrHideWeapon(true);
        if (texture != null) Destroy(texture);
        texture = null;
    }

    /// <summary>Updates the scene after the player changes who and what appears in the photo.</summary>
    public void RefreshObjShowOrHide()
    {
        if (!inPose) return;
        foreach (var cha in Others())
        {
            var isOther = cha.clientChaType == ClientChaType.ClientCha_OtherPlayer;
            if (isOther) cha.SetChaRelationType();
            Show(cha, cha.isNeedShowInCamera() && (!isOther || AutoHideChaHandler.Instance.IsInShowModelList(cha.objID)));
        }
        if (PlayerPreferenceData.CameraDOF == 1) OpenDepth();
        else CloseEffect(Depth);
        ShowOrHideWeapon(PlayerPreferenceData.CameraLook == 0);
    }

    /// <summary>Ends photo mode after a scene change, a lost connection or the character's death, so that nothing stays hidden.</summary>
    public override void OnFrame()
    {
        if (inPose && (ife == null || !ObjManager.Instance.PlayerCha.Lives(out var hero) || hero.IsDie())) FinishScreenPhoto();
    }

    static Camera? MainCamera => GameManager.gameManager.ActiveScene?.MainCamera;

    /// <summary>The characters in the scene, except companions.</summary>
    IEnumerable<ClientCha> Others()
    {
        foreach (var thing in ObjManager.Instance.allClientChaIdInScene.Values.ToArray())
            if (thing is ClientCha cha && cha != null && !IsNeedIgnoreCha(cha)) yield return cha;
    }

    public bool IsNeedIgnoreCha(ClientCha cha) => cha.IsParter();

    static void Show(ClientCha cha, bool shown)
    {
        cha.HideOrShowModel(shown);
        cha.HideOrShowEffect(shown);
    }

    void OpenDepth()
    {
        OpenEffect(Depth);
        if (ife != null && MainCameraControl.Instance().Lives(out var control)) control.SetDOFParams();
    }

    public void OpenEffect(string name)
    {
        if (ife != null) ife.OpenEffect(name);
    }

    public void CloseEffect(string name)
    {
        if (ife != null) ife.CloseEffect(name);
    }

    /// <summary>Turns off all colour filters. Depth of field is not affected.</summary>
    public void ClearAllFliter()
    {
        foreach (var colour in colours) CloseEffect(colour);
    }

    public void SetFliterParams(string name, Vector4 value)
    {
        if (ife != null) ife.SetEffectParameter(name, "", value.x, value.y, value.z, value.w);
    }

    public void ShowOrHideWeapon(bool bshow)
    {
        if (bshow)
        {
            if (unarmed != null) unarmed.EnableEquipVisual(EquipVisual.EQUIPVISUAL_WEAPON, true);
            unarmed = null;
        }
        else if (unarmed == null && ObjManager.Instance.PlayerCha.Lives(out var hero) && hero.visualManager != null)
        {
            unarmed = hero.visualManager;
            unarmed.EnableEquipVisual(EquipVisual.EQUIPVISUAL_WEAPON, false);
        }
    }

    /// <param name="strfun">The script function to call when the photo is ready.</param>
    public void GetScreenTexture(string strfun) => StartTask(CaptureScreen(strfun));

    public IEnumerator CaptureScreen(string strfun)
    {
        Rendering.UseFullResolution();
        yield return Wait.FrameEnd;
        (width, height) = (GameWindow.Width, GameWindow.Height);
        if (texture == null) texture = new Picture(width, height);
        texture.ReadScreen(new Rect(0f, 0f, width, height));
        texture.Apply();
        Scripts.Call(strfun);
        // The file name is only updated after the callback, so a script that saves the photo during the callback uses the previous name.
        file_name = PictureScaling.NameOfNow();
    }

    byte[]? Bytes()
    {
        if (texture != null) return PictureScaling.ToJpeg(texture, width > MAX_WIDTH, (float)GameWindow.Height / GameWindow.Width, Quality);
        Log.Error("There is no photo to save or share.");
        return null;
    }

    public void SavePhoto()
    {
        if (Bytes() is { } picture) PlatformHelper.Instance().SavePhoto(picture, file_name);
    }

    public void SharePhoto()
    {
        if (Bytes() is { } picture && PictureScaling.Save(picture, file_name) is { } path)
            Utils.ShareOversea(Utils.ShareType.ToFaceBook, Utils.ShareContentType.ToFBPhoto, path, "", "", "");
    }

    public bool IsNeedShowShareBtn() => KRSDKLibs.IsWeChatEnvironmentOK();
}
