-- Rewards for kilometres. The page isn't there yet.
LogicMileage = {}

function LogicMileage.INIT() VorlixSystem.ShowToast("TOAST_MSG_NOT_YET", 3) end
