using Engine;
using Scripting;

// The types that scripts can use. Their members are bound at compile time. A type that does not exist yet is bound as soon as it is added. Table rows
// and messages are left out on purpose, because scripts bring their own data. UIInfo is also left out, because scripts get it as a table of
// constants.

[assembly: ScriptExport(
    "UIButtonEx", "UIPopupListEx", "UIPopupGrid", "UITweenSpriteSize", "UIParticleSystemSimulate", "UIAtlasManager", "UIWrapContentEx2",
    "UITextureDissolve", "KRTweenPosition", "GameManager", "SoundManager", "EffectManager", "UIEffect_ZPositionHandler",
    "UIPlayerFrameModule", "AchievementHasComplete", "LuaMessageBuffer", "ClientNetMngForLua", "ClientCI", "UtilsForLua",
    "TempCodeForLua", "ChatItem", "UINumberCounter", "MethodManager", "SkillBarInfo", "ClientSaveDataItem", "ClientSaveManager",
    "SkillLogicManager", "ModelPlayerSkill", "SkillLearn", "SkillLearnCost", "SkillLearnItemCost", "Turntable", "Photographer",
    "ShareManager", "ItemEventMgr", "ItemEventLogic", "ItemCellBase", "ItemCellGem", "ItemCell", "ItemCellGridManager", "SItemUnitClient",
    "SItemTraitClient", "ItemContainer", "EquipPosModuelManager", "FakeModelObj", "ToolTipsManager", "ItemTipsManager",
    "ItemTipsCmpManager", "WareHouseCellGridManager", "GemInfoGridManager", "ItemTraitTitle", "ItemTraitData", "ItemTypeInfo",
    "ItemBaseInfo", "PageSignGroup", "ItemBatchFunc", "ItemBatchFuncType", "MonsterGenerator", "ConverUtil", "ResourceManager",
    "UIEventDefaultHandler", "MessageBoxLogic", "ShowMessageBoxUtil", "HelpUILogic", "HelpToolTipUILogic", "NumPadManager",
    "GlobalDefine", "GlobalFunction", "ClientGroupManager", "GroupInviteItemLogic", "SGroupUnit", "SGroupMsgUnit", "MessageBoxMessageType", "CardTipsTitle",
    "CardTipsKeyValue", "CardTipsDesc", "ObjManager",
    "PlatformHelper", "ClientCha", "ClientCha_NPC", "ActorObj", "FunctionOpenManager", "SceneMng", "SkillBarLogic", "SceneLineInfoData",
    "UIManager", "UIPathData", "LayerFunctionType", "ModuleStack", "Obj_Init_Data", "UIJoyStick", "NewBieSkillBarLogic",
    "NewbieGuideLogicForLua", "RankingListCtlForLua", "ConfigGameSetting", "PlayerData", "PlayerEnterSceneCache", "UIRootAdapter",
    "AutoSearchManager", "RoadGuide", "FunctionRootLogic", "UIHeadInfoHolder", "UIHeadInfo", "HeadInfoManager", "ClientChaTongInfo", "KRTelePortPoint", "PlayerControl",
    "MainCameraControl", "ClientCollectObj", "UITongFlagEditorLogic", "UITongFlagEditorPreviewLogic", "ClickMenu", "UIWrapContentEx",
    "UIMultiRowWrapContent", "DramaAnimManager", "OneBloodBarLogic", "MultiBloodBarLogic", "UIActivityBonusManager", "StateManager",
    "ScrollViewItemEffect", "ModuleStackData", "ServerTopWindow", "LoginData", "UICenterOnChildEx", "CastManager",
    "LocalPushNotification", "AdaptiveUILogic", "NetConnectState", "SDKCallback", "UserBehaviorDefine", "SpeechBubbleManager",
    "GoodsDataManager", "MountDataManager", "Moments", "UIWrapUnevenContent", "PornDetect", "UIItemBundleControl", "HouGongGaoActivityWatcher",
    "KeyBoardManager", "IOSReplayKit", "UpdateNoticeDataHodler", "TextureManager", "HouGongGaoPC", "ModelObjWLP", "ObjWLP",
    "UIControllerBase<MessageBoxLogic>", "Singleton<ShowMessageBoxUtil>", "Singleton<ObjManager>", "Singleton<ClientGroupManager>", "Singleton<FunctionOpenManager>",
    "Singleton<SceneMng>", "Singleton<AIToolkit.GroupFollowData>", "Games.Scene.ActiveScene", "Games.KRChat.ChatItemManager",
    "Games.KRChat.ChatLoopScrollView", "Games.KRChat.ChatLockScreenUI", "Games.KRChat.ChatToggle", "Games.KRReward.RewardItemInfo",
    "Games.KRReward.RewardLevelItemManager", "Games.KRReward.RewardOnlieItemManager", "Games.KRReward.RewardSignInItemManager",
    "LuaFramework.UIModule", "LuaFramework.UILogicModule", "LuaFramework.UIUpdateNoticeModule", "LuaFramework.LuaHelper",
    "ChatItem.UI_CHAT_TYPE", "MethodManager.DamageType", "ShareManager.WeChatShareType", "GCGame.ChineseStringUtility",
    "GCGame.Utils.ShareType", "GCGame.Utils.ShareContentType", "GCGame.Table.StrDictionary", "ItemCell.ItemCellType",
    "GlobalDefine.ItemFlag", "GlobalDefine.ItemStatus", "GlobalDefine.BuffType", "GlobalDefine.eServerType", "GlobalDefine.CharAtb",
    "GlobalDefine.WlpFlag", "GlobalDefine.WlpWorldFlag", "GlobalDefine.CharBigAtb", "GlobalDefine.ItemOperateType",
    "GlobalDefine.ItemTraitType", "GlobalDefine.ForgeActiveFuncType", "GlobalDefine.BackPackActiveFuncType",
    "GlobalDefine.ItemOperateRstType", "GlobalDefine.ItemOptFailedCodeType", "GlobalDefine.ItemTraitDesc", "GlobalDefine.ItemChangedDesc",
    "GlobalDefine.ClientNetConnectType", "GlobalDefine.RoleFlagType", "GlobalDefine.RoleState", "GlobalDefine.EquipVisual",
    "GlobalDefine.ObjType", "GlobalDefine.SkillType", "GlobalDefine.Profession", "GlobalDefine.School", "GlobalDefine.Race",
    "GlobalDefine.SCENE_DEFINE", "GlobalDefine.ScnTypeDefine", "GlobalDefine.ItemQuality", "ItemContainer.ItemSelectType",
    "MessageBoxLogic.PASSWORD", "AIToolkit.GroupFollowData", "UIPathData.UIType", "UIPathData.DestoryAndGCType", "Cutscene",
    "LoginData.ServerListData", "ServerTopWindow.ServerData", "LoginData.PlayerRoleData", "SDKCallback.ModuleType", "UserBehaviorDefine.EnumIndex",
    "SpeechBubbleManager.SpeechEvent", "NPCDialogManager", "Singleton<NPCDialogManager>", "MissionInfoController", "UIControllerBase<MissionInfoController>",
    "OptionDialogLogic", "StoryDialogLogic", "StoryGuideLogic", "MissionListItemLogic", "Games.Mission.MissionManager",
    "Games.Mission.CurOwnMission", "TvSdk.Goods", "TvSdk.ResultCode", "TvSdk.PlatformGame", "TvSdk.GameInterfaceImplPlatform",
    "TvSdk.ConfigInterfaceImplPlatform", "TvSdk.GameInterface", "TvSdk.ConfigInterface", "com.trvn.ProxyLua", "com.trvn.moments.Moments",
    "com.trvn.moments.MonoMoments", "com.trvn.porndetect.PornDetect", "com.trvn.porndetect.Http", "com.trvn.porndetect.Feedback",
    "com.trvn.porndetect.FeedbackSet", "com.trvn.porndetect.FeedbackError")]

