using Engine;
using Scripting;
using static LuaFramework.UIModuleLuaTranslate;

namespace LuaFramework;

/// <summary>A window, or a part of one, that has its own script table.</summary>
public class UILogicModule : UIWindowModule
{
    /// <summary>The script module whose "New" function creates the table.</summary>
    public string moduleName = "";

    /// <summary>Passed instead of the module name when the table identifies the module.</summary>
    protected string NullName = "";

    ScriptTable? m_TableInLua;
    bool isDestroy;
    UIModuleLuaTranslate? _function;

    public ScriptTable? TableInLua
    {
        get
        {
            if (m_TableInLua != null || isDestroy || string.IsNullOrEmpty(moduleName)) return m_TableInLua;
            var lua = LuaManager.GetInstance();
            if (lua == null || lua.CallLuaFunctionScript("UIBehavior", moduleName, null, "New", null) is not [ScriptTable made, ..]) return null;
            made.Set("uiLogicModule", this);
            return m_TableInLua = made;
        }
        set => m_TableInLua = value;
    }

    public override UIModuleLuaTranslate luaHandler => _function ??= new UIModuleLuaTranslate(TableInLua);

    public override void OnWake() => luaHandler.Call(FuncID.Awake, this);

    public override void OnDestroyed()
    {
        if (!LuaManager.IsValid()) return;
        luaHandler.Call(FuncID.OnDestroy);
        if (m_TableInLua != null)
        {
            m_TableInLua.Set<object?>("uiLogicModule", null);
            m_TableInLua.Dispose();
            m_TableInLua = null;
        }
        _function?.Dispose();
        isDestroy = true;
    }

    public void OnInputSelect(SceneObject input) => luaHandler.Call(FuncID.OnInputSelect, input);
    public void On_DragEnd(SceneObject dragged) => luaHandler.Call(FuncID.OnDragEnd, dragged);
}
