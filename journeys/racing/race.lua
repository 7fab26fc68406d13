-- Thirty others and the rider at the line of the harbour sprint. All go off together, see each other on the road, and the
-- result is that of the road.
local Others <const> = 30
bots{race = "harbour_sprint", count = Others, record = true}
enter_lobby()
device{power = 230, cadence = 95}
pair_trainer()
enter_sprint()

local function shown()
  local list = {}
  for _, bot in ipairs(others()) do
    local isThere, moved = pcall(call, "Rider " .. bot.MemberID, "GetMoveDistance")
    if isThere then
      local late = (call("VorlixSystem", "GetRoomTime") - bot.DataTime) / 1000
      list[bot.MemberID] = {moved = moved, place = bot.Distance + bot.Speed / 3.6 * late}
    end
  end
  return list
end
local function count(list)
  local number = 0
  for _ in pairs(list) do number = number + 1 end
  return number
end

-- At the line, until five past eight.
wait_until(function() return visible("SubUI_Info/img_StartIn") end, 20)
wait_until(function() return count(shown()) == Others end, 30)
local frames = {}
for id in pairs(shown()) do frames[call("Rider " .. id .. "/Model", "GetWorn", 51)] = true end
check(count(frames) == 3, "not everybody rides the same bicycle")
check(not now().MayMove, "nobody may go yet")
watch(false)
local function left()
  local minutes, seconds = text("SubUI_Info/img_StartIn/text_StartIn_Value"):match("00:(%d+):(%d+)")
  return minutes * 60 + seconds
end
wait_until(function() return left() <= 15 end, 320)
watch(true)
wait_until(function() return left() <= 5 end, 20)
picture("line.png")
device{power = 1000}
wait_until(function() return now().MayMove end, 10)
check(now().SpeedKmh < 20, "a sprint on the spot is no flying start: " .. now().SpeedKmh)
device{power = 230}
run_for(5)
for _, rider in ipairs(others()) do
  local since = rider.Duration + (call("VorlixSystem", "GetRoomTime") - rider.DataTime) / 1000
  check(math.abs(since - now().RecordSeconds) < 0.2, "all started together: " .. since)
  check(rider.Speed < 27, "nobody is at full speed at once: " .. rider.Speed)
end
picture("start.png")
local Second <const> = "UI_CompetitionRiderList/obj_Top10/Row 2/"
local before = text(Second .. "text_Name")  -- places change fast now
click(Second .. "btn_row")
local after = text(Second .. "text_Name")
run_for(0.3)
local told = text("UI_ShowPlayerData/UI_PlayerData/bg_Name/text_name")
check(told == before or told == after, "a press on the second one tells about him")
picture("the second.png")
click("UI_TopInfo")

-- The figures are where the riders are.
run_for(30)
before = shown()
run_for(10)
for id, after in pairs(shown()) do
  if before[id] then
    local wrong = after.moved - before[id].moved - (after.place - before[id].place)
    check(math.abs(wrong) < 1.5, "a figure is beside its rider by " .. wrong)
  end
end
-- And so do the others see the rider.
for _, rider in ipairs(riders()) do
  if rider.MemberID == 1 then
    local late = (call("VorlixSystem", "GetRoomTime") - rider.DataTime) / 1000
    local wrong = rider.Distance + rider.Speed / 3.6 * late - now().DistanceMetres
    check(math.abs(wrong) < 1, "the rider is beside where they see him by " .. wrong)
  end
end
for place = 1, 10 do
  local said = text("UI_CompetitionRiderList/obj_Top10/Row " .. place .. "/img_RankBG/text_Rank")
  check(said == tostring(place), "each place is one rider's: " .. said)
end
picture("race.png")

-- The service is gone for ten seconds, and everybody rides on.
before = shown()
service{path = "/rooms", absent = true}
run_for(10)
for id, after in pairs(shown()) do check(after.moved > before[id].moved + 60, "nobody stops") end
service{reset = true}
wait_until(function() return count(shown()) == Others end, 30)

-- To the finish, away from the bunch behind: who is taken in by it may come in after the first ten.
device{power = 290}
skip_until(function() return now().RemainingMetres < 100 end, 400)
picture("sprint.png")
wait_for("UI_ArenaFinishPopup", 60)
run_for(2)
picture("result.png")
local place = text("UI_ArenaFinishPopup/WindowPopup/obj_content/obj_ResultInfo/info_BestRanking/Value")
local row = 1
while text("UI_CompetitionRiderList/obj_Top10/Row " .. row .. "/text_Name") ~= "Robin Rider" do row = row + 1 end
check(place == tostring(row), ("the result says place %s, and the road %d"):format(place, row))
local function seconds(time)
  local h, m, s, rest = time:gsub("<[^>]*>", ""):match("(%d+):(%d+):(%d+)%.(%d+)")
  return h * 3600 + m * 60 + s + rest / 100
end
local function arrived()
  local times = {}
  for i = 1, 10 do
    local row = "UI_CompetitionRiderList/obj_Top10/Row " .. i
    if visible(row .. "/text_FinishTime") then times[text(row .. "/text_Name")] = seconds(text(row .. "/text_FinishTime")) end
  end
  return times
end
told = arrived()
check(next(told), "who has arrived is on the list with his time")
run_for(15)  -- by then the first have gone home
local later = arrived()
for name, time in pairs(told) do
  check(later[name] == time, name .. " stays on the list, with one time: " .. time)
end
picture("arrived.png")
local ride <const> = saved_ride()
check(ride.activity_distance_km > 1.9, "all of the race is saved")
click("UI_ArenaFinishPopup/WindowPopup/btn_Right")
wait_for("UI_Rank", 60)
run_for(0.2)
settle()
picture("ranking.png")
check(text("UI_Rank/img_PlayerStage/text_StageName") == "Robin Rider", "the rider is on the podium")
local Rows <const> = "UI_Rank/Scroll View/Viewport/Content/"
check(visible(Rows .. place), "and in the list, at place " .. place)
local result <const> = seconds(text(Rows .. place .. "/info_simple/text_Result"))
check(math.abs(ride.activity_duration_sec - result) < 0.011, "his list of rides has the same time: " .. result)
local kmh <const> = tonumber(text(Rows .. place .. "/info_simple/text_AvgSpeed"):match("^[%d.]+"))
check(math.abs(2 / result * 3600 - kmh) < 0.06, "two kilometres in that time: " .. kmh .. " km/h")
for i = 1, place do
  local isThere, name = pcall(text, Rows .. i .. "/info_simple/text_DisplayName")
  if isThere and told[name] then
    local time = text(Rows .. i .. "/info_simple/text_Result")
    check(math.abs(told[name] - seconds(time)) < 0.03, name .. " has the time that everybody saw: " .. time)
  end
end
local Count <const> = "UI_Rank/Scroll View/img_BottomBar/text_LiveRanking"
local there = text(Count)
run_for(30)
picture("others come in.png")
check(text(Count) ~= there, "whoever comes in later is there too: " .. text(Count))
click("UI_Rank/BTN_LABEL_BACK")
run_for(0.5)
check(visible("UI_Competition"), "back at the races")
