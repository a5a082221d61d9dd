/*
 * Turns the JSON reply of the moderation service into one Feedback per picture, or into a
 * FeedbackError if the request as a whole failed. The constructor only stores the text, so
 * Initialize must run before the results are read; until then IsSuccess returns true and the list
 * is empty. Initialize should run once, because a second run would append the same entries again.
 * Feedback.IsPorn then judges a picture by the limits in PornDetect.
 */
using System.Text.Json;
using System.Text.Json.Nodes;
using Engine;

namespace com.trvn.porndetect;

/// <summary>The reason why a moderation request failed.</summary>
public class FeedbackError
{
    public int code = -10086;
    public string message = "known error", url = "";
}

/// <summary>The moderation scores of a picture, from 0 to 100.</summary>
public class FeedbackData
{
    public int result = 2, forbid_status;
    public double confidence, hot_score, normal_score, porn_score;
}

/// <summary>The moderation result for one picture.</summary>
public class Feedback
{
    public const int ERROR_CODE = -100086;
    const int Indecent = 1;

    public int code = ERROR_CODE;
    public string message = "", url = "";
    public FeedbackData? data;

    public bool IsFeedbackOk() => code == 0;

    public bool IsPorn()
    {
        // Read leaves data null when an entry cannot be parsed, so false here means that there is
        // no verdict. IsFeedbackOk tells the two cases apart.
        if (data is null)
        {
            Log.Error("FeedbackData.data is null ");
            return false;
        }
        var limits = PornDetect.Instance;
        // One criterion is enough, and the limits themselves still pass: with a limit of 90, a
        // score of 90 is accepted and 90.5 is not.
        return data.result == Indecent || data.hot_score > limits.getLimitHotScore() || data.porn_score > limits.getLimitPornScore()
            || data.confidence > limits.getLimitConfidece();
    }
}

/// <summary>The complete reply of the moderation service.</summary>
public class FeedbackSet(string result)
{
    readonly string mResultJson = result;
    readonly List<Feedback> mFeedbacks = [];
    bool mResult = true;
    FeedbackError mFeedbackError = new();

    public bool IsSuccess() => mResult;
    public FeedbackError GetError() => mFeedbackError;
    public List<Feedback> GetFeedbacks() => mFeedbacks;
    public string getJsonResult() => mResultJson;

    /// <summary>Parses the reply.</summary>
    public void Initialize()
    {
        JsonNode? answer = null;
        try
        {
            answer = JsonText.Read(mResultJson);
        }
        catch (JsonException e)
        {
            // Only the message is replaced; the code keeps its default of -10086.
            mFeedbackError.message = e.Message;
            mResult = false;
            return;
        }
        mResult = IsDetectionOk(answer);
        if (!mResult) return;
        // The node is not null here, because IsDetectionOk accepts only an object. A result_list
        // that is not an array gives an empty list, and the reply still counts as a success.
        foreach (var entry in answer!["result_list"] as JsonArray ?? []) mFeedbacks.Add(Read(entry));
    }

    bool IsDetectionOk(JsonNode? answer)
    {
        if (answer is null)
        {
            mFeedbackError.message = "json result is null";
            return false;
        }
        if (answer is JsonObject reply && reply.ContainsKey("result_list")) return true;
        mFeedbackError = new FeedbackError();
        // The three values are read before any is assigned, so one missing key leaves all the
        // defaults in place, and only the message is then replaced.
        var fault = Try(() =>
            (mFeedbackError.code, mFeedbackError.message, mFeedbackError.url) = (Value<int>(answer, "code"), Value<string>(answer, "message"), Value<string>(answer, "url")));
        if (fault is not null) mFeedbackError.message = fault;
        return false;
    }

    static Feedback Read(JsonNode? entry)
    {
        var read = new Feedback();
        // The new Feedback replaces the default only once every field has been read. An entry
        // without porn_score therefore keeps ERROR_CODE and null data, with the message "There is
        // no porn_score", and the other entries are still read.
        var fault = Try(() =>
        {
            var data = entry?["data"];
            read = new Feedback
            {
                code = Value<int>(entry, "code"), message = Value<string>(entry, "message"), url = Value<string>(entry, "url"),
                data = new FeedbackData
                {
                    result = Value<int>(data, "result"), forbid_status = Value<int>(data, "forbid_status"), confidence = Value<double>(data, "confidence"),
                    hot_score = Value<double>(data, "hot_score"), normal_score = Value<double>(data, "normal_score"), porn_score = Value<double>(data, "porn_score"),
                },
            };
        });
        if (fault is not null) read.message = fault;
        return read;
    }

    /// <summary>
    /// A missing key and a JSON null both throw FormatException, and a value of the wrong kind
    /// makes GetValue throw; Try turns either into a message.
    /// </summary>
    static T Value<T>(JsonNode? node, string key) => (node as JsonObject)?[key] is { } value ? value.GetValue<T>() : throw new FormatException($"There is no {key}");

    /// <summary>Returns the error message, or null if reading succeeded.</summary>
    static string? Try(Action read)
    {
        try
        {
            read();
            return null;
        }
        catch (Exception e) when (e is FormatException or InvalidOperationException)
        {
            return e.Message;
        }
    }
}
