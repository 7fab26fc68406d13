-- A group ride that's being planned or changed. It's a draft until it's saved.
Plan = {}

local Covers <const> = {"cover01", "cover02", "cover03", "cover04"}

local draft  -- what's chosen; the name, the times and the switches are on the page
local workouts, nextPage  -- that the service has told of, nil until it was asked; and where it goes on

local function Page() return GroupRideTools.GetPlan() end

local function IsChallenge() return draft.kind == Kind.Challenge end

local function CountLoops() return LoopsOf(math.max(draft.laps, 1), draft.to) end

local function IsLoop()
  local route = RouteOf(draft.route)
  return route ~= nil and route.IsLoop
end

-- ---- What the page shows

-- Year, month, day, hour and minute by the rider's own clock.
local function PartsOf(time)
  return Utility.VorlixFormat(time, true, true):match("(%d+)/(%d+)/(%d+) (%d+):(%d+)")
end

local function ShowTimes()
  local page, times = Page(), draft.times
  local year, month, day, hour, minute = PartsOf(times.Start)
  page:SetDateText(year, month, day)
  page:SetStartTimeText(hour, minute)
  hour, minute = select(4, PartsOf(times.Join))
  page:SetEnterTimeText(hour, minute)
  year, month, day, hour, minute = PartsOf(times.End)
  page:SetLimitTimeText(year, month, day, hour, minute)
end

-- For a ride that takes so many seconds.
local function ReadTimes(seconds)
  local page = Page()
  local typed = TypedTimes{StartDate = page:GetStartDate(), EndDate = page:GetEndDate(), Enter = page:GetEnterMin(),
                           Start = page:GetStartMin(), Limit = page:GetLimitMin()}
  draft.times = GroupRideTimes.Read(typed, draft.times, seconds)
  if draft.times.Fault == "" then ShowTimes() end
end

-- Returns how long it takes.
local function ShowChallenge()
  local page, route, isRun = Page(), RouteOf(draft.route), draft.sport == Sport.Running
  page:OpenRideSettingsUI()
  page:ShowVorlixSpeed(not isRun)
  if isRun then page:OpenRunSettingUI() end
  page:ShowRaceMenu(true)
  page:SetRaceText(Say(RaceNames[draft.race]))
  page:SetSportText(Say(isRun and "DATA_HEAD_RUNNING" or "DATA_HEAD_CYCLING"))
  page:SetRouteText(route and route.Title or "")
  page:SetVorlixSpeedText(Say(SpeedNames[draft.speed]))
  page:ShowStartingPoint(route ~= nil)
  page:ShowStartingPointText(NameOfPlace(route, draft.from))
  page:ShowEndingPoint(route ~= nil)
  page:ShowEndingPointText(NameOfFinish(route, draft.from, draft.to))
  page:ShowBtnLap(IsLoop())
  local km = GroupRideTools.GetKilometres(draft.route, draft.from, draft.to, CountLoops())
  page:SetDistanceText(("%.2f"):format(km))
  return GroupRideTools.EstimateSeconds(draft.route, km, isRun)
end

local function ShowWorkout()
  local page, workout = Page(), draft.workout
  page:CloseRideSettingsUI()
  page:SetERG_LessionName(workout and TrainingTools.TextOfLesson(workout.workout_title) or "…")
  page:StartERGMarquee()
  return workout and workout.workout_duration or 0
end

local function Show()
  local page = Page()
  page:SetModeText(Say(KindNames[draft.kind]))
  page:SetCoverTexture(GroupRideTools.GetGroupRideCover(draft.cover))
  page:SetTypeText(Say(draft.access == Access.Private and "RIDE_HEAD_PRIVATE" or "RIDE_HEAD_PUBLIC"))
  page:SetBtnIntensityText(UI_GroupRide.GetIntensityText(draft.intensity))
  page:ShowEvent(IsChallenge())
  page:ShowBtn_Route(IsChallenge())
  page:ShowBtn_ERG(not IsChallenge())
  local seconds = IsChallenge() and ShowChallenge() or ShowWorkout()
  page:Set_ESTIMATED_TIME_Text(seconds)
  ReadTimes(seconds)
end

