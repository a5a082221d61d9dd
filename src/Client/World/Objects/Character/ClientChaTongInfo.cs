/// <summary>The guild information that is displayed for a character.</summary>
public class ClientChaTongInfo
{
    public int tongId = -1;
    public string tongName = "";
    public int officerLevel = -1, tongIcon = -1;
    public string tongIconText = "";
    public int isDeno;
    public string officeName = "";

    /// <summary>The ID of the guild that this guild is at war with.</summary>
    public int enemyTongId;

    public bool IsValid() => tongId > 0;
    public virtual void Reset() { }
    public virtual void Store() { }
}
