-- The member's profile: who they are, what they rode, and with whom.
PersonalProfile = {}

function PersonalProfile.Click_UI_Profile() Person.Show() end
function PersonalProfile.Leave_UI_Profile() Person.Leave() end
function PersonalProfile.Click_UI_Activity() Rides.Show() end
function PersonalProfile.Leave_UI_Activity() Rides.Leave() end
function PersonalProfile.Click_UI_Friends() Friends.Show() end
function PersonalProfile.Leave_UI_Friends() Friends.Leave() end

-- Accounts of other services, by the service's number of each.
function PersonalProfile.ConfirmUnlinkSns(provider) Person.Unlink(provider) end
function PersonalProfile.ResetLinkedAccountPage() Person.FillLinks() end

function PersonalProfile.ProfileInit()
  local page = ProfileTools.GetPage()
  page.btn_Home:SetListener(function()
    page:Close()
    VorlixSystem.BackToLobby()
  end)
  Person.Init()
  Friends.Init()
  Rides.Init()
  page.OnOpenProfile, page.OnCloseProfile = PersonalProfile.Click_UI_Profile, PersonalProfile.Leave_UI_Profile
  page.OnOpenActivity, page.OnCloseActivity = PersonalProfile.Click_UI_Activity, PersonalProfile.Leave_UI_Activity
  page.OnOpenFriends, page.OnCloseFriends = PersonalProfile.Click_UI_Friends, PersonalProfile.Leave_UI_Friends
  page.OnOpenGroupRide = Rides.ShowGroups
end

-- All about a ride that the service has told of.
function PersonalProfile.OnGetOneActivityData(ride) RideResult.OpenPast(ride.activity_file.activity_id, Ignore) end

-- A run by its number, which comes as a text.
function PersonalProfile.OpenRunningActDetail(id)
  RideResult.OpenPastRun(math.tointeger(id), function() VorlixSystem.BackToLobby() end)
end

function PersonalProfile.OnlyOpenGroupRideRankUI(json) GroupRankingPage.OpenGroupRide(json) end
