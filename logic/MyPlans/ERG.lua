-- The workouts: which there are, all about one, and its start. Buttons call these functions by their names, and so may
-- other libraries.
ERG = {}

local Filters <const> = {"ERG_FILTER_ALL", "ERG_FILTER_BEG", "ERG_FILTER_ADV", "ERG_FILTER_CUSTOM"}
local All <const>, Beginners <const>, Advanced <const>, Own <const> = 0, 1, 2, 3
local MostIntensity <const> = 100  -- % of the FTP, as on the ride

local builtIn, own  -- as they were read last
local opened  -- the workout whose page is open

function ERG.get_ERGUI() return TrainingTools.GetERG() end
function ERG.get_CurrentERGFilter() return LessonSystem.get_CurrentERGFilter() end
function ERG.set_CurrentERGFilter(filter) LessonSystem.set_CurrentERGFilter(filter) end
function ERG.get_CurrentIntensity() return LessonSystem.get_CurrentIntensity() end
function ERG.set_CurrentIntensity(intensity) LessonSystem.set_CurrentIntensity(intensity) end

local function HasTag(lesson, wanted)
  for _, tag in ipairs(lesson.Tags) do
    if tag == wanted then return true end
  end
  return false
end

local function TitleOf(lesson)
  return lesson.Name == "TITLE_UNTITLED" and Say("TITLE_UNTITLED") or TrainingTools.TextOfLesson(lesson.Name)
end

-- Only odd ones show seconds.
local function TimeOf(lesson)
  local seconds = lesson.Duration
  return seconds % 60 == 0 and seconds // 60 .. Say("TIME_UNIT_MIN") or Utility.VorlixTotalTimeFormat(seconds)
end

-- ---- The list

-- The folders are the app's; a script only says which of the two kinds it wants.
function ERG.ERGUI_SetLesson(_, isCustom, action)
  action(isCustom and TrainingTools.GetOwn() or TrainingTools.GetBuiltIn())
end

