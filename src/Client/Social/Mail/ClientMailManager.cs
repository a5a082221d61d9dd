// Stand-in: there is no mail.
public class ClientMailManager : Singleton<ClientMailManager>
{
    public List<object> m_List = [];
    public bool IsHavaUnreadMail() => false;
}
