-- Who the player looks at: window "TargetFrameRoot". Strong enemies have a bar of their own.

TargetBar("TargetFrameLogic")
