/*
 * Turns engine callbacks and widget events into numbered calls on luaHandler, which sends them to
 * the window's script table. Subclasses supply the handler and deal with waking and destruction:
 * UIModule looks up a global table, while UILogicModule has a script create one. Both build the
 * handler on first access and keep it, so the module name must be set before the first event is
 * forwarded.
 */
using Engine;
using Scripting;
using WidgetKit;
using static LuaFramework.UIModuleLuaTranslate;

namespace LuaFramework;

/// <summary>
/// The base class of script-driven windows. It gives the script access to the widgets in the template and forwards their events. Templates refer to
/// the methods here by name.
/// </summary>
public abstract class UIWindowModule : Component
{
    /// <summary>Whether the script is notified when a collider enters the object's trigger.</summary>
    public bool IsTrigger;

    /// <summary>
    /// The lists start empty, not null, so a list that is never filled has length 0.
    /// </summary>
    public Sprite[] List_Sprite = [];
    public Label[] List_Label = [];
    public Button[] List_Button = [];
    public Slider[] List_Slider = [];
    public GridLayout[] List_Grid = [];
    public Toggle[] List_Toggle = [];
    public SceneObject[] List_Object = [];
    public Shader[] List_ShaderObject = [];
    public TextureWidget[] List_Texture = [];
    public TableLayout[] List_Table = [];
    public ProgressBar[] List_ProgressBar = [];
    public SpriteAnimation[] List_Animation = [];
    public PopupList[] List_PopupList = [];
    public InputField[] List_Input = [];
    public TweenPlayer[] List_PlayTween = [];
    public ScreenAnchor[] List_Anchor = [];
    public Tween[] List_Tweener = [];
    public SceneObject[] List_ChildObject = [];
    public int[] List_Int = [];

    /// <summary>
    /// Implementations must not return null, because the methods below use the result without a
    /// check.
    /// </summary>
    [HideFromScripts] public abstract UIModuleLuaTranslate luaHandler { get; }

    public override void OnStart() => luaHandler.Call(FuncID.Start);
    public override void OnEnabled() => luaHandler.Call(FuncID.OnEnable);
    public override void OnDisabled() => luaHandler.Call(FuncID.OnDisable);

    public override void OnTriggerEnter(Collider other)
    {
        // The script receives its table, 12, the object that entered and this module. Nothing is
        // sent while IsTrigger is false.
        if (IsTrigger) luaHandler.Call(FuncID.OnTriggerEnter, other.Object, this);
    }

    /// <summary>
    /// The button is passed along so that the script can tell which one raised the event, as all
    /// clicks arrive with the number 6.
    /// </summary>
    public void Btn_OnClick(SceneObject button) => luaHandler.Call(FuncID.OnClick, button);
    public void Btn_OnMouseOver(SceneObject button) => luaHandler.Call(FuncID.OnMouseOver, button);
    public void Btn_OnMouseOut(SceneObject button) => luaHandler.Call(FuncID.OnMouseOut, button);
    public void Btn_OnPress(SceneObject button) => luaHandler.Call(FuncID.OnPress, button);
    public void Btn_OnRelease(SceneObject button) => luaHandler.Call(FuncID.OnRelease, button);
    public void Btn_OnDoubleClick(SceneObject button) => luaHandler.Call(FuncID.OnDoubleClick, button);
    public void OnTweenFinished(SceneObject tweened) => luaHandler.Call(FuncID.OnTweenFinished, tweened);
    public void OnTypeWriterFinished(SceneObject writer) => luaHandler.Call(FuncID.OnTypeWriterFinished, writer);
    public void OnInputChange(SceneObject input) => luaHandler.Call(FuncID.OnInputChange, input);
    public void OnInputSubmit(SceneObject input) => luaHandler.Call(FuncID.OnInputSubmit, input);
    public void OnDeselect(SceneObject deselected) => luaHandler.Call(FuncID.OnDeselect, deselected);
    /// <summary>
    /// Passes the new state and not an object, unlike OnDeselect, so the argument does not identify
    /// the widget.
    /// </summary>
    public void OnSelect(bool selected) => luaHandler.Call(FuncID.OnSelect, selected);
    /// <summary>
    /// The end of a drag is forwarded by the subclasses, as On_DragEnd in UILogicModule and
    /// OnDrag_End in UIModule. Templates use these names, so renaming either one breaks the
    /// templates that refer to it.
    /// </summary>
    public void OnDrag(Vector2 delta) => luaHandler.Call(FuncID.OnDrag, delta);
    public void HandleCloseUI() => luaHandler.Call(FuncID.HandleCloseUI);
}
