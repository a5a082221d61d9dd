// Stand-in: only the name last entered.
public class ServerTopWindow
{
    public static string LoginUserName = "";
    public static string LoginServerName = "";
}
