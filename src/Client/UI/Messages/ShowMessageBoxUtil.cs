/*
 * Finds the method for a message type by reflection and calls it to open the box. The static
 * constructor fills _allHandler once from the methods marked with MessageBoxAttribute, and
 * ShowMessageBox looks the type up there. A new type needs an enum value and a marked public
 * method that takes one object array.
 */
using System.Reflection;

public enum MessageBoxMessageType : ushort { AchievementRewardAddToBag = 0, AchievementNumberNotEnough = 1, YuanBaoNotEnough = 2 }

/// <summary>Marks the method that shows the box for a type of message.</summary>
[AttributeUsage(AttributeTargets.Method)]
public sealed class MessageBoxAttribute(ushort type) : Attribute
{
    public ushort type = type;
}

/// <summary>Shows message boxes by type of message.</summary>
public class ShowMessageBoxUtil : Singleton<ShowMessageBoxUtil>
{
    static readonly Dictionary<ushort, MethodInfo> _allHandler = [];

    static ShowMessageBoxUtil()
    {
        foreach (var method in typeof(ShowMessageBoxUtil).GetMethods())
        {
            if (method.GetCustomAttribute<MessageBoxAttribute>() is not { } kind) continue;
            // The first method found for a type stays registered, and a duplicate is only logged.
            if (!_allHandler.TryAdd(kind.type, method)) DebugLogger.LogError($"same handler with type {kind.type}");
        }
    }

    public void ShowMessageBox(MessageBoxMessageType messageType, params object?[] objs)
    {
        // The array is wrapped in another one because Invoke spreads the outer array over the
        // parameters. A type without a handler does nothing.
        if (_allHandler.TryGetValue((ushort)messageType, out var handler)) handler.Invoke(this, [objs]);
    }

    [MessageBox((ushort)MessageBoxMessageType.AchievementRewardAddToBag)]
    public void Handle_AchievementRewardAddToBag(object?[] objs) { }

    [MessageBox((ushort)MessageBoxMessageType.AchievementNumberNotEnough)]
    public void Handle_AchievementNumberNotEnough(object?[] objs) => MessageBoxLogic.OpenOKBox(Captions.Of("成就點數不足，點擊確定打開廟會窗口"), Captions.Of("警告"));

    [MessageBox((ushort)MessageBoxMessageType.YuanBaoNotEnough)]
    public void Handle_YuanBaoNotEnough(object?[] objs) => MessageBoxLogic.OpenOKCancelBox(Captions.Of("元寶不足，是否前往充值？"), Captions.Of("提示"), OnOKClick_BuyYuanBao);

    void OnOKClick_BuyYuanBao() { }
}
