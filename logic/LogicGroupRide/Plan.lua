-- A group ride that's being planned or changed. It's a draft until it's saved.
Plan = {}

local UsualCover <const> = "cover01"

local draft  -- what's chosen; texts, laps and switches are in the form
local workouts, nextPage  -- that the service has told of, nil until it was asked; and where it goes on

local function Form() return GroupRideTools.GetPlan().Form end

local function IsChallenge() return draft.kind == Kind.Challenge end

local function CountLoops() return LoopsOf(math.max(Form():GetLaps(), 1), draft.to) end

-- ---- What the form shows

local function Show()
  local form, route = Form(), RouteOf(draft.route)
  local isRun = draft.sport == Sport.Running
  local texts = {
    Mode = Say(KindNames[draft.kind]),
    Privacy = Say(draft.access == Access.Private and "RIDE_HEAD_PRIVATE" or "RIDE_HEAD_PUBLIC"),
    Intensity = UI_GroupRide.GetIntensityText(draft.intensity)
  }
  if IsChallenge() then
    local km = GroupRideTools.GetKilometres(draft.route, draft.from, draft.to, CountLoops())
    texts.Sport = Say(isRun and "DATA_HEAD_RUNNING" or "DATA_HEAD_CYCLING")
    texts.Race = Say(RaceNames[draft.race])
    texts.Route = route and route.Title or ""
    texts.From, texts.To = NameOfPlace(route, draft.from), NameOfFinish(route, draft.from, draft.to)
    texts.Distance = ("%.2f"):format(km)
    texts.Seconds = GroupRideTools.EstimateSeconds(draft.route, km, isRun)
    texts.Speed = isRun and "" or Say(SpeedNames[draft.speed])
  elseif draft.workout then
    texts.Lesson = TrainingTools.TextOfLesson(draft.workout.workout_title)
    texts.Seconds = draft.workout.workout_duration
  else
    texts.Lesson = "…"
  end
  form:Show(GroupRideTexts(texts))
  form:SetCover(draft.cover)
  form:OpenRideSettingsUI(IsChallenge() and not isRun)
  draft.times = C_CheckTimeAndDate.Read(form:GetTimes(), draft.times, texts.Seconds or 0)
  if draft.times.Fault == "" then form:SetTimes(draft.times) end
end

local function ShowPreview()
  if IsChallenge() then return Form().Preview:ShowRoute(draft.route, 0) end
  local lesson = draft.workout and GroupRideTools.FindLesson(draft.workout)
  if lesson then Form().Preview:ShowLesson(lesson) end
end

local function SetRoute(id)
  local route = RouteOf(id)
  draft.route, draft.from, draft.to = id, 0, -1
  Form():SetLaps(route and route.IsLoop and IsChallenge() and math.max(Form():GetLaps(), 1) or 0)
  Show()
  ShowPreview()
end

-- ---- Choosing

local function PickRoute()
  local list = GroupRideTools.GetRouteList()
  for _, route in ipairs(GroupRideTools.GetRoutes()) do
    local item = list:CreateItem()
    item:Show(route.Title, route.Subtitle, route.Km, route.Climb, route.Grade, route.ID == draft.route)
    item.btn_Item:SetListener(function()
      local id = route.ID  -- the list goes with what it holds
      list:Close()
      Form().Preview:Leave(function() SetRoute(id) end)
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
  item:Show(TrainingTools.TextOfLesson(workout.workout_title), TrainingTools.TextOfLesson(lesson.Description), lesson,
            TrainingTools.GetFTP(), isChosen)
  item.btn_Item:SetListener(function()
    draft.workout = workout
    list:Close()
    Show()
    ShowPreview()
  end)
end

local function PickWorkout()
  local function Open()
    local list = GroupRideTools.GetLessonList()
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
    Form().StayTogether:SetOn(draft.race ~= "RR")  -- a race waits for nobody, unless it's wished
    VorlixSystem.ShowToast("GROUPRIDE_INFO_" .. draft.race, 3)
    Show()
  end)
end

-- ---- What was typed

-- The first field in which something is wrong, and what.
local function FindFault()
  local form, title = Form(), Form():GetTitle()
  if title == "" then return "Title", "GROUPRIDE_ERR_TITLE" end
  if title:find("[<>]") then return "Title", "ERROR_MSG_ID_SP_CHAR" end
  local isLoop = IsChallenge() and (RouteOf(draft.route) or {}).IsLoop
  if isLoop and form:GetLaps() == 0 then return "Lap", "GROUPRIDE_ERR_LAPS" end
  if draft.times.Fault ~= "" then return draft.times.Field, draft.times.Fault end