-- One's own come first: whoever made one wants to ride it.
local function Choose(filter)
  local chosen = {}
  if filter == All or filter == Own then
    for _, lesson in ipairs(own) do chosen[#chosen + 1] = lesson end
  end
  if filter == Own then return chosen end
  for _, lesson in ipairs(builtIn) do
    if filter == All or HasTag(lesson, "beginner") == (filter == Beginners) then chosen[#chosen + 1] = lesson end
  end
  return chosen
end

function ERG.SetFilterText()
  ERG.get_ERGUI().UI_LessonList:SetFilter(Say(Filters[ERG.get_CurrentERGFilter() + 1]), TextScale())
end

local function Fill(entry, lesson)
  entry:SetTitle(TitleOf(lesson), TextScale())
  entry:SetDuration(TimeOf(lesson))
  entry:SetStress(tostring(lesson:GetStress(TrainingTools.GetFTP())))
  entry.OnSetImage = function() entry.m_ChartTool:SetChart(lesson.Intervals, lesson.Duration) end
  entry.btn_Lesson:SetListener(function() ERG.ERGIUI_OpenLessonDetailPage(lesson) end)
  entry.isSetInfo = true
end

function ERG.ERGUI_LessonList_CreateLessonUIList()
  local list, page, place = ERG.get_ERGUI().UI_LessonList, nil, 0
  ERG.SetFilterText()
  list:Clear(true)
  for _, lesson in ipairs(Choose(ERG.get_CurrentERGFilter())) do
    if not page or not page:GetLessonUI(place) then page, place = list:AddLessonInfo(), 0 end
    Fill(page:GetLessonUI(place), lesson)
    place = place + 1
  end
  list:ActiveCurrentPage()
end

-- Files are read again when something may have changed.
function ERG.ERGUI_SetLessonAndSetUI(isForceRead)
  if isForceRead or not own then
    ERG.ERGUI_SetLesson("", false, function(lessons) builtIn = lessons end)
    ERG.ERGUI_SetLesson("", true, function(lessons) own = lessons end)
  end
  ERG.ERGUI_LessonList_CreateLessonUIList()
end

-- Once the service was heard; the member may be somewhere else by then, or further down the list.
function ERG.SetLessonAndSetUI()
  if not TrainingTools.IsOpen() or not ERG.get_ERGUI():IsActive() then return end
  local pages = ERG.get_ERGUI().UI_LessonList.ScrollPage
  local current = pages:GetCurrentPage()
  ERG.ERGUI_SetLessonAndSetUI(true)
  pages:ChangeToPageDirectly(current)
end

function ERG.Click_ERG_LessonList_Filter()
  local names = {}
  for i, key in ipairs(Filters) do names[i] = Say(key) end
  TrainingTools.ShowList(names, ERG.get_CurrentERGFilter(), {}, function(filter)
    ERG.set_CurrentERGFilter(filter)
    ERG.ERGUI_LessonList_CreateLessonUIList()
  end)
end

-- ---- How a new one begins

function ERG.Click_ERGLessonList_CreateWorkout() ERG.get_ERGUI().UI_SelectWorkout:Open() end

function ERG.Click_ERG_SelectWorkout_Cancel() ERG.get_ERGUI().UI_SelectWorkout:Close() end

function ERG.Click_ERG_SelectWorkout_Blank()
  ERG.Click_ERG_SelectWorkout_Cancel()
  Editor.Open(nil, true)
end

function ERG.Click_ERG_SelectWorkout_Basic()
  ERG.Click_ERG_SelectWorkout_Cancel()
  Editor.Open(TrainingTools.GetExample(), true)
end

-- ---- One workout

local function SetIntensity(percent)
  local page = ERG.get_ERGUI().UI_DetailPage
  page:SetFTP(TrainingTools.GetFTP(), percent / 100)
  page:SetIntensity(percent)
end

-- Whole percents: hundredths that are added up drift.
local function GetIntensity() return math.floor(ERG.get_CurrentIntensity() * 100 + 0.5) end

-- `id` is the day of a plan, which hears how much of it was ridden if it can be told.
function ERG.Click_ERG_DetailPage_Start(lesson, id, canChangeIntensity, canSetComRate)
  TrainingTools.Begin(lesson, id, canChangeIntensity, canSetComRate)
end

function ERG.Click_ERG_DetailPage_More(lesson)
  if not HasTag(lesson, "custom") then
    return TrainingTools.ShowList({Say("ERG_EDIT_COPY")}, -1, {"icon_copy"}, function() Editor.Open(lesson, true) end)
  end
  TrainingTools.ShowList({Say("ERG_EDIT_OWN"), Say("BTN_LABEL_DEL")}, -1, {"icon_edit", "icon_remove"}, function(choice)
    if choice == 0 then return Editor.Open(lesson, false) end
    local question = Say("ERG_EDIT_DELETE_ASK"):gsub("%[ERG_TITLE%]", function() return TitleOf(lesson) end)
    TrainingTools.Confirm(question, Say("BTN_LABEL_DEL"), function()
      TrainingTools.RemoveOwn(lesson, function()
        if TrainingTools.IsOpen() then ERG.Click_ERG_DetailPage_Back() end
        ERG.SetLessonAndSetUI()
      end, SayOffline)
    end)
  end)
end

function ERG.Click_ERG_DetailPage_Back() ERG.get_ERGUI().UI_DetailPage:Close() end

local function Show(lesson, isPreview)
  local page = ERG.get_ERGUI().UI_DetailPage
  opened = lesson
  page:Close()  -- another one may be open behind the editor
  page:Open()
  page:SetTitle(TitleOf(lesson), TextScale())
  page:SetDescription(TrainingTools.TextOfLesson(lesson.Description), TextScale())
  page:SetDuration(TimeOf(lesson))
  page:SetStress(tostring(lesson:GetStress(TrainingTools.GetFTP())))
  page:SetChart(lesson)
  SetIntensity(GetIntensity())
  page.btn_Back:SetListener(isPreview and ERG.Click_ERG_Preview_Back or ERG.Click_ERG_DetailPage_Back)
  page.btn_More:SetActive(not isPreview)
  page.btn_Start:SetActive(not isPreview)
end

function ERG.ERGIUI_OpenLessonDetailPage(lesson) Show(lesson, false) end

-- From the editor it's only looked at.
function ERG.Preview(lesson) Show(lesson, true) end

-- Seconds in each of the seven power zones. The workout's number doesn't matter.
function ERG.CreateERGLEssonZone(intervals) return TrainingTools.GetZoneTimes(intervals) end

function ERG.ERGInit()
  local erg = ERG.get_ERGUI()
  local list, page, choice = erg.UI_LessonList, erg.UI_DetailPage, erg.UI_SelectWorkout
  own = nil
  list.btn_Filter:SetListener(ERG.Click_ERG_LessonList_Filter)
  list.btn_icon_Filter:SetListener(ERG.Click_ERG_LessonList_Filter)
  list.btn_CreateWorkout:SetListener(ERG.Click_ERGLessonList_CreateWorkout)
  list.btn_First:SetListener(ERG.Click_ERGLessonList_CreateWorkout)
  page.btn_More:SetListener(function() ERG.Click_ERG_DetailPage_More(opened) end)
  page.btn_Start:SetListener(function() ERG.Click_ERG_DetailPage_Start(opened, 0, true, false) end)
  for button, steps in pairs{[page.btn_AddIntensity] = 1, [page.btn_MinusIntensity] = -1} do
    local function Change() SetIntensity(math.max(-MostIntensity, math.min(MostIntensity, GetIntensity() + steps))) end
    button.OnClick, button.OnLongPress = Change, Change
  end
  choice.btn_Cancel:SetListener(ERG.Click_ERG_SelectWorkout_Cancel)
  choice.btn_BG_Cancel:SetListener(ERG.Click_ERG_SelectWorkout_Cancel)
  choice.btn_BlankLesson:SetListener(ERG.Click_ERG_SelectWorkout_Blank)
  choice.btn_BasicLesson:SetListener(ERG.Click_ERG_SelectWorkout_Basic)
  Editor.Init()
end
