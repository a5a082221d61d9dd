/// <summary>The steps of a player's progress that are reported to the account platform. Scripts report them too, by number or name.</summary>
public class UserBehaviorDefine
{
    /// <summary>
    /// SDKCallback.gameEvent sends each value as "1" followed by the number in at least four
    /// digits, so LoginSuccess, which is 30, is sent as "10030". Only None has an explicit number
    /// and the others count up from it, so inserting, removing or moving a name changes the
    /// reported number of all names after it.
    /// </summary>
    public enum EnumIndex
    {
        /// <summary>
        /// None is also what SDKCallback.gameEventWithSymbol falls back to, because Array.Find
        /// returns the default value when no name matches. Such a report is sent as "10000".
        /// </summary>
        None = 0, AppStart, AppFistRun, InitGameConfig, RequestServerList, CheckAppVersion, AppVersionIsSame, UpdateApp,
        /// <summary>
        /// Names are matched exactly, including case, when an event is reported by name. Keep the
        /// spelling as it is, here and in the other lines, or scripts that use the old name will
        /// report None.
        /// </summary>
        CheckHotUpdateRes, HotUpdate_BeginLoadLocalResVersion, HotUpdate_CopyAppTable2PresistentFolder_True,
        HotUpdate_CopyAppTable2PresistentFolder_False, HotUpdate_EndLoadLocalResVersion, HotUpdate_LoadRemoteResVersion,
        HotUpdate_CompareRemoteVersionAndLocalResVersion, HotUpdate_CompareResFileList, HotUpdate_AskUserToDowloadRemoteResFile,
        HotUpdate_DisSpaceIsLow, HotUpdate_NotWiFiNetModel, HotUpdate_UserCancleLoadRemoteFile, HotUpdate_UserConfirmDownloadResFile,
        HotUpdate_LoadRemoteResFile, HotUpdate_WriteLocalResVersionAndCopyDownloadedFile, HotUpdate_Finish, HotUpdate_Failed,
        HotUpdate_ReTry, OpenSdkLoginUI, GetLoginToken, LoginStart, ServerVerifyToken, LoginSuccess, GetAllRolesSuccess, ClickCreateRole,
        RoleCreateSuccess, EnterSceneStart, EnterSceneEnd, EnterNewbieCopyScene, PlayCutSceneWalk, MainPlayerTalkToCaiHua,
        PlayLookSkyCutScene, MainPlayerTriggerDaoJu, PlayMainCameraAnimation, MainPlayerTalkToSelf, GuideMainPlayerToShiJian,
        GenerateFirstWaveMonster, GenerateSecondWaveMosnter, GenerateThirdWave, WaitThirdWaveToDie, PlayQiongGongCutScene,
        MainPlayerFightWithBoss, PlayZhouMoChuChangeCutScene, MainPlayerTalkToSelfFindZhouMo, PlayCutScene_FightWithZhouMo,
        EndNewBieCopyScene, PlayWadangCutScene, SkipWadangCutScene, FinishWadangCutScene, AcceptTask_WadangXiaozhen,
        FinishTask_WadangXiaozhen, AcceptTask_HuzhenWushi, FinishTask_HuzhenWushi, SmallGame_TurnRound_Start, SmallGame_TurnRound_Stop,
        SmallGame_TurnRound_FINISH, AcceptTask_ShenmiHeiyi, FinishTask_ShenmiHeiyi, ShenWuGUIDE_1, ShenWuGUIDE_2, ShenWuGUIDE_3,
        ShenWuGUIDE_4, AcceptTask_YishiErtong, EnterZhuyaoYingdi, Shanbi_Guild1, OutZhuyaoYingdi, FinishTask_YishiErtong,
        SmallGame_Bridge_Start, SmallGame_Bridge_Stop, SmallGame_Bridge_Retry, SmallGame_Bridge_FINISH, MountGuide_1, MountGuide_2,
        EnterJuejiScene, BishaGuide_1, OutJuejiScene, RongLuGUIDE_1, RongLuGUIDE_2, SkillGUIDE_1, SkillGUIDE_2, JiudingGUIDE_1,
        JiudingGUIDE_2, JiudingGUIDE_3, PlayMusic_Start, PlayMusic_Stop, PlayMusic_Finish, AchievementGuide_1, AchievementGuide_2,
        AchievementGuide_3, SmallGame_Find_Different_Start, SmallGame_Find_Different_Stop, SmallGame_Find_Different_FINISH, BaoShiGuide_1,
        BaoShiGuide_2, BroadCast_Info_Get_Start, BroadCast_Info_Get_Success, Play_CG_Start, Play_CG_End, BroadCast_Btn_Click,
        FinishTask_JiaRuBangHui, FinishTask_QianChuiBaiLian, EveryDaySignIn_FirstTime, ShenWuReward_FirstTime, GoldTree_FirstTime,
        /// <summary>
        /// Add new events after this one, which is 112 and is sent as "10112". The next name then
        /// becomes 113 and no existing number moves.
        /// </summary>
        OpenOperationActivity_FirstTime,
    }
}
