-- The member's profile: who they are, what they rode, and with whom.
PersonalProfile = {}

-- One tab at a time: who turns to another one leaves the one before.
local leave

local function Turn(leaveThis, show)
  if leave then leave() end
  leave = leaveThis
  show()
end

function PersonalProfile.Click_UI_Profile() Turn(PersonalProfile.Leave_UI_Profile, Person.Show) end
function PersonalProfile.Leave_UI_Profile() Person.Leave() end
function PersonalProfile.Click_UI_Activity() Turn(PersonalProfile.Leave_UI_Activity, Rides.Show) end
function PersonalProfile.Leave_UI_Activity() Rides.Leave() end
function PersonalProfile.Click_UI_Friends() Turn(PersonalProfile.Leave_UI_Friends, Friends.Show) end
function PersonalProfile.Leave_UI_Friends() Friends.Leave() end

-- Accounts of other services, by the service's number of each.
function PersonalProfile.ConfirmUnlinkSns(provider) Person.Unlink(provider) end
function PersonalProfile.ResetLinkedAccountPage() Person.FillLinks() end

function PersonalProfile.ProfileInit()
  leave = nil
  local page = ProfileTools.GetPage()
  page.btn_Home:SetListener(function()
    page:Close()
    VorlixSystem.BackToLobby()
  end)
  Person.Init()
  Friends.Init()
  Rides.Init()
  page:SetTabEvent("Profile", PersonalProfile.Click_UI_Profile)
  page:SetTabEvent("Activity", PersonalProfile.Click_UI_Activity)
  page:SetTabEvent("Friends", PersonalProfile.Click_UI_Friends)
  page:SetTabEvent("GroupRide", function() Turn(nil, Rides.ShowGroups) end)
  page:OpenTab("Profile")
end

-- All about a ride that the service has told of.
function PersonalProfile.OnGetOneActivityData(ride) RideResult.OpenPast(ride.activity_file.activity_id, Ignore) end

-- A run by its number, which comes as a text.
function PersonalProfile.OpenRunningActDetail(id)
  RideResult.OpenPastRun(math.tointeger(id), function() VorlixSystem.BackToLobby() end)
end

function PersonalProfile.OnlyOpenGroupRideRankUI(json) GroupRankingPage.OpenGroupRide(json) end
