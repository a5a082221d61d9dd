-- The bar of the player's current target: window "TargetFrameRoot". Strong enemies have a different bar.

TargetBar("TargetFrameLogic")