local function ShowPreview()
  local page = Page()
  page:ShowERGLesson(not IsChallenge())
  page:ShowMap(IsChallenge())
  if IsChallenge() then return page:PreviewRoute(draft.route, 0) end
  page:CleanSgIcon()
  local lesson = draft.workout and GroupRideTools.FindLesson(draft.workout)
  if lesson then page:SetChart(lesson) end
end

-- What was no number isn't kept for another route.
local function ResetLaps()
  draft.laps = math.max(draft.laps, 1)
  Page():ResetRouteLap(draft.laps)
end

local function SetRoute(id)
  draft.route, draft.from, draft.to = id, 0, -1
  ResetLaps()
  Show()
  ShowPreview()
end

-- ---- Choosing

local function PickRoute()
  local list = GroupRideTools.GetRouteList()
  list:InitBtnBG(function() list:Close() end)
  for _, route in ipairs(GroupRideTools.GetRoutes()) do
    local item, isChosen = list:CreateItem(), route.ID == draft.route
    item:SetRouteName(route.Title)
    item:SetRouteDesc(route.Subtitle)
    item:SetDis(("%.1f km"):format(route.Km))
    item:SetEle(("%.0f m"):format(route.Climb))
    item:SetGrade(("%.1f %%"):format(route.Grade))
    item:SetSelected(isChosen)
    if isChosen then item:SetTextColor(Utility.GetHighLightColor()) end
    item:SetItemClick(function()
      local id = route.ID  -- the list goes with what it holds
      list:Close()
      Page():LeavePreview(function() SetRoute(id) end)
    end)
  end
end

