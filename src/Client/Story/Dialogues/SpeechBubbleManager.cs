using Engine;
using GCGame.Table;
using Scripting;
using static GlobalDefine;

public class SpeechData(Tab_NPCSpeech speechTab)
{
    public Tab_NPCSpeech speechTab = speechTab;

    /// <summary>Whether the line can be said. Cleared after use for lines that are only said once.</summary>
    public bool canTriggered = true;

    public bool CanTrigger() => canTriggered;

    /// <summary>The first parameter from the table, which is the only one used. Its meaning depends on the event.</summary>
    public int Param => speechTab.getTriggerParamCount() > 0 ? speechTab.GetTriggerParambyIndex(0) : 0;
}

/// <summary>The lines that a character can say on one kind of occasion.</summary>
public class SpeechTypeData
{
    public const float Blocked = -1f;

    public readonly List<SpeechData> speechDataList = [];

    /// <summary>The time in seconds until the next line can be said, or <see cref="Blocked"/> if another event must clear it first.</summary>
    public float triggerCD;

    public bool CanTrigger() => triggerCD == 0f;
}

/// <summary>Speech bubbles above a character's name.</summary>
public class SpeechBubbleManager(ClientCha owner)
{
    public enum SpeechEvent
    {
        SPEECHEVENT_BORN = 0, SPEECHEVENT_DIE = 1, SPEECHEVENT_UPDATELOOP = 2, SPEECHEVENT_UPDATEHPCENT = 3, SPEECHEVENT_UPDATENEAROTHERNPC = 4,
        SPEECHEVENT_MISSIONACCEPT = 5, SPEECHEVENT_MISSIONFINISH = 6, SPEECHEVENT_INBATTLE = 7, SPEECHEVENT_OUTBATTLE = 8,
    }

    /// <summary>The kinds of occasion, with the numbers used in the table.</summary>
    enum Occasion { Born, Die, Loop, MissionAccept, MissionFinish, Battle, Health, Near, Number }

    const float TickSeconds = 1f;
    const int DefaultSeconds = 5;

    static readonly Dictionary<int, List<Tab_NPCSpeech>> GlobalSpeechMap = [];

    /// <summary>The table from which the map was built.</summary>
    static object? sorted;

    static SpeechBubbleManager() => GameStatics.EndWithGame(static () =>
    {
        GlobalSpeechMap.Clear();
        sorted = null;
    });

    readonly ClientCha ownerCha = owner;
    readonly SpeechTypeData?[] ownerSpeechMap = new SpeechTypeData?[(int)Occasion.Number];
    readonly List<SpeechData> speechDataContainer = [], canTriggerSpeechDataContainer = [];
    TargetScan? targetScan;
    float currDeltaTime, currBubbleLastTime;
    bool isBubbleShow, isInitialized;

    public float GetBubleLastTime() => currBubbleLastTime;

    /// <summary>Groups all lines by character. If several rows have the same key, only the first one is used.</summary>
    public static void InitGlobalSpeechMap()
    {
        var table = TableManager.GetNPCSpeech();
        if (ReferenceEquals(sorted, table)) return;
        sorted = table;
        GlobalSpeechMap.Clear();
        foreach (var rows in table.Values)
        {
            if (rows is not [{ TriggerType: < (byte)Occasion.Number } row, ..]) continue;
            if (!GlobalSpeechMap.TryGetValue(row.RoleAttrID, out var lines)) GlobalSpeechMap.Add(row.RoleAttrID, lines = []);
            lines.Add(row);
        }
    }

    public void Init()
    {
        if (isInitialized || ownerCha == null) return;
        foreach (var row in GlobalSpeechMap.GetValueOrDefault(ownerCha.objAttrID) ?? []) (ownerSpeechMap[row.TriggerType] ??= new SpeechTypeData()).speechDataList.Add(new SpeechData(row));
        isInitialized = true;
    }