end

function Plan.Check()
  Show()
  local field, fault = FindFault()
  Form():ShowError(field or "", fault and Say(fault) or "")
  return not fault
end

-- ---- Friends

local function ShowFriends()
  local page, count = GroupRideTools.GetPlan(), 0
  page:ClearFriends()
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
  local form, times = Form(), draft.times
  local request = {
    gr_id = draft.id, gr_title = form:GetTitle(), gr_access = draft.access, gr_mode = draft.kind,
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
    gr_end_segment = draft.to, gr_loop_count = CountLoops(), wind_draft = not isRun and form.DraftSet:IsOn(),
    trainer_control = not isRun and form.SmartTrainerOnly:IsOn(), gr_gather = not isRun and form.StayTogether:IsOn()
  }
  return ChallengeGroupRideRequest(request)
end

local function Send()
  local page = GroupRideTools.GetPlan()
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
  if not Plan.Check() then return Form():BringErrorIntoView() end
  if not IsChallenge() and not draft.workout then return PickWorkout() end
  Form().Preview:Leave(Send)
end

-- ---- The page

local function Bind()
  local page, form = GroupRideTools.GetPlan(), Form()
  page.btn_Back:SetListener(function()
    form.Preview:Leave(function()
      page:Close()
      if draft.id ~= 0 then Detail.Open(draft.id, draft.kind) end  -- from where it was changed
    end)
  end)
  page.btn_OK:SetListener(Save)
  page:SetButtonText(draft.id == 0 and "BTN_LABEL_CREATE" or "BTN_LABEL_SAVE")
  form.btn_Mode:SetListener(function() Plan.PickKind() end)
  form.btn_Sport:SetListener(PickSport)
  form.btn_Race:SetListener(PickRace)
  form.btn_Route:SetListener(PickRoute)
  form.btn_ERG:SetListener(PickWorkout)
  form.btn_Intensity:SetListener(PickIntensity)
  form.btn_From:SetListener(function() PickPlace(true) end)
  form.btn_To:SetListener(function() PickPlace(false) end)
  form.btn_Speed:SetListener(PickSpeed)
  form.btn_Privacy:SetListener(PickAccess)
  form.InputChangeEven = LogicGroupRide.CheckSettingUIInputeValue
end

-- Kind and picture can be chosen again; everything else stays.
function Plan.PickKind()
  local dialog = GroupRideTools.GetMode()
  dialog:ChoiseMode(draft.kind)
  dialog:SetCover(draft.cover)
  if draft.id ~= 0 then dialog:FixMode() end
  local function Close() dialog:Close() end
  dialog.btn_Cancel:SetListener(Close)
  dialog.btn_OK:SetListener(function()
    draft.kind, draft.cover = dialog:GetModeValue(), dialog:GetCover()
    Close()
    Plan.Open()
  end)
end

function Plan.Open()
  local isNew = not draft.isOpen
  draft.isOpen = true
  if isNew then
    local form = Form()
    Bind()
    form:SetTitle(draft.title)
    form:SetTimes(draft.times)
    form:SetLaps(draft.laps)
    form.StayTogether:SetOn(draft.together)
    form.DraftSet:SetOn(draft.drafting)
    form.SmartTrainerOnly:SetOn(draft.control)
    ShowFriends()
  end
  local route = RouteOf(draft.route)
  Form():SetLaps(IsChallenge() and route and route.IsLoop and math.max(Form():GetLaps(), 1) or 0)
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
    id = 0, mark = GroupRideTools.MakeMark(), title = Say("DATA_HEAD_UNTITLED"), kind = Kind.Challenge, cover = UsualCover, access = Access.Public,
    sport = GroupRideTools.IsRunner() and Sport.Running or Sport.Cycling, race = "ITT", intensity = 1,
    route = routes[1] and routes[1].ID or "", from = 0, to = -1, laps = 1, speed = 0, together = true,
    drafting = true, control = false, guests = {}, invited = {}, joined = {},
    times = C_CheckTimeAndDate.Suggest()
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
  draft.cover = info.gr_cover_id or UsualCover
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
