-- What players are reminded of while the game lies in the background. A closed game reminds nobody here.

Reminders = { minutes = 30 }

local Rested = 1

function LoadPushNotifications()
  LocalPushNotification.NotificationMessage(Rested, UtilsForLua.GetDicText(20645), UtilsForLua.GetDicText(20646),
    LocalPushNotification.GetDefaultSoundName(), DateTime.Now:AddMinutes(Reminders.minutes))
end
