-- The member's profile and past rides. The pages aren't there yet, so a finished run ends in the lobby.
PersonalProfile = {}

function PersonalProfile.ProfileInit() end
function PersonalProfile.OpenRunningActDetail(id) VorlixSystem.BackToLobby() end
function PersonalProfile.OnlyOpenGroupRideRankUI(json) end
