using static GlobalDefine;

/// <summary>Selects the characters that an action applies to.</summary>
public interface IFilter
{
    bool Filt(ClientCha? target, ClientCha? src);
}

public class Enemy_Filter : Singleton<Enemy_Filter>, IFilter
{
    public bool Filt(ClientCha? target, ClientCha? src) =>
        target != null && src != null && target != src && target.objID != src.objID && target.IsCanSelect() && !target.isDie
        && !target.IsEnbleFlag(RoleFlagType.INSAFEPLACE) && !src.IsEnbleFlag(RoleFlagType.INSAFEPLACE) && ClientCha.IsEnemy(src, target);
}

/// <summary>Matches all living characters that can be targeted and are not enemies, including the character itself.</summary>
public class Ally_Filter : Singleton<Ally_Filter>, IFilter
{
    public bool Filt(ClientCha? target, ClientCha? src) =>
        target != null && src != null && target.IsCanSelect() && !target.isDie && !ClientCha.IsEnemy(src, target);
}

public class Player_Filter : Singleton<Player_Filter>, IFilter
{
    public bool Filt(ClientCha? target, ClientCha? src) => target != null && src != null && target.IsCanSelect() && !target.isDie && target.IsPlayer();
}

public class OtherPlayer_Filter : Singleton<OtherPlayer_Filter>, IFilter
{
    public bool Filt(ClientCha? target, ClientCha? src) => Player_Filter.Instance.Filt(target, src) && target != src;
}

/// <summary>Matches all living NPCs, including those that cannot be targeted.</summary>
public class NPC_Filter : Singleton<NPC_Filter>, IFilter
{
    public bool Filt(ClientCha? target, ClientCha? src) =>
        target != null && src != null && target != src && target.objID != src.objID && !target.isDie && !target.IsPlayer();
}
