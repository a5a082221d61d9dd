/*
 * Turns a photo from the picker into a result for scripts. SetTakeInfo registers the two handlers;
 * OnTakePhoto then asks for a small copy of each new photo, and OnClipPhoto loads that copy and
 * reports it. Scripts can also request a small picture themselves with ClipImage, and cliptype,
 * set before each clipping, decides which callback gets the result.
 */
using System.Collections;
using com.trvn.media.image;
using Engine;

namespace com.trvn.moments;

/// <summary>Photos that the player takes or picks for the feed, each with a small copy.</summary>
public class MomentsTakePhoto
{
    /// <summary>The possible values of <c>cliptype</c>. They show whether the small picture was requested by a script or belongs to a new photo.</summary>
    const int ForScripts = 1, ForNewPhoto = 2;

    /// <summary>
    /// These IDs are not released after a result, so one ID serves repeated photos. With -1,
    /// ProxyLua drops the result.
    /// </summary>
    int TakePhotoFinshID = -1, ClipPhotoFinishID = -1;
    string bigTextureName = "", smallTextureName = "", m_DownLoadPath = "";
    int m_SmallTextureWidth, m_SmallTextureHeight, m_SmallTextureCompressRatio = 100, cliptype;

    public void SetTakePhotoCallBackFuncID(int id) => TakePhotoFinshID = id;
    public void SetClipImageCallBackFuncID(int id) => ClipPhotoFinishID = id;
    public void SetDownLoadPath(string path) => m_DownLoadPath = path;

    public void SetTakeInfo(bool isCrop, string relativePath, int compressRatio, int bigPhotoWidth, int bigPhotoHeight, int smallPhotoWidth, int smallPhotoHeight)
    {
        (m_SmallTextureWidth, m_SmallTextureHeight, m_SmallTextureCompressRatio) = (smallPhotoWidth, smallPhotoHeight, compressRatio);
        var picker = TakePhotoManager.Instance;
        // If the picker refuses, the folder and handlers stay as they were, but the sizes for
        // small pictures have already changed.
        if (!picker.Init(isCrop, relativePath, compressRatio, bigPhotoWidth, bigPhotoHeight)) return;
        // No separator is added here or before file names, so the parts must bring their own:
        // "/feed/" and "a.jpg" give "/feed/a.jpg" below the persistent folder.
        SetDownLoadPath(Folders.Persistent + relativePath);
        picker.SetTakePhotoEvent(OnTakePhoto);
        picker.SetClipPhotoEvent(OnClipPhoto);
    }

    public void ClipImage(string fileName, int ratio, int width, int height)
    {
        cliptype = ForScripts;
        TakePhotoManager.Instance.ClipImage(fileName, ratio, width, height);
    }

    void OnTakePhoto(string fileName)
    {
        if (fileName.Length == 0) return;
        Log.Error("fileName:" + fileName);
        (bigTextureName, cliptype) = (fileName, ForNewPhoto);
        // The name and cliptype are set before this call because OnClipPhoto depends on them.
        TakePhotoManager.Instance.ClipImage(fileName, m_SmallTextureCompressRatio, m_SmallTextureWidth, m_SmallTextureHeight);
    }

    void OnClipPhoto(string fileName)
    {
        if (fileName.Length == 0) return;
        Log.Error("smallFileName:" + fileName);
        smallTextureName = fileName;
        if (cliptype == ForScripts) TakePhotoManager.Instance.StartTask(LoadSmallTexture());
        else if (cliptype == ForNewPhoto) TakePhotoManager.Instance.StartTask(LoadTexture());
    }

    IEnumerator LoadTexture()
    {
        // This method is not an iterator, so both paths are fixed when it is called, and a later
        // photo cannot change them while the picture loads.
        var (photo, small) = (m_DownLoadPath + bigTextureName, m_DownLoadPath + smallTextureName);
        return Load(small, picture => TakePhotoFinsh(picture, photo, small), error => TakePhotoFinsh(null, "", error));
    }

    IEnumerator LoadSmallTexture()
    {
        var small = m_DownLoadPath + smallTextureName;
        return Load(small, picture => ClipPhotoFinsh(picture, small), error => ClipPhotoFinsh(null, error));
    }

    static IEnumerator Load(string path, Action<Picture> done, Action<string> failed)
    {
        using var request = new WebRequest("GET", "file://" + path);
        request.Send();
        yield return request;
        var picture = new Picture(1, 1);
        // The picture is decoded only if the request succeeded. A request error is kept as it is,
        // a decoded picture leaves the error empty, and undecodable data gives the "is no picture"
        // text.
        var error = request.Error.Length > 0 || picture.Load(request.Bytes) ? request.Error : path + " is no picture";
        if (error.Length == 0)
        {
            done(picture);
            yield break;
        }
        Log.Error(error);
        failed(error);
    }

    /// <summary>
    /// On failure the picture is null, the path is empty and smallPath carries the error text.
    /// </summary>
    public virtual void TakePhotoFinsh(Picture? picture, string path, string smallPath) => ProxyLua.Call(TakePhotoFinshID, picture, path, smallPath);
    /// <summary>
    /// On failure the picture is null and the path carries the error text.
    /// </summary>
    public virtual void ClipPhotoFinsh(Picture? picture, string path) => ProxyLua.Call(ClipPhotoFinishID, picture, path);
}
