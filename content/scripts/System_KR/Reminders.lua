-- Notifications that appear while the game is in the background. They do not appear once the game has been closed.

Reminders = { minutes = 30 }

local Rested = 1

function LoadPushNotifications()
  LocalPushNotification.NotificationMessage(Rested, UtilsForLua.GetDicText(20645), UtilsForLua.GetDicText(20646),
    LocalPushNotification.GetDefaultSoundName(), DateTime.Now:AddMinutes(Reminders.minutes))
end
