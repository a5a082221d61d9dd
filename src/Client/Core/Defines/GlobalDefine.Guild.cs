// Guilds, missions and features. Messages, tables and scripts use the same numbers.
public partial class GlobalDefine
{
    /// <summary>
    /// Begin shares 0 with XueJi, and End is one past JianRen, so a loop from Begin while below End
    /// visits seven skills.
    /// </summary>
    public enum TongSkillIndex
    {
        Begin = 0, XueJi = 0, WeiMeng = 1, LingMiao = 2, BaTi = 3, XianGu = 4, KuangBao = 5, JianRen = 6, End = 7,
    }

    /// <summary>
    /// Values have no gaps from 0 to 11. Each Tang_Zhu_n is Tang_Zhong_n plus 4, for example 6 and
    /// 2.
    /// </summary>
    public enum TongOfficerLevel
    {
        Bang_Zhu = 11, You_Hu_Fa = 10, Zuo_Hu_Fa = 9, Tang_Zhu_4 = 8, Tang_Zhu_3 = 7, Tang_Zhu_2 = 6, Tang_Zhu_1 = 5,
        Tang_Zhong_4 = 4, Tang_Zhong_3 = 3, Tang_Zhong_2 = 2, Tang_Zhong_1 = 1, Bang_Zhong = 0,
    }

    /// <summary>
    /// The values jump from 1 to 100 and from 100 to 201, so they cannot serve as indexes into a
    /// small array.
    /// </summary>
    public enum ServerMissionState
    {
        Mission_Invisible = 0, Mission_Acceptable = 1, Mission_Processing = 100, Mission_Can_Submit = 201,
        Mission_Completed = 202, Mission_Failed = 203,
    }

    public enum FunctionType
    {
        Invalid = 0, Tong = 1, GameSetting = 2, BackPack = 3, Achievement = 4, Forge = 5, NineTripod = 6, Card = 7,
        Mount = 8, Skill = 9, StoryCopyScene = 10, Revival = 11, Combine = 12, TongSkill = 13, Reward = 14, HongYan = 15,
        YaoQianShu = 16, QiTian = 17, Activity = 18,
    }

    public enum ServerFarmState { FarmState_Empty = 0, FarmState_Grow = 1, FarmState_Collect = 2, FarmState_Die = 3 }

    public enum Active_Value_ID { ActiveValue_TongMission = 1, ActiveValue_MiWuXunBao = 33 }
}
