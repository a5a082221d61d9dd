/*
 * Reports a team whenever the group manager's count exceeds zero.
 */
namespace GCGame;

public partial class Utils
{
    public static bool IsHaveTeam() => ClientGroupManager.Instance.GetGroupNum() > 0;
}