    public void OnUpdate(float delta)
    {
        if (!isInitialized || ownerCha == null) return;
        foreach (var lines in ownerSpeechMap)
            if (lines is { triggerCD: > 0f }) lines.triggerCD = MathF.Max(0f, lines.triggerCD - delta);
        if (isBubbleShow)
        {
            if (currBubbleLastTime > 0f) currBubbleLastTime -= delta;
            if (currBubbleLastTime <= 0f) HideSpeechBubble();
        }
        if (currDeltaTime > 0f)
        {
            currDeltaTime -= delta;
            return;
        }
        TriggerEvent(SpeechEvent.SPEECHEVENT_UPDATELOOP, 0f, 0, 0);
        TriggerEvent(SpeechEvent.SPEECHEVENT_UPDATEHPCENT, 0f, 0, 0);
        TriggerEvent(SpeechEvent.SPEECHEVENT_UPDATENEAROTHERNPC, 0f, 0, 0);
        currDeltaTime += TickSeconds;
    }

    static bool IsOnline => GameManager.gameManager != null && GameManager.gameManager.ClientNetType == ClientNetConnectType.OnLine;
    SpeechTypeData? Lines(Occasion occasion) => ownerSpeechMap[(int)occasion];

    /// <param name="floatParam1">Not used.</param>
    /// <param name="intParam1">The mission ID, for mission events.</param>
    /// <param name="intParam2">Not used.</param>
    public void TriggerEvent(SpeechEvent _event, float floatParam1, int intParam1, int intParam2)
    {
        if (!isInitialized) return;
        switch (_event)
        {
            case SpeechEvent.SPEECHEVENT_DIE: SayOnce(Occasion.Die); break;
            case SpeechEvent.SPEECHEVENT_UPDATELOOP: Chatter(); break;
            case SpeechEvent.SPEECHEVENT_UPDATENEAROTHERNPC: Greet(); break;
            case SpeechEvent.SPEECHEVENT_MISSIONACCEPT: SpeakOfMission(Occasion.MissionAccept, intParam1); break;
            case SpeechEvent.SPEECHEVENT_MISSIONFINISH: SpeakOfMission(Occasion.MissionFinish, intParam1); break;
            // In online scenes, the server triggers the lines for the events below, so ignore these events here.
            case var _ when IsOnline: break;
            case SpeechEvent.SPEECHEVENT_BORN: SayOnce(Occasion.Born); break;
            case SpeechEvent.SPEECHEVENT_INBATTLE: SayOnce(Occasion.Battle); break;
            case SpeechEvent.SPEECHEVENT_OUTBATTLE when Lines(Occasion.Battle) is { } lines: lines.triggerCD = 0f; break;
            case SpeechEvent.SPEECHEVENT_UPDATEHPCENT: SpeakOfHealth(); break;
        }
    }

    /// <summary>Returns the lines that can be said now. The list is reused by the next call.</summary>
    public List<SpeechData> GetCanTriggerSpeech(SpeechTypeData? lines)
    {
        canTriggerSpeechDataContainer.Clear();
        if (lines?.CanTrigger() == true)
            foreach (var line in lines.speechDataList)
                if (line.CanTrigger()) canTriggerSpeechDataContainer.Add(line);
        return canTriggerSpeechDataContainer;
    }

    public static bool CanShowSpeech(SpeechData line) => line.speechTab.RandNum >= Dice.Range(0, 100) + 1;

    /// <summary>Says a random line if its probability allows it. Returns the line, or null if nothing was said.</summary>
    SpeechData? SayOneOf(List<SpeechData> lines)
    {
        if (lines.Count == 0) return null;
        var line = lines[Dice.Range(0, lines.Count)];
        if (!CanShowSpeech(line)) return null;
        ShowSpeechBubble(line.speechTab.Id);
        return line;
    }

    void SayOnce(Occasion occasion)
    {
        var lines = GetCanTriggerSpeech(Lines(occasion));
        if (lines.Count == 0) return;
        SayOneOf(lines);
        Lines(occasion)!.triggerCD = SpeechTypeData.Blocked;
    }

    void Chatter()
    {
        if (SayOneOf(GetCanTriggerSpeech(Lines(Occasion.Loop))) is { } said) Lines(Occasion.Loop)!.triggerCD = said.Param;
    }

