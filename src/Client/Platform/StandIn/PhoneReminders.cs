using Engine;

/// <summary>
/// Keeps reminders while the game is running. Each one appears in the game window when it is due or, if the player is away at that time, when the
/// player returns.
/// </summary>
sealed class PhoneReminders : IPhoneHandler
{
    sealed class Reminder
    {
        public required int Id { get; init; }
        public required string Text { get; init; }
        public required double Due { get; set; }
        /// <summary>The interval in seconds, or 0 for a reminder that is only shown once.</summary>
        public double Every { get; init; }
    }

    sealed class Watch : Component
    {
        public PhoneReminders? Owner;
        public override void OnFrame() => Owner?.ShowDue();

        /// <summary>Removes reminders that are not yet due when the player returns, because they are meant for absent players.</summary>
        public override void OnPause(bool paused)
        {
            if (!paused) Owner?.reminders.RemoveAll(static reminder => reminder.Due > Clock.UnscaledNow);
        }
    }

    readonly List<Reminder> reminders = [];
    Watch? watch;

    public object? Call(string method, object?[] args)
    {
        switch (method)
        {
            case "SetNotification":
                Set(args, 0);
                break;
            case "SetRepeatingNotification":
                Set(args, (long)args[5]! / 1000.0);
                break;
            case "CancelPendingNotification":
                reminders.RemoveAll(reminder => reminder.Id == (int)args[0]!);
                break;
        }
        return null;
    }

    /// <summary>Adds a reminder, replacing any other with the same ID.</summary>
    void Set(object?[] args, double every)
    {
        var id = (int)args[0]!;
        reminders.RemoveAll(reminder => reminder.Id == id);
        reminders.Add(new Reminder { Id = id, Due = Clock.UnscaledNow + (long)args[1]! / 1000.0, Text = $"{args[2]}: {args[3]}", Every = every });
        if (watch != null) return;
        var keeper = new SceneObject("Reminders");
        keeper.Survive();
        watch = keeper.Add<Watch>();
        watch.Owner = this;
    }

    void ShowDue()
    {
        // Show only one at a time, and none while the player is away.
        if (App.Paused || GameWindow.Toast.Length > 0 || reminders.Find(static reminder => reminder.Due <= Clock.UnscaledNow) is not { } due) return;
        GameWindow.ShowToast(due.Text);
        if (due.Every <= 0) reminders.Remove(due);
        else due.Due += due.Every;
    }
}