// Table rows that the game passes to scripts, for achievement messages and for the next enhancement level. They are read-only.
[assembly: ScriptExport("GCGame.Table.Tab_WLPAchievement", "GCGame.Table.Tab_ItemReinfoce", Without = ["__init", "__assign", "ByteBuffer"])]

[assembly: ScriptExport(typeof(GCGame.UtilsForScripts), "GCGame.Utils")]

// The engine's types, without their namespace. None of them can open files by path, start programs or read stored secrets.
[assembly: ScriptExport(
    "EngineObject", "SceneObject", "Component", "Transform", "Scenes", "SceneRef", "Clock", "Operation", "TaskHandle",
    "Vector2", "Vector3", "Vector4", "Quaternion", "Colour", "Rect", "Bounds", "Ray", "Curve", "CurveKey", "CurveWrap", "Dice", "Maths",
    "Camera", "ClearMode", "Light", "LightKind", "Renderer", "MeshRenderer", "SkinnedRenderer", "LineRenderer", "TrailRenderer",
    "Particles", "Material", "Shader", "Texture", "Picture", "RenderTexture", "Mesh", "RenderSettings", "FogMode", "ShadowKind", "ImageEffect",
    "AudioSource", "AudioListener", "AudioClip", "Animator", "Clip", "ClipPlayer", "ClipState", "WrapMode",
    "Collider", "BoxCollider", "SphereCollider", "CapsuleCollider", "MeshCollider", "Mover", "Body", "Physics", "RayHit",
    "InputState", "TouchPoint", "TouchPhase", "Keys", "App", "PlatformKind", "GameWindow", "Device", "Reachability", "Preferences", "Log",
    "TextAsset", "AssetRead", "BuiltIn", "Folders",
    Namespace = "Engine")]
