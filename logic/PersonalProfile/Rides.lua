-- What the member rode: alone, on foot, and in groups.
Rides = {}

-- By the kind of a ride: its picture, and the colour of that.
local Kinds <const> = {
  {"icon_route", "white"}, {"icon_workout", "good"}, {"icon_flag", "accent"}, {"icon_power", "warning"},
  {"icon_trophy", "warning"}, {"icon_friends", "accent"}
}

local function Fill(row, ride)
  if not row then return end  -- the list has it already
  local kind = Kinds[ride.activity_type] or Kinds[1]
  row:SetActivityTypeIcon(kind[1], kind[2])
  row:SetName(RideResult.GetTitle(ride.activity_type, ride.activity_title or ""))
  row:SetDate(Utility.VorlixFormat(ride.activity_create_time, true, false))
  row:SetDuration(ride.activity_duration_sec)
  row:SetDistance(ride.activity_distance_km)
  row:SetTSS(ride.activity_TSS)
  return row
end

local function FetchRides(isFirst)
  local page = View("UI_Activity")
  Service.GetActivities(isFirst, function(rides)
    page:OpenNoticeActivityEmpty(isFirst and #rides == 0)
    for _, ride in ipairs(rides) do
      local row = Fill(page:AddActivity(ride.activity_id), ride)
      if row then row:SetPressed(function() RideResult.OpenPast(ride.activity_id, Ignore) end) end
    end
  end, function() page:OpenNoticeActivityEmpty(isFirst) end, SayOffline)
end

local function FetchRuns(isFirst)
  local page = View("UI_Activity")
  Service.GetRunningActList(isFirst, function(runs)
    page:OpenNoticeRunningEmpty(isFirst and #runs == 0)
    for _, run in ipairs(runs) do
      local row = Fill(page:AddRunningAct(run.activity_id), run)
      if row then row:SetPressed(function() RideResult.OpenPastRun(run.activity_id, Ignore) end) end
    end
  end, function() page:OpenNoticeRunningEmpty(isFirst) end, SayOffline)
end

function Rides.Show()
  local page = View("UI_Activity")
  local function ShowTotals(record)
    page:SetTotalTime(math.floor(record.member_activity_totalDuration_sec))
    page:SetDistance(record.member_activity_totalDistance_km)
    page:SetElevationGain(record.member_activity_totalElevationGain_m)
    page:SetCalories(record.member_activity_totalBurned_kcal)
  end
  ShowTotals(MemberInfo.Record())
  Service.GetMemberRecord(function(record)
    MemberInfo.UpdateRecord(record)
    ShowTotals(record)
  end, Ignore)
  page:ClearAllActivity()
  page:ClearAllRunning()
  FetchRides(true)
  FetchRuns(true)
end

function Rides.ShowGroups()
  local Ended <const>, Joined <const> = 8, 1
  local page = View("UI_GroupRide")
  local request = GroupRideListRequest{member_id = MemberInfo.ID(), gr_status = Ended, gr_filter = Joined}
  Service.GetGroupRideList(request, function(list)
    page:Clear()
    for _, ride in ipairs(list.gr_data) do page:AddGroupRideInfo(ride) end
  end, SayOffline)
end

function Rides.Init()
  local page = View("UI_Activity")
  page:SetBottomEvent(function() FetchRides(false) end)
  page:SetRunningBottomEvent(function() FetchRuns(false) end)
end
