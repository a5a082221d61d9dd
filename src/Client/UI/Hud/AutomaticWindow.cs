/// <summary>A window that opens automatically when the player is not busy. It closes when a fight starts, and opens again afterwards.</summary>
sealed class AutomaticWindow(Action open, Func<bool> isOpen, Action close)
{
    bool hasOpened;

    /// <summary>Creates an automatic message box. The box is identified by its callback.</summary>
    public static AutomaticWindow Box(Action<Action> ask, Action answer) =>
        new(() => ask(answer), () => MessageBoxLogic.IsOpen(answer), () => MessageBoxLogic.Withdraw(answer));

    /// <summary>Called every frame until it returns true, which means that the player has closed the window.</summary>
    public bool IsDone()
    {
        if (!hasOpened)
        {
            if (!MainUILogic.MayInterrupt) return false;
            MessageBoxLogic.OpenUnrequested(open);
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