    /// <summary>Marks all matching lines as used, and says one of them.</summary>
    void Spend(Predicate<SpeechData> isMeant, List<SpeechData> from)
    {
        speechDataContainer.Clear();
        foreach (var line in from)
        {
            if (!isMeant(line)) continue;
            line.canTriggered = false;
            speechDataContainer.Add(line);
        }
        SayOneOf(speechDataContainer);
    }

    void SpeakOfMission(Occasion occasion, int mission)
    {
        if (GetCanTriggerSpeech(Lines(occasion)) is { Count: > 0 } lines) Spend(line => line.Param == mission, lines);
    }

    /// <summary>
    /// Says the line for the highest health threshold that the character has fallen below. If it has also fallen below lower ones, their lines follow
    /// at one-second intervals.
    /// </summary>
    void SpeakOfHealth()
    {
        var lines = GetCanTriggerSpeech(Lines(Occasion.Health));
        var most = ownerCha.GetChaAtb(CharAtb.ChgAtb_MaxHP);
        if (lines.Count == 0 || most < 1) return;
        var percent = ownerCha.GetChaAtb(CharAtb.ChgAtb_HP) / (float)most * 100f;
        var threshold = -1;
        foreach (var line in lines)
            if (line.Param >= percent && line.Param > threshold) threshold = line.Param;
        if (threshold > 0) Spend(line => line.Param == threshold, lines);
    }

    /// <summary>Says a line once each time another character comes near.</summary>
    void Greet()
    {
        if (Lines(Occasion.Near) is not { speechDataList.Count: > 0 } near || !near.CanTrigger()) return;
        targetScan ??= new TargetScan(NPC_Filter.Instance, new Circle_Scaner(Vector3.Zero, SPEECH_BUBBLE_NEAR_DIS, 0f), ownerCha);
        targetScan.scaner!.scanCenter = ownerCha.transCached.Position;
        targetScan.ScanTarget();
        speechDataContainer.Clear();
        foreach (var line in near.speechDataList)
        {
            if (!IsNear(line.Param))
            {
                line.canTriggered = true;
            }
            else if (line.canTriggered)
            {
                line.canTriggered = false;
                speechDataContainer.Add(line);
            }
        }
        SayOneOf(speechDataContainer);
    }

    bool IsNear(int whom)
    {
        if (whom < 1)
        {
            return ObjManager.Instance.PlayerCha.Lives(out var player) && player != ownerCha
                && GlobalFunction.GetDistance2D(player.transCached.Position, ownerCha.transCached.Position) - ownerCha.GetRadius() < SPEECH_BUBBLE_NEAR_DIS;
        }
        for (var i = 0; i < targetScan!.scanedTargetLength; i++)
            if (targetScan.scanedTarget[i]!.targetCha is var found && found != null && found.objAttrID == whom) return true;
        return false;
    }

    public bool ShowSpeechBubble(int speechID)
    {
        if (TableManager.GetNPCSpeechByID(speechID, 0) is not { } row || ownerCha == null) return false;
        var sounds = GameManager.gameManager.SoundManager;
        if (row.VoiceID > 0 && sounds != null) sounds.PlaySoundEffectAtPos(row.VoiceID, ownerCha.transCached.Position, 1f);
        return ShowSpeechBubble(row.Text, null, row.ExistTime >= 1 ? row.ExistTime : DefaultSeconds);
    }

    public bool ShowSpeechBubble(string speechText, float time) => ShowSpeechBubble(speechText, null, time);
    public bool ShowSpeechBubble(ScriptTable chatInfo, float time) => ShowSpeechBubble(null, chatInfo, time);

    public bool ShowSpeechBubble(string? speechText, ScriptTable? chatInfo, float time)
    {
        if (time <= 0f || ownerCha == null || ownerCha.headInfoHodler is not { } plate) return false;
        plate.RefreshSpeechBubble(speechText, chatInfo);
        (isBubbleShow, currBubbleLastTime) = (true, time);
        return true;
    }

    public bool HideSpeechBubble()
    {
        if (ownerCha == null || ownerCha.headInfoHodler is not { } plate) return false;
        plate.RefreshSpeechBubble(null, null);
        isBubbleShow = false;
        return true;
    }
}
