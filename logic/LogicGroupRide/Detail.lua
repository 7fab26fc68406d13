-- All about one group ride, and the ways into it and out of it.
Detail = {}

local ride  -- as the service has it
local hasNews  -- that the list behind this page doesn't show yet
local bound  -- the page whose buttons know what they do: it stays open while another ride comes

function Detail.GetRoom() return ride and ride.gr_info.gr_uid end

local function Page() return GroupRideTools.GetDetail() end

local function IsFounder() return ride.gr_info.gr_founder.gr_member_id == MemberInfo.ID() end

-- Nil for somebody who wasn't even asked.
local function HasJoined()
  for _, member in ipairs(ride.gr_members) do
    if member.gr_member_id == MemberInfo.ID() then return member.gr_member_is_accept end
  end
  return IsFounder() or nil
end

local function YesOrNo(value) return Say(value and "GROUPRIDE_ON" or "GROUPRIDE_OFF") end

-- What isn't known isn't there.
local function ShowRoad(target)
  local page, route = Page(), RouteOf(target.gr_route_id)
  local from, to, loops = target.gr_start_segment, target.gr_end_segment, target.gr_loop_count
  page:SetRouteText(LanguageManager.Instance():GetRouteTitle(target.gr_route_id))
  local km = GroupRideTools.GetKilometres(target.gr_route_id, from, to, loops)
  page:SetDistanceText(("%.2f<size=25>km</size>"):format(km))
  page:ShowEle(route ~= nil)
  page:ShowGrade(route ~= nil)
  page:ShowLap(route and route.IsLoop or false)
  local start, finish = NameOfPlace(route, from), NameOfFinish(route, from, to)
  page:ShowStartingP(start ~= "")
  page:ShowEndingP(finish ~= "")
  if not route then return end
  local climb, grade = table.unpack(GroupRideTools.GetClimbing(target.gr_route_id, from, to, loops))
  page:SetEleText(("%.0f<size=25>m</size>"):format(climb))
  page:SetGradeText(("%.1f<size=25>%%</size>"):format(grade))
  page:SetStartingPointText(start)
  page:SetEndingPointText(finish)
  page:SetLapText(tostring(LapsOf(loops, to)))
end

local function ShowRules(target)
  local page = Page()
  page:SetStayTogetherText(YesOrNo(target.gr_gather))
  page:SetDraftText(YesOrNo(target.wind_draft))
  page:SetControlText(YesOrNo(target.trainer_control))
  page:SetVorlixSpeedText(Say(SpeedNames[target.speed_input] or SpeedNames[0]))
end

