// Stand-in: safe places don't count.
public class Enemy_Filter
{
    public bool Filt(ClientCha target, ClientCha source) => ClientCha.IsEnemy(source, target);
}
