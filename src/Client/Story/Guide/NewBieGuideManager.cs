/*
 * Holds the screens that guides can point to, and passes calls between them and the guide scripts.
 * Screens register under a number, and each is wrapped in a NewbieGuideLogicForLua that the
 * scripts keep as well. Calls to the scripts either go straight to a named function or through
 * Ask, which adds the manager's table. The guides already seen are stored as text in the
 * preferences and cached as a list for the current character.
 */
using System.Globalization;
using Engine;
using Scripting;

/// <summary>
/// Connects the game to the beginners' guides. Scripts define the guides and their steps. This class gives them access to the screens, forwards the
/// player's clicks, and stores which guides the player has seen.
/// </summary>
public class NewBieGuideManager : Singleton<NewBieGuideManager>
{
    const string Manager = "NewbieGuideManager", Types = "functionGroupType";

    // IDs of screens, not of guides.
    public static readonly int JoyStick = 1, NewBieSkillBarLogic = 2, StoryGuideLogic = 3, SkillBarLogic = 4, MenuBarLogic = 5, PlayerFrameLogic = 6,
        SkillUILogic = 7, ForgeLogic = 8, NineTripod = 9, Mount = 10, AchievementTabButtons = 12, AchievementTitle = 13, SignIn = 14, FunctionOpen = 15,
        MainUIUpButtons = 16, Revival = 17, TopBar = 18, EmptyArea = 19, RewardTabs = 20, RewardLevelUI = 21, StoryGuideDialog = 22, EquipCopyBtn = 40;

    readonly Dictionary<int, NewbieGuideLogicForLua> csGuideLogic = [];
    ScriptTable? _functionGroupTypeTable, _newBieGuideManagerTable;
    List<int>? allGuidedInfo;
    /// <summary>
    /// The preference key that allGuidedInfo was read with. A different key means another
    /// character, and the list is read again.
    /// </summary>
    string? guidedKey;
    bool _bHasGuideLogic;

    static NewBieGuideManager() => GameStatics.EndWithGame(DestroyInstance);

    /// <summary>Called whenever the scripts report that no guide is running.</summary>
    public Action? OnGuideLogicComplete;

    public bool bHasGuideLogic
    {
        get => _bHasGuideLogic;
        set
        {
            _bHasGuideLogic = value;
            // The old value is not compared, so each assignment of false notifies the listeners,
            // even if no guide was running.
            if (!value) Listeners.Notify(OnGuideLogicComplete, static told => told());
        }
    }

    /// <summary>
    /// Fetched on first use. A failed attempt leaves the field null, so the next access tries
    /// again.
    /// </summary>
    public ScriptTable? FunctionGroupTypeTable => _functionGroupTypeTable ??= Fetch(Types, "can't get functionGroupType");
    public ScriptTable? NewBieGuideManagerTable => _newBieGuideManagerTable ??= Fetch(Manager, "can't get newbieGuideManager LuaTable");

    /// <summary>
    /// Returns null quietly while the scripts are not available, and logs an error only if they are
    /// and the table is missing.
    /// </summary>
    static ScriptTable? Fetch(string name, string complaint)
    {
        if (!LuaManager.IsValid()) return null;
        var table = LuaManager.GetInstance().GetLuaTable(name);
        if (table == null) DebugLogger.LogError(complaint);
        return table;
    }

    public void RegisterFunctionType(int typeId, INewBieGuide functionLogic)
    {
        // The first screen under a number wins, so it must be unregistered before another can take
        // its place.
        if (csGuideLogic.ContainsKey(typeId))
        {
            DebugLogger.LogError($"already register guide logic handler type is {typeId}");
            return;
        }
        var screen = new NewbieGuideLogicForLua(typeId, functionLogic);
        csGuideLogic.Add(typeId, screen);
        if (LuaManager.IsValid()) Scripts.Call(Types + ".RegisterFunctionGroup", FunctionGroupTypeTable, typeId, screen);
    }

    public void UnRegisterFunctionType(int typeId)
    {
        if (!LuaManager.IsValid() || !csGuideLogic.Remove(typeId, out var screen)) return;
        // Passing null removes the screen from the scripts' table.
        Scripts.Call(Types + ".RegisterFunctionGroup", FunctionGroupTypeTable, typeId, null);
        // Scripts may still hold the wrapper. Without a handler its GetGuideObj returns null and
        // no longer reaches the old screen.
        screen.handler = null;
    }

    public void ClickEvent_Trigger(int guideGroup, int guideType) => Scripts.Call(Manager + ".ClickEvent_Trigger", guideGroup, guideType);
    public void OnBlackScreenEnded_Trigger() => Scripts.Call(Manager + ".OnBlackScreenEnded_Trigger");
    public void OnCutSceneFinish_Trigger() => Scripts.Call(Manager + ".OnCutSceneFinish_Trigger");

    public void HandleClick(SceneObject clickedObj)
    {
        if (bHasGuideLogic) Scripts.Call(Manager + ".HandleClick", clickedObj);
    }

    /// <summary>
    /// The table goes first because these functions expect it as their own object, like a Lua call
    /// with a colon. Without scripts the result is null.
    /// </summary>
    object?[]? Ask(string function, params object?[] args) => LuaManager.IsValid() ? Scripts.Call($"{Manager}.{function}", [NewBieGuideManagerTable, .. args]) : null;

    public void StartGuideGroup(int groupId) => Ask("StartGuideGroup", groupId);
    public void StopGuideGroup() => Ask("StopCurrentGuideGroup");
    public void CheckIsOkAndStartGuide(int startIndex) => Ask("CheckIsOkAndStartGuideWithIndex", startIndex);
    /// <summary>
    /// Asks the scripts directly, whereas bHasGuideLogic is the value last assigned. No result, or
    /// a first value other than true, counts as false.
    /// </summary>
    public bool HasGuideLogic() => Ask("HasGuideLogic") is [true, ..];

    /// <summary>The guides that the current character has seen.</summary>
    List<int> Guided
    {
        get
        {
            // The stored text "&1&5" splits into "", "1" and "5". The empty part fails to parse
            // and is skipped, which leaves 1 and 5.
            var key = PlayerPreferenceData.keyHasGuideFlag;
            if (allGuidedInfo != null && guidedKey == key) return allGuidedInfo;
            (allGuidedInfo, guidedKey) = ([], key);
            foreach (var part in PlayerPreferenceData.GuideFlag.Split('&'))
                if (int.TryParse(part, NumberStyles.Integer, CultureInfo.InvariantCulture, out var id)) allGuidedInfo.Add(id);
            return allGuidedInfo;
        }
    }

    public bool HasGuided(int groupId) => Guided.Contains(groupId);

    public void SetHasGuided(int groupId)
    {
        if (HasGuided(groupId)) return;
        // The cached list is not read again for the same character, so it has to be updated along
        // with the stored text.
        Guided.Add(groupId);
        var before = PlayerPreferenceData.GuideFlag;
        // Adding 7 to "&1&5" gives "&1&5&7", and adding it to an empty text gives "&7". A
        // separator already at the end is not doubled.
        PlayerPreferenceData.GuideFlag = string.Create(CultureInfo.InvariantCulture, $"{before}{(before.EndsWith('&') ? "" : "&")}{groupId}");
    }
}
