/*
 * Connects the answers of an option dialogue to the services that carry them out. The first use of
 * Instance creates the manager and runs InitOption, in which the services register their handlers.
 * When a dialogue ends, OnExecute finds the entry for its event type and calls the handler of the
 * chosen answer with the stored parameter.
 */
using Engine;

/// <summary>The actions of the two answers to a question.</summary>
public class OptionData
{
    /// <summary>
    /// OptionDialogLogic casts the table's OptionDialogType to this enum, so the numbers must match
    /// the table.
    /// </summary>
    public enum DialogEventType
    {
        EVENT_JIANYU = 1, EVENT_CANGKU = 2, EVENT_AWARD = 3, EVENT_RECOVER = 4, EVENT_CHANGENAME = 5, EVENT_PAOSHANG = 6, EVENT_MARRYRING = 7,
    }

    public delegate void OptionHandlerDel(object? param);

    public DialogEventType type;
    public OptionHandlerDel? optionDel1, optionDel2;
    public object? param1, param2;

    public void SetDel(OptionHandlerDel del1, object? first, OptionHandlerDel del2, object? second) =>
        (optionDel1, param1, optionDel2, param2) = (del1, first, del2, second);
}

public class OptionDataManager
{
    static OptionDataManager? m_Instance;

    static OptionDataManager() => GameStatics.EndWithGame(static () => m_Instance = null);
    readonly List<OptionData> optionDataList = [];

    public static OptionDataManager Instance
    {
        get
        {
            if (m_Instance != null) return m_Instance;
            // Set the instance first, because the options access it when they are registered.
            m_Instance = new OptionDataManager();
            m_Instance.InitOption();
            return m_Instance;
        }
    }

    public void InitOption()
    {
        ScenePrisonLogic.Instance.RegisterEvent();
        TalkServices.Register();
    }

    public void SetOptionData(OptionData option) => optionDataList.Add(option);
    /// <summary>
    /// If a type is registered twice, the earlier entry is used.
    /// </summary>
    public OptionData? GetOptionData(OptionData.DialogEventType type) => optionDataList.Find(option => option.type == type);

    public void OnExecute(OptionData.DialogEventType _EventType, int clickIndex)
    {
        if (GetOptionData(_EventType) is not { } option)
        {
            // Zero and negative types are ignored without a warning.
            if (_EventType > 0) Log.Warning($"The answer has no effect, because no service is registered for OptionDialogType {(int)_EventType}");
            return;
        }
        // Answers count from 1; other indexes do nothing.
        if (clickIndex == 1) option.optionDel1?.Invoke(option.param1);
        else if (clickIndex == 2) option.optionDel2?.Invoke(option.param2);
    }
}
