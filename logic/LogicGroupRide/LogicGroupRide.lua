-- Group rides. Their pages aren't there yet, so the lobby stays open.
LogicGroupRide = {}

function LogicGroupRide.EnterGroupRide()
  VorlixSystem.ShowToast("TOAST_MSG_NOT_YET", 3)
  VorlixSystem.BackToLobby()
end

-- km/h that a rider gains behind another one
function LogicGroupRide.SpeedBoost(own, ahead, distance)
  return 0
end
