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

-- A run by its number, which comes as a text.
function PersonalProfile.OpenRunningActDetail(id)
  RideResult.OpenPastRun(math.tointeger(id), function() VorlixSystem.BackToLobby() end)
end

function PersonalProfile.OnlyOpenGroupRideRankUI(json) RankingPage.OpenGroupRide(json) end
