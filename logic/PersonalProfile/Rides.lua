-- What the member rode: alone, on foot, and in groups.
Rides = {}

-- By the kind of a ride: its picture, which a sample in the page's template brings along, and the colour of that.
local Kinds <const> = {
  {"icon_route", "white"}, {"icon_workout", "good"}, {"icon_flag", "accent"}, {"icon_power", "warning"},
  {"icon_trophy", "warning"}, {"icon_friends", "accent"}
}

-- One of the two lists: what the service calls to fetch it, the view's names for it, and what a press opens.
local Cycling <const> = {fetch = "GetActivities", add = "AddActivity", notice = "OpenNoticeActivityEmpty",
                         place = "GetCyclingList", open = RideResult.OpenPast}
local Running <const> = {fetch = "GetRunningActList", add = "AddRunningAct", notice = "OpenNoticeRunningEmpty",
                         place = "GetRunningList", open = RideResult.OpenPastRun}

local function Add(page, list, ride)
  local kind = Kinds[ride.activity_type] or Kinds[1]
  local km, seconds = ride.activity_distance_km, ride.activity_duration_sec
  local row = page[list.add](page, ride.activity_id, kind[1], kind[2],
                             RideResult.GetTitle(ride.activity_type, ride.activity_title or ""), TextScale(),
                             Utility.VorlixFormat(ride.activity_create_time, true, false), seconds, km,
                             list == Cycling and ride.activity_TSS or 0,
                             function() list.open(ride.activity_id, Ignore) end)
  if row and list == Running then row:SetPace(km, seconds) end  -- none when it was there already
end

local function Fetch(list, isFirst)
  local page = View("UI_Activity")
  page[list.notice](page, false)
  Service[list.fetch](isFirst, function(rides)
    page[list.notice](page, isFirst and #rides == 0)
    for _, ride in ipairs(rides) do Add(page, list, ride) end
  end, function() page[list.notice](page, isFirst) end, function()
    if isFirst then  -- the totals may be missing too
      return UI_Notice.OfferRetry(page[list.place](page), function() Rides.Show() end)
    end
    page:AskAgain()
    SayOffline()
  end)
end

function Rides.Show()
  local page = View("UI_Activity")
  local function ShowTotals(record)
    page:SetTotalTime(math.floor(record.member_activity_totalDuration_sec + 0.5))
    page:SetDistance(record.member_activity_totalDistance_km)
    page:SetElevationGain(record.member_activity_totalElevationGain_m)
    page:SetCalories(record.member_activity_totalBurned_kcal)
  end
  ShowTotals(MemberInfo.Record())
  Service.GetMemberRecord(function(record)
    MemberInfo.UpdateRecord(record)
    ShowTotals(record)
  end, Ignore)
  -- One row is enough to hear how many there are.
  Service.GetActivityList(ActivityListRequest{member_id = MemberInfo.ID(), page_number = 1, page_size = 1},
    function(list) page:SetCount(list.total_activities) end, Ignore)
  page:ClearAllActivity()
  page:ClearAllRunning()
  for _, list in ipairs {Cycling, Running} do
    UI_Notice.Remove(page[list.place](page))
    Fetch(list, true)
  end
end

-- Rows with their pictures aren't needed while nobody looks.
function Rides.Leave()
  local page = View("UI_Activity")
  page:ClearAllActivity()
  page:ClearAllRunning()
end

-- How everybody did. The service knows the ride by its number.
local function ShowResults(id, mode)
  local Challenge <const> = 0
  VorlixSystem.OpenLightLoading("")
  Service[mode == Challenge and "GetChallengeGroupRide" or "GetWorkoutGroupRide"](id, function(ride)
    VorlixSystem.CloseLightLoading()
    if mode == Challenge then return GroupRankingPage.OpenGroupRideOf(ride) end
    GroupRankingPage.OpenGroupWorkout(ride)
  end, function()
    VorlixSystem.CloseLightLoading()
    SayOffline()
  end)
end

function Rides.ShowGroups()
  local Played <const>, Joined <const> = 12, 1  -- others may still be on the road
  local page = View("UI_GroupRide")
  local request = GroupRideListRequest{member_id = MemberInfo.ID(), gr_status = Played, gr_filter = Joined}
  page:Clear()
  UI_Notice.Remove(page)
  Service.GetGroupRideList(request, function(list)
    page:Clear()  -- who came back before the first answer hears two
    local wasThere = false
    for _, ride in ipairs(list.gr_data) do
      if ride.gr_is_joined then  -- an invitation alone is no ride
        page:AddGroupRideInfo(ride, function() ShowResults(ride.gr_id, ride.gr_mode) end)
        wasThere = true
      end
    end
    if not wasThere then UI_Notice.Say(page, "PROFILE_MSG_NO_GROUPRIDE") end
  end, function() UI_Notice.OfferRetry(page, Rides.ShowGroups) end)
end

function Rides.Init()
  local page = View("UI_Activity")
  page:SetBottomEvent(function() Fetch(Cycling, false) end)
  page:SetRunningBottomEvent(function() Fetch(Running, false) end)
end
