// Stand-in: there is no mail.
public class ClientMailManager
{
    public List<object> m_List = [];
}
