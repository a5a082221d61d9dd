/*
 * Connects the feed to the phone's cloud storage library. Calls go from the shared TXCosManager
 * through INative to AndroidNative, which invokes static methods of the bridge class by name.
 * Replies arrive later as one string with separated fields; OnPublish, OnDownload and OnDeleteFile
 * split it and pass the parts to the matching callback, which has to be set before the reply
 * comes. The manager's scene object must therefore exist for as long as replies are expected.
 */
using Engine;

namespace com.trvn.media
{
    /// <summary>A component with one shared instance, which is created on first use. Once it has been destroyed, <see cref="Instance"/> stays null.</summary>
    public class SA_Singleton<T> : Component where T : SA_Singleton<T>, new()
    {
        static T? _instance;
        /// <summary>
        /// Also set when the component is destroyed without the game quitting.
        /// </summary>
        static bool applicationIsQuitting;
        /// <summary>
        /// Clearing the flag as well as the instance is what allows Instance to create a component
        /// again.
        /// </summary>
        static SA_Singleton() => GameStatics.EndWithGame(static () => (_instance, applicationIsQuitting) = (null, false));

        public static T? Instance
        {
            get
            {
                // Stops late callers from creating a new object while the game is shutting down,
                // so callers must be ready for null.
                if (applicationIsQuitting) return null;
                // A component that is already in the scene is preferred, so that no second one is
                // created beside it.
                if (_instance == null) _instance = SceneObject.FindFirst<T>();
                // The object is named after the class, here "TXCosManager". Native replies are
                // addressed to that name, so renaming the class would cut them off.
                return _instance != null ? _instance : _instance = new SceneObject(typeof(T).Name).Add<T>();
            }
        }

        /// <summary>
        /// Reads the field directly, so unlike Instance it never creates the component.
        /// </summary>
        public static bool HasInstance => _instance != null;
        public static bool IsDestroyed => !HasInstance;

        public override void OnDestroyed() => End();
        public override void OnQuit() => End();
        static void End() => (_instance, applicationIsQuitting) = (null, true);
    }
}

namespace com.trvn.media.cos
{
    /// <summary>The native interface of the cloud storage.</summary>
    public abstract class INative
    {
        /// <summary>
        /// Separates the fields of a reply. It has to match what the native side writes, or Fields
        /// finds too few parts.
        /// </summary>
        public const string DATA_SPLITTER = "|";

        public abstract void InitCos(string appId, string bucketName, string secretId, string secretKey, string region, bool isDebug);
        public abstract void SetBucketName(string bucketName);
        public abstract void UploadFile(string path, long time);
        public abstract void UploadFile(string path, string dir, long time);
        public abstract void DownloadFile(string url, string savePath);
        public abstract void DownloadFile(string url, string savePath, long time);
        public abstract float GetUploadProgress();
        public abstract float GetDownloadProgress();
        public abstract void DeleteFile(string path, long time);
    }

    public class AndroidNative : INative
    {
        /// <summary>
        /// The bridge class and its methods are found by name at run time. A wrong name does not
        /// stop the build; it only shows up as a logged warning.
        /// </summary>
        public const string Bridge = "com.trvn.media.cos.AN_Bridge";

        public override void InitCos(string appId, string bucketName, string secretId, string secretKey, string region, bool isDebug) =>
            Call("InitCos", appId, bucketName, secretId, secretKey, region, isDebug);
        public override void SetBucketName(string bucketName) => Call("SetBucketName", bucketName);
        /// <summary>
        /// Uses the same native method as the overload with a folder, and passes an empty folder.
        /// </summary>
        public override void UploadFile(string path, long time) => UploadFile(path, "", time);
        public override void UploadFile(string path, string dir, long time) => Call("UploadFile", path, dir, time);
        public override void DownloadFile(string url, string savePath) => Call("DownloadFile", url, savePath);
        public override void DownloadFile(string url, string savePath, long time) => Call("DownloadFile", url, savePath, time);
        /// <summary>
        /// A failed call returns the default value, so a progress of 0 can also mean that the
        /// bridge could not be reached.
        /// </summary>
        public override float GetUploadProgress() => CallAndroidNativeBridge<float>("GetUploadProgress");
        public override float GetDownloadProgress() => CallAndroidNativeBridge<float>("GetDownloadProgress");
        /// <summary>
        /// The native name differs from the C# one here.
        /// </summary>
        public override void DeleteFile(string path, long time) => Call("DeleteFileFromCos", path, time);

        static void Call(string method, params object[] args) => CallAndroidNativeBridge<object>(method, args);