-- The next page of them, or the first one anew: the service's own ones, then those that the member made. The action
-- hears what's new.
local PageSize <const> = 8
local function FetchWorkouts(action, isAnew)
  local All <const> = 3
  local page = (isAnew or not workouts) and 1 or nextPage
  if not page then return end  -- these are all
  VorlixSystem.OpenLightLoading("")
  local request = {workout_filter = All, page_number = page, page_size = PageSize}
  VorlixDomain.GetTrainingWorkoutList(TrainingWorkoutListRequest(request), function(list)
    VorlixSystem.CloseLightLoading()
    workouts, nextPage = page > 1 and workouts or {}, page < list.total_pages and page + 1 or nil
    for _, workout in ipairs(list.workout_data) do workouts[#workouts + 1] = workout end
    action(list.workout_data)
  end, function()
    VorlixSystem.CloseLightLoading()
    SayOffline()
  end)
end

local function AddWorkout(list, workout)
  local lesson = GroupRideTools.FindLesson(workout)
  if not lesson then return end
  local item = list:CreateItem()
  local isChosen = draft.workout ~= nil and draft.workout.workout_id == workout.workout_id
  item:SetERGName(TrainingTools.TextOfLesson(workout.workout_title))
  item:SetERGDesc(Utility.ForceToOneLine(TrainingTools.TextOfLesson(lesson.Description)))
  item:SetDuration(Utility.VorlixTotalTimeFormat(lesson.Duration))
  item:SetStress(tostring(lesson:GetStress(TrainingTools.GetFTP())))
  item:InitLessonTexture()
  item:SetDataToChart(lesson)
  item:SetSelected(isChosen)
  item:SetTextColor(isChosen)
  item:SetItemClick(function()
    draft.workout = workout
    list:Close()
    Show()
    ShowPreview()
  end)
end

local function PickWorkout()
  local function Open()
    local list = GroupRideTools.GetLessonList()
    list:InitBtnBG(function() list:Close() end)
    local function Add(some)
      for _, workout in ipairs(some) do AddWorkout(list, workout) end
    end
    Add(workouts)
    list.OnScrollBottom = function() FetchWorkouts(owned(list, Add)) end
    list.onScrollTop = function()
      FetchWorkouts(owned(list, function(some)
        list:Clear()
        Add(some)
      end), true)
    end
  end
  if workouts then Open() else FetchWorkouts(Open) end
end

-- Where the first choice is 0.
local function PickFor(field, titles)
  Pick(titles, draft[field] + 1, function(choice)
    draft[field] = choice - 1
    Show()
  end)
end

local function PickSport() PickFor("sport", {Say("DATA_HEAD_CYCLING"), Say("DATA_HEAD_RUNNING")}) end

local function PickAccess() PickFor("access", {Say("RIDE_HEAD_PUBLIC"), Say("RIDE_HEAD_PRIVATE")}) end

local function PickIntensity()
  local titles = {}
  for level = 0, 3 do titles[level + 1] = UI_GroupRide.GetIntensityText(level) end
  PickFor("intensity", titles)
end

local function PickSpeed()
  local titles = {}
  for input = 0, #SpeedNames do titles[input + 1] = Say(SpeedNames[input]) end
  PickFor("speed", titles)
end

-- A route that goes one way ends behind its start.
local function PickPlace(isStart)
  local route = RouteOf(draft.route)
  if not route or #route.Places < 2 then return end
  local first, titles = isStart and 0 or (route.IsLoop and 0 or draft.from + 1), {}
  for place = first, #route.Places - (isStart and not route.IsLoop and 2 or 1) do
    titles[#titles + 1] = (place + 1) .. "  " .. route.Places[place + 1]
  end
  local chosen = isStart and draft.from or draft.to
  if chosen < 0 then chosen = route.IsLoop and draft.from or #route.Places - 1 end
  Pick(titles, chosen - first + 1, function(choice)
    local place = first + choice - 1
    if isStart then
      draft.from = place
      if draft.to == place or not route.IsLoop and draft.to >= 0 and draft.to < place then draft.to = -1 end
    else
      local isRoutesOwn = route.IsLoop and place == draft.from or not route.IsLoop and place == #route.Places - 1
      draft.to = isRoutesOwn and -1 or place
    end
    Show()
  end)
end

local function PickRace()
  local Order <const> = {"ITT", "RR"}
  Pick({Say("GROUPRIDE_RACE_ITT"), Say("GROUPRIDE_RACE_RR")}, draft.race == "RR" and 2 or 1, function(choice)
    draft.race = Order[choice]
    Page():SetTaggle(draft.race ~= "RR")  -- a race waits for nobody, unless it's wished
    VorlixSystem.ShowToast("GROUPRIDE_INFO_" .. draft.race, 3)
    Show()
  end)
end

-- ---- What was typed

local function NameOf(page) return page:GetTitle():match("^%s*(.-)%s*$") end

-- Beside each field that may be wrong stands why.
local SayFault <const> = {
  Date = "SetStartDateInputErrorMsg", EnterTime = "SetEnterTimeInputErrorMsg", StartTime = "SetStartTimeInputErrorMsg",
  EndDate = "SetEndingDateInputErrorMsg", LimitTime = "SetEndTimeInputErrorMsg"
}

-- Says the first thing that's wrong.
function Plan.Check()
  Show()
  local page, times = Page(), draft.times
  local title = NameOf(page)
  page:ClearAllErrorMsg()
  if title == "" then
    page:SetTitleFail(Say("GROUPRIDE_ERR_TITLE"))
  elseif title:find("[<>]") then
    page:SetTitleFail()
  elseif IsChallenge() and IsLoop() and draft.laps == 0 then
    page:ShowRouteLapError(Say("GROUPRIDE_ERR_LAPS"))
  elseif times.Fault ~= "" then
    page[SayFault[times.Field]](page, Say(times.Fault))
  else
    return true
  end
  return false
end

local function ReadLaps(text)
  local Most <const> = 99
  local laps = math.tointeger(tonumber(text)) or 0
  draft.laps = laps <= Most and laps or 0
  Plan.Check()
end

-- ---- Friends

local function ShowFriends()
  local page, count = Page(), 0
  for _ in pairs(draft.guests) do count = count + 1 end
  page:SetJoined(count)
  for _, friend in ipairs(MemberInfo.Friends()) do
    local id, row = friend.friend_member_id, page:CreateFriendItem()
    row:SetFriendProfile(friend)
    row:SetPlayerName(id, friend.member_display_name or "")
    row:SetPlayerFlag(Pictures.FlagOf(friend.member_country))
    if draft.joined[id] then
      row:SetJoined()
    elseif draft.invited[id] then
      row:SetWaiting()
      row:ShowInfo(Say("GROUPRIDE_STATE_INVITED"))
    else
      row:SetCheckable(draft.guests[id] == true)
      row:InitToggleChangeEven(function(isOn)
        draft.guests[id] = isOn or nil
        count = count + (isOn and 1 or -1)
        page:SetJoined(count)
      end)
    end
  end
end

-- ---- Saving

local function MakeRequest()
  local page, times = Page(), draft.times
  local request = {
    gr_id = draft.id, gr_title = NameOf(page), gr_access = draft.access, gr_mode = draft.kind,
    gr_sport = IsChallenge() and draft.sport or Sport.Cycling,
    gr_cover_id = draft.cover, gr_intensity = draft.intensity, gr_join_time = times.Join, gr_start_time = times.Start,
    gr_end_time = times.End, gr_founder = MemberInfo.ID(), gr_members = {}, gr_mark = draft.mark
  }
  for id in pairs(draft.guests) do request.gr_members[#request.gr_members + 1] = {gr_member_id = id} end
  if not IsChallenge() then
    request.gr_workout_target = {workout_id = draft.workout.workout_id}
    return WorkoutGroupRideRequest(request)
  end
  local isRun = draft.sport == Sport.Running
  request.gr_route_target = {
    gr_route_id = draft.route, competition_type = draft.race, speed_input = draft.speed, gr_start_segment = draft.from,
    gr_end_segment = draft.to, gr_loop_count = CountLoops(), wind_draft = not isRun and page:GetDraft(),
    trainer_control = not isRun and page:GetControl(), gr_gather = not isRun and page:GetTaggle()
  }
  return ChallengeGroupRideRequest(request)
end

local function Send()
  local page, times = Page(), draft.times
  C_CheckTimeAndDate.InitGroupRide(times.Join, times.Start, times.End)
  -- Whoever was asked about a download may have thought about it for long.
  if not C_CheckTimeAndDate.IsGroupRideReasonable() and not Plan.Check() then return page:BringErrorIntoView() end
  VorlixSystem.OpenLightLoading("")
  local isNew = draft.id == 0
  local kind = IsChallenge() and "ChallengeGroupRide" or "WorkoutGroupRide"
  VorlixDomain[(isNew and "Add" or "Update") .. kind](MakeRequest(), owned(page, function(ride)
    VorlixSystem.CloseLightLoading()
    local id, mode = ride.gr_info.gr_id, ride.gr_info.gr_mode
    page:Close()
    Home.Show()
    Detail.Open(id, mode)
  end), owned(page, function(code)
    VorlixSystem.CloseLightLoading()
    if isNew or code ~= 400 and code ~= 404 then return SayOffline() end
    page:Close()
    if code == 400 then VorlixSystem.ShowToast("GROUPRIDE_NO_CHANGE", 5) end
    Detail.Open(draft.id, draft.kind)  -- as it is, if it still is
  end))
end

local function Save()
  if not Plan.Check() then return Page():BringErrorIntoView() end
  if not IsChallenge() and not draft.workout then return PickWorkout() end
  Page():LeavePreview(Send)
end

-- ---- The page

-- Once for each page: it keeps what it's told.
local function Bind(page)
  page:InitBtnBack(function()
    page:LeavePreview(function()
      page:Close()
      if draft.id ~= 0 then Detail.Open(draft.id, draft.kind) end  -- from where it was changed
    end)
  end)
  page:InitBtnOK(Save)
  page:InitBtnMode(function() Plan.PickKind() end)
  page:InitSport(PickSport)
  page:InitRace(PickRace)
  page:InitBtnRoute(PickRoute)
  page:InitBtnERGLesson(PickWorkout)
  page:InitBtnIntensity(PickIntensity)
  page:InitStartingPoint(function() PickPlace(true) end)
  page:InitEndingPoint(function() PickPlace(false) end)
  page:InitVorlixSpeed(PickSpeed)
  page:InitType(PickAccess)
  page:InitBtnLap(ReadLaps)
  page:InitFieldsLeft(LogicGroupRide.CheckSettingUIInputeValue)
end

-- What stays while somebody chooses.
local function SayWhatItIs(page)
  page:SetBtnOKText(Say(draft.id == 0 and "BTN_LABEL_CREATE" or "BTN_LABEL_SAVE"))
  page:SetIntensityInfoTitle(Say("DATA_HEAD_WKG_INTENSITY"))
  page:GetText_DATA_DESC_STAY_TGT():SetText(Say("DATA_DESC_STAY_TGT"))
  page:GetText_DATA_DESC_DRAFTING():SetText(Say("DATA_DESC_DRAFTING"))
  page:GetText_DATA_DESC_VORLIX_SPEED():SetText(Say("DATA_DESC_VORLIX_SPEED"))
  page:GetText_DATA_HEAD_SMARTTRAINER_ONLY():SetText(Say("DATA_DESC_SMARTTRAINER_ONLY"))
end

-- Kind and picture can be chosen again; everything else stays.
function Plan.PickKind()
  local dialog = GroupRideTools.GetMode()
  dialog:ChoiseMode(draft.kind)
  for i, cover in ipairs(Covers) do
    dialog:CreateCover(GroupRideTools.GetGroupRideCover(cover))
    if i == 1 or cover == draft.cover then dialog:SetCoverOn(i - 1) end
  end
  if draft.id ~= 0 then dialog:FixMode() end
  local function Close() dialog:Close() end
  dialog:InitBtnCancel(Close)
  dialog:InitBtnOK(function()
    draft.kind, draft.cover = dialog:GetModeValue(), Covers[dialog:GetCoverValue() + 1]
    Close()
    Plan.Open()
  end)
end

function Plan.Open()
  local isNew = not draft.isOpen
  draft.isOpen = true
  if isNew then
    local page = Page()
    Bind(page)
    SayWhatItIs(page)
    page:SetTitle(draft.title)
    page:SetTaggle(draft.together)
    page:SetDraft(draft.drafting)
    page:SetControl(draft.control)
    ShowTimes()
    ShowFriends()
  end
  ResetLaps()
  Show()
  ShowPreview()
  if not IsChallenge() and not draft.workout then
    local function Choose()
      draft.workout = workouts[1]
      Show()
      ShowPreview()
    end
    if workouts then Choose() else FetchWorkouts(Choose) end
  end
end

local function MakeDraft()
  local routes = GroupRideTools.GetRoutes()
  return {
    id = 0, mark = GroupRideTools.MakeMark(), title = Say("DATA_HEAD_UNTITLED"), kind = Kind.Challenge,
    cover = Covers[1], access = Access.Public, sport = GroupRideTools.IsRunner() and Sport.Running or Sport.Cycling,
    race = "ITT", intensity = 1, route = routes[1] and routes[1].ID or "", from = 0, to = -1, laps = 1, speed = 0,
    together = true, drafting = true, control = false, guests = {}, invited = {}, joined = {},
    times = GroupRideTimes.Suggest()
  }
end

function Plan.New()
  draft, workouts, nextPage = MakeDraft(), nil, nil  -- the member may have made one since
  Plan.PickKind()
end

-- `ride` as the service has it, with a route or a workout.
function Plan.Change(ride)
  draft = MakeDraft()
  local info = ride.gr_info
  draft.id, draft.title, draft.kind = info.gr_id, info.gr_title or "", info.gr_mode
  draft.cover = info.gr_cover_id or Covers[1]
  draft.access, draft.sport = info.gr_access, info.gr_sport
  draft.intensity = math.floor(math.max(0, math.min(3, info.gr_intensity)))
  draft.times = GroupRideTimes{Join = info.gr_join_time, Start = info.gr_start_time, End = info.gr_end_time}
  if info.gr_mode == Kind.Challenge then
    local target = ride.gr_route_target
    draft.route, draft.race, draft.speed = target.gr_route_id, target.competition_type, target.speed_input
    draft.from, draft.to = target.gr_start_segment, target.gr_end_segment
    draft.laps = LapsOf(target.gr_loop_count, target.gr_end_segment)
    draft.together, draft.drafting, draft.control = target.gr_gather, target.wind_draft, target.trainer_control
  else
    draft.workout = ride.gr_workout
  end
  for _, member in ipairs(ride.gr_members) do
    if member.gr_member_id ~= MemberInfo.ID() then
      draft.guests[member.gr_member_id] = true
      draft[member.gr_member_is_accept and "joined" or "invited"][member.gr_member_id] = true
    end
  end
  Plan.Open()
end
