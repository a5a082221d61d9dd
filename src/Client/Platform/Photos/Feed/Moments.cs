/*
 * Forwards the feed's script calls to the classes that do the work: requests to NetHttp, photos to
 * MomentsTakePhoto, files to the file manager and cloud storage to TXCosManager. Results of
 * requests come back through ProxyLua, which passes them to the script function set by
 * SetLuaFunction, with the callback ID first; without that function they are dropped. The order of
 * setup matters: downLoadPath before InitialNetHttp, SetTakeInfo before the camera or photo
 * library, and InitCos and SetUGCDir before uploads and deletions.
 */
using com.common.utils;
using com.trvn;
using com.trvn.media.cos;
using com.trvn.moments.net;
using Engine;
using Scripting;

namespace com.trvn.moments
{
    /// <summary>Gives scripts access to the players' social feed, including its server, files, photos and cloud storage.</summary>
    public class Moments
    {
        string m_downLoadPath = "", ugcDir = "";
        bool enableLog;
        readonly NetHttp netHttp = new();
        readonly MomentsTakePhoto momentsTakePhoto = new();
        readonly IFileManager imomentsfilemanager = new FileManager();
        readonly MomentsUGC imomentsUGC = new();
        readonly MomentsSpeech momentsSpeech = new();

        /// <summary>Sets the script function that receives all results.</summary>
        public void Init(VirtualLuaFunction function) => ProxyLua.SetProxyLua(function);

        public string downLoadPath
        {
            // Reading creates the folder if it is missing, unless the path is empty.
            get => FeedFolder.Made(m_downLoadPath);
            // If scripts may not write to the folder, an error is logged and the old value stays.
            // An accepted folder is created and announced with an event.
            set => FeedFolder.Set(ref m_downLoadPath, value);
        }

        public string wwwurl { set => netHttp.SetHttpRequestUrl(value); }

        /// <summary>
        /// NetHttp keeps its own copy of the folder and downloads into that, so a later change of
        /// downLoadPath does not affect downloads until this is called again.
        /// </summary>
        public void InitialNetHttp() => netHttp.downLoadPath = downLoadPath;
        public void HttpRequest(string actionData, int finshId, int errorId) => netHttp.HttpRequest(actionData, finshId, errorId);
        public void HttpDownLoad(string url, int finshId, int progressFunc) => netHttp.HttpDownLoad(url, finshId, progressFunc);
        public void QueneWWWLoad(string url, int finshId) => netHttp.QueneWWWLoad("file://" + url, finshId);
        public void QueneWWWLoadCancel(int finshId) => netHttp.QueneWWWLoadCancel(finshId);
        public void FourceWWWLoad(string url, int finshId) => netHttp.FourceWWWLoad(url, finshId);

        public void SetTakeInfo(bool isCrop, string relativePath, int compressRatio, int bigPhotoWidth, int bigPhotoHeight, int smallPhotoWidth, int smallPhotoHeight) =>
            momentsTakePhoto.SetTakeInfo(isCrop, relativePath, compressRatio, bigPhotoWidth, bigPhotoHeight, smallPhotoWidth, smallPhotoHeight);

        public void SetTakePhotoCallBackFuncID(int funcID) => momentsTakePhoto.SetTakePhotoCallBackFuncID(funcID);
        public void SetClipImageCallBackFuncID(int funcID) => momentsTakePhoto.SetClipImageCallBackFuncID(funcID);
        /// <summary>
        /// Goes straight to the picker, but the photo comes back through the handler that
        /// SetTakeInfo registered for momentsTakePhoto.
        /// </summary>
        public void OpenCamera(bool isCubeCrop) => media.image.TakePhotoManager.Instance.OpenCamera(isCubeCrop);
        public void OpenPhotoLibrary(bool isCubeCrop) => media.image.TakePhotoManager.Instance.OpenPhotoLibrary(isCubeCrop);
        public void ClipImage(string fileName, int ratio, int width, int height) => momentsTakePhoto.ClipImage(fileName, ratio, width, height);

        public void SetRootFilePath(string path) => imomentsfilemanager.SetRootFilePath(path);
        public void DeleteDirectory(string folderFullName, int proNum, int timeSecond, int limitDeleteSize, int limitDeleteSizeTo, int progressid, int finshId) =>
            imomentsfilemanager.DeleteDirectory(folderFullName, proNum, timeSecond, limitDeleteSize, limitDeleteSizeTo, progressid, finshId);
        public void SetOutOfDiskSpace(int callbackid) => imomentsfilemanager.SetOutOfDiskSpace(callbackid);
        public void DeleteFile(string filePath) => imomentsfilemanager.DeleteFile(filePath);

        public void InitCos(string appId, string bucketName, string secretId, string secretKey, string region, bool isDebug)
        {
            try
            {
                if (TXCosManager.Instance.Lives(out var storage)) storage.InitCos(appId, bucketName, secretId, secretKey, region, isDebug);
            }
            catch (Exception e)
            {
                // A failed native call does not get here, because AndroidNative catches and logs
                // it. Other exceptions are logged and still reach the caller.
                Engine.Log.Error(e.ToString());
                throw;
            }
        }