        /// <summary>Calls a native method. If that fails, logs the error and returns the default value.</summary>
        public static T? CallAndroidNativeBridge<T>(string method, params object[] args)
        {
            try
            {
                return PhoneCalls.Static<T>(Bridge, method, args);
            }
            catch (Exception e)
            {
                Log.Warning($"Cannot call {method} on the cloud storage: {e.Message}");
                return default;
            }
        }
    }

    /// <summary>Manages players' files in the cloud storage. The native side sends its replies to this scene object by name.</summary>
    public class TXCosManager : SA_Singleton<TXCosManager>
    {
        /// <summary>
        /// Takes the place of a reply with fewer than three fields, so callbacks still run and get
        /// the code "-1". The array is shared and must not be changed.
        /// </summary>
        static readonly string[] unreadable = ["-1", "", ""];
        static INative? _iNative;
        static TXCosManager() => GameStatics.EndWithGame(static () => _iNative = null);

        /// <summary>
        /// Created on first use and kept until the game ends.
        /// </summary>
        public static INative iNative => _iNative ??= new AndroidNative();

        /// <summary>
        /// The callbacks start as empty functions, so a reply that arrives before one is set is
        /// ignored without a null check.
        /// </summary>
        public Action<string, string, string> OnUploadFileAction = static (_, _, _) => { };
        public Action<string, string, string> OnDownloadAction = static (_, _, _) => { };
        public Action<string, string, string> OnDeleteFileAction = static (_, _, _) => { };

        /// <summary>
        /// The object has to outlive the scene it was created in, because replies are sent to it
        /// and Instance does not replace it once it is destroyed.
        /// </summary>
        public override void OnWake() => Object.Survive();

        public void InitCos(string appId, string bucketName, string secretId, string secretKey, string region, bool isDebug) =>
            iNative.InitCos(appId, bucketName, secretId, secretKey, region, isDebug);
        public void UploadFile(string path, string dir, long time) => iNative.UploadFile(path, dir, Known(time));
        public void UploadFile(string path, long time) => iNative.UploadFile(path, Known(time));
        /// <summary>
        /// A time of -1 becomes the current Unix time, while 0 is passed on unchanged.
        /// </summary>
        public void DeleteFile(string path, long time) => iNative.DeleteFile(path, Known(time));
        public float GetUpLoadProgress() => iNative.GetUploadProgress();
        public float GetDownloadProgress() => iNative.GetDownloadProgress();
        public void DownloadFile(string url, string savePath) => iNative.DownloadFile(url, savePath);
        public void DownloadFileNeedSign(string url, string savePath, long time) => iNative.DownloadFile(url, savePath, Known(time));
        public void SetBucketName(string bucketName) => iNative.SetBucketName(bucketName);
        public void SetFakeImageRemotePath(string path) { }

        /// <summary>Returns the given Unix time, or the current time if it is negative.</summary>
        static long Known(long time) => time < 0 ? DateTimeOffset.UtcNow.ToUnixTimeSeconds() : time;

        /// <summary>
        /// Fields after the third are ignored: "0|a|b|c" is read as 0, a and b. A separator inside
        /// a value would shift the fields behind it.
        /// </summary>
        static string[] Fields(string answer) => answer.Split(INative.DATA_SPLITTER) is { Length: >= 3 } fields ? fields : unreadable;

        /// <summary>
        /// The reply "0|feed/a.jpg|/tmp/a.jpg" reaches the callback as "0", "/tmp/a.jpg",
        /// "feed/a.jpg".
        /// </summary>
        public void OnPublish(string answer) => PassReply(OnUploadFileAction, answer);
        public void OnDownload(string answer) => PassReply(OnDownloadAction, answer);

        /// <summary>Passes a reply to a callback. The remote path comes before the local one in the reply, but after it in the callback.</summary>
        static void PassReply(Action<string, string, string> action, string answer)
        {
            var fields = Fields(answer);
            try
            {
                // An exception from the callback is logged below and does not reach the native
                // caller.
                action(fields[0], fields[2], fields[1]);
            }
            catch (Exception e)
            {
                Log.Warning($"Cannot handle a reply from the cloud storage: {e.Message}");
            }
        }

        public void OnDeleteFile(string answer)
        {
            var fields = Fields(answer);
            // Unlike in PassReply, the order stays as received, because MomentsUGC.OnDeleted
            // expects the code, the message and then the remote path.
            OnDeleteFileAction(fields[0], fields[1], fields[2]);
        }
    }
}