[assembly: ScriptExport("Layers", Namespace = "Engine", Without = ["Register"])]
[assembly: ScriptExport("Bundle", "BundleOpen", "AssetStore", Namespace = "Engine", Without = ["Open", "OpenAsync"])]
[assembly: ScriptExport("WebRequest", Namespace = "Engine", Without = [".ctor", "Target"])]
[assembly: ScriptExport(typeof(LuaFramework.ScriptWeb), "Web")]

[assembly: ScriptExport(
    "KitRoot", "Scaling", "KitCamera", "KitTouch", "KitRect", "Panel", "Clipping", "Widget", "Pivot", "AnchorUpdate", "AnchorPoint",
    "Label", "TextEffect", "TextAlignment", "Overflow", "KitFont", "Sprite", "SpriteType", "FillDirection", "Flip", "PictureWidget",
    "TextureWidget", "SinglePicture", "SpriteAnimation", "Atlas", "AtlasSprite", "Button", "ButtonState", "Toggle", "ProgressBar",
    "BarDirection", "Slider", "ScrollBar", "InputField", "InputKind", "Validation", "PopupList", "ScreenAnchor", "Typewriter",
    "GridLayout", "Arrangement", "Sorting", "TableLayout", "TableDirection", "ScrollArea", "Movement", "DragEffect", "Spring", "WrapList",
    "CentreOnChild", "DragToScroll", "DragSpin", "EventTrigger", "ObjectListener", "MessageSender", "SendWhen",
    "Tween", "TweenStyle", "TweenPosition", "TweenRotation", "TweenScale", "TweenAlpha", "TweenColour", "TweenWidth", "TweenHeight",
    "TweenPlayer", "PlayWhen", "EnableTarget", "DisableTarget",
    Namespace = "WidgetKit")]

[assembly: ScriptExport("DateTime", "TimeSpan", "DayOfWeek", Namespace = "System")]
[assembly: ScriptExport(
    "List<int>", "List<string>", "List<float>", "List<ClientCha>", "List<SGroupUnit>", "List<SGroupMsgUnit>", "List<SItemUnitClient>",
    "List<UIHeadInfo>", "List<LoginData.ServerListData>",
    "List<Games.KRReward.RewardItemInfo>", "List<TvSdk.Goods>", "Dictionary<int, string>", "Dictionary<string, string>",
    "KeyValuePair<int, ObjWLP>", "KeyValuePair<string, string>",
    Namespace = "System.Collections.Generic")]
[assembly: ScriptExport(typeof(Dictionary<int, ObjWLP>.Enumerator), "Dictionary<int, ObjWLP>.Enumerator")]
