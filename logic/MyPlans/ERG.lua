-- The workouts: which there are, all about one, and its start.
ERG = {}

local Filters <const> = {"ERG_FILTER_ALL", "ERG_FILTER_BEG", "ERG_FILTER_ADV", "ERG_FILTER_CUSTOM"}
local All <const>, Beginners <const>, Advanced <const>, Own <const> = 0, 1, 2, 3
local MostIntensity <const> = 1  -- of the FTP, as on the ride

local function HasTag(lesson, wanted)
  for _, tag in ipairs(lesson.Tags) do
    if tag == wanted then return true end
  end
  return false
end

function ERG.TitleOf(lesson)
  return lesson.Name == "TITLE_UNTITLED" and Say("TITLE_UNTITLED") or TrainingTools.TextOfLesson(lesson.Name)
end

-- One's own come first: whoever made one wants to ride it.
local function Choose(filter)
  local chosen = {}
  if filter == All or filter == Own then
    for _, lesson in ipairs(TrainingTools.GetOwn()) do chosen[#chosen + 1] = lesson end
  end
  if filter == Own then return chosen end
  for _, lesson in ipairs(TrainingTools.GetBuiltIn()) do
    if filter == All or HasTag(lesson, "beginner") == (filter == Beginners) then chosen[#chosen + 1] = lesson end
  end
  return chosen
end

function ERG.ShowList()
  local list, filter, ftp = TrainingTools.GetERG().UI_LessonList, TrainingTools.GetFilter(), TrainingTools.GetFTP()
  local lessons = Choose(filter)
  list:SetFilter(Say(Filters[filter + 1]))
  list:SetCount(#lessons)
  for i, lesson in ipairs(lessons) do
    local entry = list:GetLessonUI(i - 1)
    entry:Show(ERG.TitleOf(lesson), lesson, ftp)
    entry.btn_Lesson:SetListener(function() ERG.Open(lesson) end)
  end
end

-- Once the service was heard; the member may be somewhere else by then.
function ERG.Refresh()
  if TrainingTools.IsOpen() and TrainingTools.GetERG():IsActive() then ERG.ShowList() end
end

local function PickFilter()
  local names = {}
  for i, key in ipairs(Filters) do names[i] = Say(key) end
  TrainingTools.ShowList(names, TrainingTools.GetFilter(), {}, function(filter)
    TrainingTools.SetFilter(filter)
    ERG.ShowList()
  end)
end

-- ---- One workout

local function ChangeIntensity(page, steps)
  -- Whole percents: hundredths that are added up drift.
  local percent = math.floor(TrainingTools.GetIntensity() * 100 + 0.5) + steps
  local intensity = math.max(-MostIntensity, math.min(MostIntensity, percent / 100))
  TrainingTools.SetIntensity(intensity)
  page:SetIntensity(intensity)
end

local function ShowMore(lesson)
  if not HasTag(lesson, "custom") then
    return TrainingTools.ShowList({Say("ERG_EDIT_COPY")}, -1, {"icon_copy"}, function() Editor.Open(lesson, true) end)
  end
  TrainingTools.ShowList({Say("ERG_EDIT_OWN"), Say("BTN_LABEL_DEL")}, -1, {"icon_edit", "icon_remove"}, function(choice)
    if choice == 0 then return Editor.Open(lesson, false) end
    local question = Say("ERG_EDIT_DELETE_ASK"):gsub("%[ERG_TITLE%]", function() return ERG.TitleOf(lesson) end)
    TrainingTools.Confirm(question, Say("BTN_LABEL_DEL"), function()
      TrainingTools.RemoveOwn(lesson, function()
        ERG.Close()
        ERG.Refresh()
      end, SayOffline)
    end)
  end)
end

-- With `onBack` it's only looked at, from the editor.
function ERG.Open(lesson, onBack)
  local page = TrainingTools.GetERG().UI_DetailPage
  page:SetActive(true)
  page:Show(ERG.TitleOf(lesson), TrainingTools.TextOfLesson(lesson.Description), lesson, TrainingTools.GetFTP())
  page:SetIntensity(TrainingTools.GetIntensity())
  page.btn_Back:SetListener(function()
    page:SetActive(false)
    if onBack then onBack() end
  end)
  page.btn_More:SetActive(not onBack)
  page.btn_Start:SetActive(not onBack)
  page.btn_More:SetListener(function() ShowMore(lesson) end)
  page.btn_Start:SetListener(function() TrainingTools.Begin(lesson, 0, false) end)
end

function ERG.Close()
  if TrainingTools.IsOpen() then TrainingTools.GetERG().UI_DetailPage:SetActive(false) end
end

function ERG.ERGInit()
  local erg = TrainingTools.GetERG()
  local list, page, choice = erg.UI_LessonList, erg.UI_DetailPage, erg.UI_SelectWorkout
  list.btn_Filter:SetListener(PickFilter)
  list.btn_icon_Filter:SetListener(PickFilter)
  for _, button in ipairs{list.btn_CreateWorkout, list.btn_First} do
    button:SetListener(function() choice:SetActive(true) end)
  end
  for button, steps in pairs{[page.btn_AddIntensity] = 1, [page.btn_MinusIntensity] = -1} do
    local function Change() ChangeIntensity(page, steps) end
    button.OnClick, button.OnLongPress = Change, Change
  end

  local function Close() choice:SetActive(false) end
  choice.btn_Cancel:SetListener(Close)
  choice.btn_BG_Cancel:SetListener(Close)
  choice.btn_BlankLesson:SetListener(function()
    Close()
    Editor.Open(nil, true)
  end)
  choice.btn_BasicLesson:SetListener(function()
    Close()
    Editor.Open(TrainingTools.GetExample(), true)
  end)
  Editor.Init()
end
