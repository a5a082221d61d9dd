-- Empty functions for all names that the game calls but no module defines, because each call to a missing function is logged. The spellings are those
-- of the game.

local function nothing() end

local modules = {
  SkillDataManager = "SaveSkill ReadSkill",
  MissionManager = [[
    StopAllCoroutine AskForMoJinPos SetMissionTongAbandonCount SetMissionTongAbandonTime CheckCollectMission
    ShowUIEvent GetLoopRandomID TryUseTongMissionItem ]],
  ArenaManager = "CleanUpArenaData OnChangeScn",
  ClientCI = [[
    CreateMainClientCI SetNetConnectState InitWhenCreate OnMainChaReady OnClickObj ]],
  StoryPicShowUILogic = "ShowPic",
  MountStage = "ShowLevel ShowRide",
  GameManagerLua = "OnCreateObj RefreshtSingleEffectQualityConf",
  FunctionRootLogic = "IsShowRevivalButton ShowDynamicButtonForLua OnChangeActiveBonusRedPoint SetExitTimeData",
  PlayerFrameLogic = [[
    ChangeLev CloseFreeRenameRedPoint ChangeVIP UpdateData HideAll HandleCloseUI NewbieSceneShowUI
    NewbieSceneHideUI ]],
  UIRoleManager = "CloseFreeRenameRedPoint",
  GlobalFunction = "GetRelationType PersonalSpaceMainUITakePhoto PersonalSpaceMoodUITakePhoto PersonalSpaceVoiceFunc",
  ClientCollectObjManager = "AddCollecrObj RemoveCollectObj",
  ClientCIFlagManager = "Clear SyncFlagFromNative",
  WorldFlagManager = "CleanUp SetFlag",
  RelationDataManager = "SaveChatHistory",
  SkillGuideManager = "SetSkillGuideFlag",
  VIPUILogic = "RefreshVIPUnit",
  Beauty = "SetRedPointState",
  TongMain = "SetRedPacketNum",
  TongWalfare = "RefreshTongSign",
  ExpLogic = "GetWifiInfo",
  NPCDialogManager = "ShowEscort",
  OptionDialogLogic = "ShowByNPCOptionDialogNewID",
  AtbChangedManager = "OnAtbChangedHandeler",
  BigAtbChangeManager = "OnBigAtbChangedHandeler",
  FlagChangedManager = "OnFlagChangedHandeler",
  UIUnlockGW = "OnFakeModelObjLoaded",
  UISkill = "OkBtnHandler",
  GroupManager = "StartHalfFollow",
  KRRollNotice = "AddNoticeForCS AddNoticeStrForCS",
  TopBarUILogic = "SetUIDataID",
  TargetFrameLogic = "IsSameTarget ChangeHP ChangePZ",
  MultiBloodBarLogic = "IsSameTarget ChangeHP ChangePZ",
  UIBuffState = "AddOneBuffState RemoveBuffState",
  UIPCLoginScan = "SetData",
  UIPCPayScan = "SetData SetPayInfo",
  ChatMainUILogic = "UIVoicePanelFunc",
  GoodsDataLuaManager = "InitGoodsData",
  ItemUsePrepareManager = "OnPrepareUse",
  TipsCollection = "ShowPlayerTips",
  RefineAddManager = "ShowUI",
  ItemAchiveApproachManager = "OnAchiveApproachBtnClick",
  ItemTipsButtonLogic = [[
    FuShiLvUpJump CombineJump MountEquipJump MountEquipEvoJump
    ChangeMountEquipJump MountEquipSuitJump MountEquipReRandomJump ChangeFuShiJump ]],
  UIRewardShop = "ShowWaShi",
  FashionMake = "ShowFashionMake",
  NewbieGuideManager = "OnBlackScreenEnded_Trigger OnCutSceneFinish_Trigger",
  UITongFlagEditorPreviewLogic = "InitPreview",
  ZhuYaoYingDiLogic = "Awake Start OnDestroy",
}

local functions = [[
  ReLogin ReChooseRole NeedCloseModuleUI NeedUpdateModuleData LoadPushNotifications RevivalSuccess
  ReCalcTimeZoneD FBLangwangPlayAnimation1 ]]

-- Functions that must return a value.
local answers = {
  IsNeedCallGC = function() return 0 end,
  ["MissionManager.GetLoopRandomID"] = function() return 0 end,
  ["MissionManager.CheckCollectMission"] = function() return 0 end,
  ["FunctionRootLogic.IsShowRevivalButton"] = function() return false end,
  ["TargetFrameLogic.IsSameTarget"] = function() return false end,
  ["MultiBloodBarLogic.IsSameTarget"] = function() return false end,
}

local function define(place, path, name)
  if rawget(place, name) == nil then rawset(place, name, answers[path] or nothing) end
end

for name, list in pairs(modules) do
  local module = Module(name)
  for func in list:gmatch("%S+") do define(module, name .. "." .. func, func) end
end
for name in functions:gmatch("%S+") do define(_G, name, name) end
define(_G, "IsNeedCallGC", "IsNeedCallGC")
