using Engine;
using static LuaFramework.UIModuleLuaTranslate;

namespace LuaFramework;

/// <summary>A window whose logic is in a global script table. The template specifies the name of the table.</summary>
public class UIModule : UIWindowModule
{
    /// <summary>The script to load when the window is created. If the path contains a folder, the file name is also the module name.</summary>
    public string ModulePath = "";
    public string ModuleName = "";
    public RenderTexture[] List_RendarTex = [];

    UIModuleLuaTranslate? _luaHandler;

    public override UIModuleLuaTranslate luaHandler
    {
        get
        {
            if (_luaHandler != null) return _luaHandler;
            var lua = LuaManager.GetInstance();
            return _luaHandler = new UIModuleLuaTranslate(lua == null ? null : lua.GetLuaTable(ModuleName));
        }
    }

    public override void OnWake()
    {
        var lua = LuaManager.GetInstance();
        if (!string.IsNullOrEmpty(ModulePath) && lua != null)
            lua.CallRequire(ModulePath);
        ModulePath = ModulePath.Replace('\\', '/');
        if (ModulePath.LastIndexOf('/') >= 1)
            ModuleName = Path.GetFileNameWithoutExtension(ModulePath);
        if (lua != null)
            luaHandler.Call(FuncID.Awake, this);
    }

    public override void OnDestroyed() => luaHandler.Call(FuncID.OnDestroy);

    public void OnDrag_End(SceneObject dragged) => luaHandler.Call(FuncID.OnDragEnd, dragged);
}