local function ShowWorkout(workout)
  local page = Page()
  page:SetERGLessonText(TrainingTools.TextOfLesson(workout.workout_title))
  page:SetDurationText(("%d<size=25>min</size>"):format(workout.workout_duration // 60))
  page:SetStressText(tostring(workout.workout_stress))
end

local function ShowFacts()
  local page, info = Page(), ride.gr_info
  local isRoad, isRun = info.gr_mode == Kind.Challenge, info.gr_sport == Sport.Running
  local target = isRoad and ride.gr_route_target
  page:SetIntensityInfoTitle(Say("DATA_HEAD_WKG_INTENSITY"))
  page:SetIntensityText(UI_GroupRide.GetIntensityText(info.gr_intensity))
  page:SetSportText(Say(isRun and "DATA_HEAD_RUNNING" or "DATA_HEAD_CYCLING"))
  page:SetPrivacyText(Say(info.gr_access == Access.Private and "RIDE_HEAD_PRIVATE" or "RIDE_HEAD_PUBLIC"))
  page:SetTypeText(Say(isRoad and (RaceNames[target.competition_type] or RaceNames.ITT) or KindNames[info.gr_mode]))
  for _, show in ipairs{page.ShowRoute, page.ShowDistance, page.ShowEle, page.ShowGrade, page.ShowStartingP,
                        page.ShowEndingP, page.ShowLap, page.ShowStay, page.ShowDrafting, page.ShowSmartTrainerOnly,
                        page.ShowVorlixSpeed} do
    show(page, isRoad)
  end
  page:ShowERGLesson(not isRoad)
  page:ShowDuration(not isRoad)
  page:ShowStress(not isRoad)
  if not isRoad then return ShowWorkout(ride.gr_workout) end
  ShowRoad(target)
  ShowRules(target)
  if isRun then page:ForRunningDetailUI() end
end

-- Those of the invited who said yes, and everybody who joined.
local function WhoComes(members)
  local coming = {}
  for _, member in ipairs(members) do
    if member.gr_member_is_accept then coming[#coming + 1] = member end
  end
  return coming
end

local function ListOf(members)
  local list = ""
  for _, member in ipairs(members) do list = list .. member.gr_member_id .. " " end
  return list
end

local function ShowMembers()
  local page, coming = Page(), WhoComes(ride.gr_members)
  page:ClearAllMemberItems()
  for _, member in ipairs(coming) do
    local row = page:CreateMemberItem()
    row:SetPlayerName(member.gr_member_id, member.member_display_name or "")
    row:SetPlayerFlag(Pictures.FlagOf(member.member_country))
    row:SetNormal()
  end
  local isRun = ride.gr_info.gr_sport == Sport.Running
  if isRun then page:SetRunnerCountText(#coming) else page:SetRideCountText(#coming) end
end

-- ---- What can be done

-- Nobody's download ends unasked.
local function Close(page, andThen)
  page:LeavePreview(function()
    page:Close()
    if andThen then andThen() end
  end)
end

local function Reload() Detail.Open(ride.gr_info.gr_id, ride.gr_info.gr_mode) end

local function SayGone(page)
  page:Close()
  VorlixSystem.ShowToast("GROUPRIDE_GONE", 3)
  Home.Show()
end

local function Join()
  local page = Page()
  VorlixSystem.OpenLightLoading("")
  local function End(say)
    return owned(page, function()
      VorlixSystem.CloseLightLoading()
      if say then say() end
    end)
  end
  VorlixDomain.JoinGroupRide(ride.gr_info.gr_id, End(function()
    Home.Show()
    Reload()
  end), End(function() SayGone(page) end), End(function()
    VorlixSystem.ShowToast("GROUPRIDE_NO_JOIN", 3)
  end), End(SayOffline))
end

local function Remove()
  local page = Page()
  VorlixDomain.RemoveGroupRide(ride.gr_info.gr_id, owned(page, function()
    page:Close()
    Home.Show()
  end), owned(page, function(code)
    if code == 403 or code == 404 then return SayGone(page) end
    if code ~= 400 then return SayOffline() end
    VorlixSystem.ShowToast("GROUPRIDE_NO_CHANGE", 5)  -- it has just begun
    Reload()
  end))
end

-- Riders may come.
local function IsOpen() return C_CheckTimeAndDate.IsNowOverSomeTime(ride.gr_info.gr_join_time) end

-- The text says from when on, today without the date.
local function SayMeeting(key)
  local join = ride.gr_info.gr_join_time
  local isToday = GroupRideTools.GetDaysText(join) == Say("GROUPRIDE_DAY_TODAY")
  local from = isToday and Utility.VorlixNoDateFormat(join, true) or Utility.VorlixFormat(join, true, true)
  return (Say(key):gsub("%[TIME%]", from))
end

-- Others are on the road then, so it can't be called off any more.
local function HasStarted() return C_CheckTimeAndDate.IsNowOverSomeTime(ride.gr_info.gr_start_time) end

-- A mail about it still leads here.
local function IsOver() return C_CheckTimeAndDate.IsNowOverSomeTime(ride.gr_info.gr_end_time) end

local function ShowMore()
  local titles, actions = {}, {}
  local function Add(key, action) titles[#titles + 1], actions[#actions + 1] = Say(key), action end
  if IsFounder() then
    if not IsOpen() then Add("GROUPRIDE_EDIT", function() Close(Page(), function() Plan.Change(ride) end) end) end
    if not HasStarted() then
      Add("GROUPRIDE_CALL_OFF", function()
        TrainingTools.Confirm(Say("GROUPRIDE_ASK_CALL_OFF"), Say("GROUPRIDE_CALL_OFF"), Remove)
      end)
    end
  elseif not IsOver() then
    Add("GROUPRIDE_LEAVE", function()
      TrainingTools.Confirm(Say("GROUPRIDE_ASK_LEAVE"), Say("GROUPRIDE_LEAVE"), Remove)
    end)
  end
  if HasStarted() then
    local isRoad = ride.gr_info.gr_mode == Kind.Challenge
    local open = isRoad and GroupRankingPage.OpenGroupRideOf or GroupRankingPage.OpenGroupWorkout
    Add("GROUPRIDE_RESULTS", function() open(ride) end)
  end
  if #titles > 0 then Pick(titles, 0, function(choice) actions[choice]() end) end
end

local display = 0

local function Start()
  local page, info = Page(), ride.gr_info
  if IsOver() then return VorlixSystem.ShowToast("GROUPRIDE_OVER", 3) end
  if not page:IsRouteHere() then return VorlixSystem.ShowToast("TOAST_MSG_LIMITED_WITHOUT_ROUTE_DATA", 3) end
  if not IsOpen() then return TrainingTools.Tell(SayMeeting("GROUPRIDE_TOO_EARLY")) end
  GroupRideTools.AskForSport(info.gr_sport, function()
    if info.gr_mode ~= Kind.Challenge then return GroupRideTools.BeginWorkout(ride) end
    if GroupRideTools.BeginChallenge(ride, display) then GroupRideTools.Leave() end
  end)
end

-- ---- The page

local function ShowState()
  local page, hasJoined, isOver, info = Page(), HasJoined(), IsOver(), ride.gr_info
  if HasStarted() and info.gr_mode == Kind.Challenge and not isOver then page:WatchRide(info.gr_uid) end
  page:OpenJoineTag(hasJoined == true)
  page:OpenBtnJoin(not hasJoined and not isOver)
  page:ShowBtnStart(hasJoined == true or isOver)
  page:OpenBtnMore(hasJoined ~= nil, ShowMore)  -- an invitation can be declined
  if IsOpen() and page:IsRouteHere() and not isOver then
    page:OpenBtnStart(true)
  else
    page:CloseBtnStartButCanClick()
  end
  if isOver then
    page:SetBtnStartText(Say("GROUPRIDE_OVER"))
  elseif not page:IsRouteHere() and not page:IsDownloading() then
    page:SetBtnStartText(Say("GROUPRIDE_NEEDS_ROUTE"))  -- there's time for it until they meet
  else
    page:SetBtnStartText(IsOpen() and Say("BTN_LABEL_START") or SayMeeting("GROUPRIDE_MEET_AT"))
  end
end

-- "2025/06/11 09:00 – 10:30", since a road closes. Who trains may finish his workout.
local function SayTimes(info)
  local start = Utility.VorlixFormat(info.gr_start_time, true, true)
  if info.gr_mode ~= Kind.Challenge then return start end
  local close = Utility.VorlixFormat(info.gr_end_time, true, true)
  return start .. " – " .. (close:sub(1, 11) == start:sub(1, 11) and close:sub(12) or close)
end

local function Show()
  local page, info = Page(), ride.gr_info
  page:SetTitleText(info.gr_title or "")
  page:SetCreaterText(info.gr_founder.member_display_name or "")
  page:SetCreaterFlag(Pictures.FlagOf(info.gr_founder.member_country))
  page:SetCover(info.gr_mode == Kind.Challenge and GroupRideTools.GetGroupRideCover(info.gr_cover_id or "") or nil)
  page:SetData_head_time_utc(Say("DATA_HEAD_TIME_UTC"))
  page:SetDateText(SayTimes(info))
  ShowFacts()
  ShowMembers()
  page:ShowERGLessonImage(info.gr_mode ~= Kind.Challenge)
  local modes = {"3D"}
  if info.gr_mode == Kind.Challenge then
    local route = RouteOf(ride.gr_route_target.gr_route_id)
    page:SetHereEvent(function()
      ShowFacts()
      ShowState()
    end)
    page:PreviewRoute(ride.gr_route_target.gr_route_id, 0)
    for _, name in ipairs(route and route.Displays or {}) do
      if name == "VIDEO" then modes[2] = name end
    end
  else
    local lesson = GroupRideTools.FindLesson(ride.gr_workout)
    if lesson then page:SetChart(lesson) end
    if lesson and info.gr_mode == Kind.Smart then page:ShowIntervals(lesson, info.gr_start_time) end
  end
  display = 0
  page:OpenUI_DisplayMode(#modes > 1)
  page:UI_DisplayModeInit(modes)
  page:SetDisplayModeEvent(function(mode)
    if page:IsDownloading() then page:SetUI_DisplayMode(display) end
    page:LeavePreview(function()
      display = mode
      page:SetUI_DisplayMode(mode)
      page:PreviewRoute(ride.gr_route_target.gr_route_id, mode)
      ShowState()
    end)
  end)
  ShowState()
end

local function Fetch(id, mode, onRide, onFailed)
  local get = mode == Kind.Challenge and VorlixDomain.GetChallengeGroupRide or VorlixDomain.GetWorkoutGroupRide
  get(id, onRide, onFailed)
end

-- All that its founder can change, as one text.
local function PlanOf(ride)
  local info, parts = ride.gr_info, {}
  for _, name in ipairs{"gr_title", "gr_cover_id", "gr_intensity", "gr_access", "gr_sport"} do
    parts[#parts + 1] = tostring(info[name])
  end
  for _, time in ipairs{info.gr_join_time, info.gr_start_time, info.gr_end_time} do
    parts[#parts + 1] = Utility.VorlixFormat(time, true, true)
  end
  if info.gr_mode ~= Kind.Challenge then return table.concat(parts, "|") .. ride.gr_workout.workout_id end
  for _, name in ipairs{"gr_route_id", "competition_type", "gr_start_segment", "gr_end_segment", "gr_loop_count",
                        "gr_gather", "wind_draft", "trainer_control", "speed_input"} do
    parts[#parts + 1] = tostring(ride.gr_route_target[name])
  end
  return table.concat(parts, "|")
end

-- Whoever waits sees who comes, and what becomes of the ride.
local function Follow()
  ShowState()
  local page, shown = Page(), ride
  if page:IsDownloading() then return end
  Fetch(shown.gr_info.gr_id, shown.gr_info.gr_mode, owned(page, function(answer)
    if ride ~= shown then return end
    if PlanOf(answer) ~= PlanOf(shown) then
      ride, hasNews = answer, true
      return Show()
    end
    if ListOf(WhoComes(answer.gr_members)) == ListOf(WhoComes(ride.gr_members)) then return end
    ride.gr_members, hasNews = answer.gr_members, true
    ShowMembers()
  end), owned(page, function(code)
    if code == 404 and ride == shown then SayGone(page) end
  end))
end

-- What a press tells is about the ride that's shown by then.
local function Bind(page)
  page:InitBtnBack(function() Close(page, hasNews and Home.Show) end)
  page:InitBtnJoin(Join)
  page:InitBtnStart(Start)
  page:InitRouteBtn(function() GroupRideTools.ShowRoute(ride.gr_route_target.gr_route_id) end)
  page:InitTypeBtn(function()
    local isRace = ride.gr_info.gr_mode == Kind.Challenge and ride.gr_route_target.competition_type == "RR"
    VorlixSystem.ShowMessage("GROUPRIDE_INFO_" .. (isRace and "RR" or KindInfo[ride.gr_info.gr_mode]), "BTN_LABEL_OK")
  end)
  page:InitStayBtn(function() VorlixSystem.ShowMessage("DATA_DESC_STAY_TGT", "BTN_LABEL_OK") end)
  page:InitDraftingBtn(function() VorlixSystem.ShowMessage("DATA_DESC_DRAFTING", "BTN_LABEL_OK") end)
  page.OnMoment = Follow
end

-- It's there once the service has told all about it.
function Detail.Open(id, mode)
  local home = GroupRideTools.GetHome()
  VorlixSystem.OpenLightLoading("")
  Fetch(id, mode, owned(home, function(answer)
    VorlixSystem.CloseLightLoading()
    ride, hasNews = answer, false
    local page = Page()
    if page ~= bound then Bind(page) end
    bound = page
    Show()
  end), owned(home, function(code)
    VorlixSystem.CloseLightLoading()
    if code == 404 then
      VorlixSystem.ShowToast("GROUPRIDE_GONE", 3)
      return Home.Show()
    end
    SayOffline()
  end))
end
