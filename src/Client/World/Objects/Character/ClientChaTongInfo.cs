/// <summary>What a character shows of its guild.</summary>
public class ClientChaTongInfo
{
    public int tongId = -1;
    public string tongName = "";
    public int officerLevel = -1, tongIcon = -1;
    public string tongIconText = "";
    public int isDeno;
    public string officeName = "";

    /// <summary>The guild that is at war with this one.</summary>
    public int enemyTongId;

    public bool IsValid() => tongId > 0;
    public virtual void Reset() { }
    public virtual void Store() { }
}
