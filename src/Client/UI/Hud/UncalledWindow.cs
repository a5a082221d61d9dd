/// <summary>
/// Something that opens by itself, when nothing else wants the player. Monsters don't wait until it is read: it leaves for a fight and
/// comes back after it.
/// </summary>
sealed class UncalledWindow(Action open, Func<bool> isOpen, Action close)
{
    bool hasOpened;

    /// <summary>For a box, which is known by its answer.</summary>
    public static UncalledWindow Box(Action<Action> ask, Action answer) =>
        new(() => ask(answer), () => MessageBoxLogic.IsOpen(answer), () => MessageBoxLogic.Withdraw(answer));

    /// <summary>Asked in every frame until it says that the player has had it.</summary>
    public bool IsDone()
    {
        if (!hasOpened)
        {
            if (!MainUILogic.MayInterrupt) return false;
            MessageBoxLogic.OpenUnasked(open);
            hasOpened = true;
        }
        else if (!isOpen())
        {
            return true;
        }
        else if (MainUILogic.IsFighting)
        {
            close();
            hasOpened = false;
        }
        return false;
    }
}
