/*
 * Asks a moderation service to check pictures, given their addresses. Init has to run first,
 * because it builds the account, the signer and the request builder that Detect depends on. Detect
 * then gets a signed Http object from QCloudPornDetect, attaches the callback and starts it, and
 * the raw reply goes to that callback. The score limits are only stored and handed back, and no
 * code here compares a reply with them. The global PornDetect at the end collects addresses from a
 * script table and sends them through the shared Instance.
 */
using System.Globalization;
using System.Security.Cryptography;
using System.Text;
using System.Text.Json;
using Engine;
using Scripting;

namespace com.trvn.porndetect
{
    /// <summary>An account with the picture moderation service. Scripts supply the credentials, as none are built in.</summary>
    public class QCloudPornConf
    {
        /// <summary>
        /// The host is read from the settings when the object is created. If it is empty, Detect
        /// refuses to send anything.
        /// </summary>
        public string mVersion = "1.0.0", mScheme = "https", mHost = PlatformSettings.Get("ModerationHost");
        public string mAppIdValue = "", mSecretIdValue = "", mSecretValue = "", mBucketValue = "";
    }

    /// <summary>Signs requests. A signature is only valid for a short time.</summary>
    public class QCloudPornAuth(string appId, string secretId, string secretKey)
    {
        readonly string mAppId = appId, mSecretId = secretId, mSecretKey = secretKey;
        /// <summary>
        /// The seed comes from a new GUID, so that signers created at the same moment still draw
        /// different numbers.
        /// </summary>
        readonly Random mRand = new(Guid.NewGuid().GetHashCode());

        /// <summary>
        /// The lifetime is in seconds and counts from the device's own clock, in UTC.
        /// </summary>
        public string GetSignature(string bucket, long expire) =>
            GetSignature(bucket, expire, (long)Math.Round((DateTime.UtcNow - DateTime.UnixEpoch).TotalSeconds), mRand.Next());

        /// <summary>
        /// The HMAC-SHA1 of the text is 20 bytes long and is placed before the text itself, then
        /// both are Base64 encoded together. With now = 1000 and expire = 300, the text holds
        /// e=1300 and t=1000. Time and random number are parameters, so the same input gives the
        /// same signature.
        /// </summary>
        internal string GetSignature(string bucket, long expire, long now, int random)
        {
            // The HMAC covers these exact bytes, so the order of the fields matters and the
            // numbers must not depend on the device's language.
            var text = Encoding.UTF8.GetBytes(string.Create(CultureInfo.InvariantCulture, $"a={mAppId}&b={bucket}&k={mSecretId}&e={now + expire}&t={now}&r={random}&f="));
            return Convert.ToBase64String([.. HMACSHA1.HashData(Encoding.UTF8.GetBytes(mSecretKey), text), .. text]);
        }
    }

    public class QCloudPornDetect(QCloudPornConf conf, QCloudPornAuth auth)
    {
        public const string AUTHORIZATION = "Authorization", HOST = "Host", CONTENT_TYPE = "Content-Type";
        const int ValidSeconds = 300;

        readonly QCloudPornConf mConf = conf;
        readonly QCloudPornAuth mAuth = auth;

        /// <summary>
        /// The addresses are turned into JSON here, so later changes to the list do not affect this
        /// request. The signature is also made here and expires 300 seconds later, so the request
        /// should be sent soon.
        /// </summary>
        public Http GetHttp(List<string?> urls)
        {
            var http = new Http();
            http.SetUrl($"{mConf.mScheme}://{mConf.mHost}/detection/pornDetect");
            http.SetBody(JsonSerializer.Serialize(new { appid = mConf.mAppIdValue, bucket = mConf.mBucketValue, url_list = urls }));
            http.SetHeaders(new Dictionary<string, string> { [AUTHORIZATION] = mAuth.GetSignature(mConf.mBucketValue, ValidSeconds) });
            return http;
        }
    }

    /// <summary>Has pictures checked by the moderation service, and holds the score limits above which a picture is rejected.</summary>
    public class PornDetect
    {
        static PornDetect? instance;
        public static PornDetect Instance => instance ??= new PornDetect();
        /// <summary>
        /// When the game ends the instance is dropped together with its account, so Init is needed
        /// again afterwards.
        /// </summary>
        static PornDetect() => GameStatics.EndWithGame(static () => instance = null);

        QCloudPornConf? conf;
        QCloudPornAuth? auth;
        QCloudPornDetect? porn_detect;
        double porn_limit_confidence, porn_limit_hot_score, porn_limit_porn_score;

        public void Init(string appid, string secret_id, string secret_value, string bucket)
        {
            conf = new QCloudPornConf { mAppIdValue = appid, mSecretIdValue = secret_id, mSecretValue = secret_value, mBucketValue = bucket };
            auth = new QCloudPornAuth(appid, secret_id, secret_value);
            porn_detect = new QCloudPornDetect(conf, auth);
            Log.Info("Porn Detect Init ok");
        }

        public void SetPornThresholdValue(double confidence, double hot_score, double porn_score) =>
            (porn_limit_confidence, porn_limit_hot_score, porn_limit_porn_score) = (confidence, hot_score, porn_score);

        public double getLimitConfidece() => porn_limit_confidence;
        public double getLimitHotScore() => porn_limit_hot_score;
        public double getLimitPornScore() => porn_limit_porn_score;

        /// <summary>
        /// The callback is not called if the list is empty or no account or host is set, as these
        /// cases only write to the log.
        /// </summary>
        public void Detect(List<string?> urls, Http.HttpCallback? callback)
        {
            if (urls.Count == 0)
            {
                Log.Error("please set urls,urls'count is 0");
                return;
            }
            for (var i = 0; i < urls.Count; i++) Log.Info($"Detect urls[ {i} ]  = {urls[i]}");
            // Init sets conf before porn_detect, so conf cannot be null once porn_detect exists.
            if (porn_detect is null || conf!.mHost.Length == 0)
            {
                Log.Error("Cannot check pictures, because there is no moderation account or the setting ModerationHost is missing.");
                return;
            }
            var http = porn_detect.GetHttp(urls);
            http.SetCallback(callback);
            http.Execute();
        }
    }
}

/// <summary>Picture moderation for scripts, which pass the addresses in a table.</summary>
public class PornDetect : com.trvn.porndetect.PornDetect
{
    const string Sample = "http://127.0.0.1:80/text.png";

    /// <summary>The addresses of all pictures so far. The list is never cleared, so each call also checks the earlier pictures again.</summary>
    readonly List<string?> urls = [];

    /// <summary>
    /// Script tables count from 1. An entry that is not a string is added as null. The addresses
    /// are kept in this object, but the account used is the one given to Instance.
    /// </summary>
    public void SetDetect(ScriptTable table, com.trvn.porndetect.Http.HttpCallback? callback)
    {
        for (var i = 1; i <= table.Length; i++) urls.Add(table[i] as string);
        Instance.Detect(urls, callback);
    }

    public void HttpCallbackaaaa(object? a, object? b) => DebugLogger.Log("ddd");

    /// <summary>Checks a sample picture, for manual testing.</summary>
    public void CallFuction() => new PornDetect().Detect([Sample], HttpCallbackaaaa);
}