        public void SetCosFakeImageRemotePath(string netUrl)
        {
            if (TXCosManager.Instance.Lives(out var storage)) storage.SetFakeImageRemotePath(netUrl);
        }

        public void SetUGCDir(string dir) => ugcDir = dir;

        public void FileUpload(string url, long timeSec, int finshid, int progressid)
        {
            Engine.Log.Info("LocalPath:" + url);
            Engine.Log.Info("CosDir:" + ugcDir);
            // The request takes the folder as it is now, so a later SetUGCDir does not redirect an
            // upload that is still waiting.
            MonoMoments.Request(new FileUpload { url = url, dir = ugcDir, uploadFileTime = timeSec, luaIdFinsh = finshid, luaidProgress = progressid });
        }

        /// <summary>
        /// With ugcDir "12" and url "a.jpg" the remote path is "12/a.jpg"; with an empty ugcDir it
        /// is "a.jpg".
        /// </summary>
        public void DeleteUgcFile(string url, int timeSec, int callbackid) => imomentsUGC.DeleteUgcFile(ugcDir.Length == 0 ? url : $"{ugcDir}/{url}", timeSec, callbackid);

        public void SetEnableLog(bool enable) => enableLog = enable;

        public void Log(int type, string str)
        {
            if (!enableLog) return;
            // In frame 120 the text "x" becomes "Moments:120:x". Types other than 0, 1 and 2 write
            // nothing.
            var line = $"Moments:{Clock.Frame}:{str}";
            if (type == 0) Engine.Log.Info(line);
            else if (type == 1) Engine.Log.Warning(line);
            else if (type == 2) Engine.Log.Error(line);
        }

        public void ShutDown() { }

        // The feed does not support voice messages.
        public void InitSpeechEngine(string appId, string appKey) { }
        public void StartSpeaking() { }
        public void StopSpeaking() { }
        public void Cancel() { }
        public void Play(int audioIndex) { }
        public void StopPlay() { }
        public void PlayAudio(byte[] bytes) { }
        public void RemoveAllRecord() { }
        public void SetMaxRecordInterval(float seconds) { }
        public void SetRecognizeEnable(bool enable) { }
        public void SetDebug(bool enable) { }
        public void SetVolumeGain(float gain) { }
        public void SetSpeechRelatedCallBackFuncID(int funcID) => momentsSpeech.m_SpeechRelatedCallBackFuncID = funcID;
    }

    /// <summary>Deletes content that the player has published.</summary>
    public class MomentsUGC
    {
        /// <summary>
        /// The ID that waits for a reply, or -1 if there is none. Only one is held at a time.
        /// </summary>
        int _deleteUgcFileCallBackId = -1;

        public void DeleteUgcFile(string remotePath, int timeSec, int callbackid)
        {
            if (!TXCosManager.Instance.Lives(out var storage)) return;
            // A different ID replaces the held one, and scripts are told that the old one is
            // released. Repeating ID 7 before its reply keeps it; after the reply the field is -1,
            // so 7 is registered anew.
            if (callbackid != _deleteUgcFileCallBackId)
            {
                ProxyLua.DestoryId(ref _deleteUgcFileCallBackId);
                _deleteUgcFileCallBackId = callbackid;
                storage.OnDeleteFileAction = OnDeleted;
            }
            storage.DeleteFile(remotePath, timeSec);
        }

        void OnDeleted(string code, string message, string remotePath)
        {
            // The result must go out first, because releasing the ID sets it to -1. For ID 7,
            // scripts receive 7 with the three values, and then -1 with 7.
            ProxyLua.Call(_deleteUgcFileCallBackId, code, message, remotePath);
            ProxyLua.DestoryId(ref _deleteUgcFileCallBackId);
        }
    }

    /// <summary>Voice messages, which the feed does not support.</summary>
    public class MomentsSpeech
    {
        public int m_SpeechRelatedCallBackFuncID = -1;
    }
}

/// <summary>The class through which scripts access the social feed.</summary>
public class Moments : com.trvn.moments.Moments
{
    /// <summary>Collects the arguments of each call on a stack so that nested calls do not mix them up.</summary>
    public sealed class LuaFunctionProxy(ScriptFunction func) : VirtualLuaFunction
    {
        readonly Stack<List<object?>> calls = new();

        public bool BeginCall()
        {
            calls.Push([]);
            return true;
        }

        /// <summary>
        /// Adds to the innermost open call. BeginCall must come first, because Peek throws on an
        /// empty stack.
        /// </summary>
        public void Push(int value) => calls.Peek().Add(value);
        public void Push(string? value) => calls.Peek().Add(value);
        public void Push(double value) => calls.Peek().Add(value);
        public void Push(object? value) => calls.Peek().Add(value);
        /// <summary>
        /// The list is popped before the function runs, so the stack is already in order if the
        /// function throws or causes another call.
        /// </summary>
        public void EndPCall() => func.CallAll([.. calls.Pop()]);
    }

    public void SetLuaFunction(ScriptFunction function) => Init(new LuaFunctionProxy(function));
}
