-- The member's profile: who they are, what they rode, and with whom.
PersonalProfile = {}

function PersonalProfile.ProfileInit()
  local page = ProfileTools.GetPage()
  page.btn_Home:SetListener(function()
    page:Close()
    VorlixSystem.BackToLobby()
  end)
  Person.Init()
  Friends.Init()
  Rides.Init()
  page:SetTabEvent("Profile", Person.Show)
  page:SetTabEvent("Activity", Rides.Show)
  page:SetTabEvent("Friends", Friends.Show)
  page:SetTabEvent("GroupRide", Rides.ShowGroups)
  page:OpenTab("Profile")
end

-- A finished run ends in the lobby; it stands among the others on the profile.
function PersonalProfile.OpenRunningActDetail(id) VorlixSystem.BackToLobby() end

function PersonalProfile.OnlyOpenGroupRideRankUI(json) end
