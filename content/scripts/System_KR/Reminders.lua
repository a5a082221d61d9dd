-- What players are reminded of while the game lies in the background. A closed game reminds nobody here.

Reminders = { minutes = 30 }

local Rested = 1

function LoadPushNotifications()
  LocalPushNotification.NotificationMessage(Rested, "Lantern Lake", "The lamps are lit, and your hero has rested long enough.",
    LocalPushNotification.GetDefaultSoundName(), DateTime.Now:AddMinutes(Reminders.minutes))
end
