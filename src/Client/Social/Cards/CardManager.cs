// Stand-in: there are no cards.
public class CardManager
{
    public void UpdateOneSecond() { }
    public bool IconNeedShowRedPoint() => false;
}
