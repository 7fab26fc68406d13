-- A rider leaves a race in its middle. Its page follows the others and leads back to them, until the race is closed: five
-- minutes after the first has come in, long before it was planned.
bots{race = "harbour_sprint", count = 6, record = true}
enter_lobby()
device{power = 100, cadence = 80}
pair_trainer()
ride_sprint()
leave_sprint()
local Start <const> = "UI_Slider_CompetitionInfo/obj_btnMode/BTN_LABEL_GORIDE/Text"
local Ranking <const> = "UI_Slider_CompetitionInfo/obj_Slider/Middle/UI_Route_Ranking/obj_HasRanking/"
local First <const> = Ranking .. "obj_1"
watch(false)
run_for(200)
watch(true)
run_for(1)
picture("open.png")
check(text(Start) == "Go on" and visible(First), "he may go back: " .. text(Start))
check(text(First .. "/text_Duration"):find("^00:03:"), "the first has come in: " .. text(First .. "/text_Duration"))
check(text(Ranking .. "btn_AllRanking/text_viewAll") == "Finishers: 5", "and most others")
click(Ranking .. "btn_AllRanking")
check(race_results():find("^1 Fabio"), "they're in its ranking")
key("Escape")
settle()
watch(false)
run_for(280)
watch(true)
run_for(1)
picture("closed.png")
check(text(Start) ~= "Go on" and not visible(First), "it's over, and the next one has his place: " .. text(Start))

-- When he starts again he's asked about the one that he has left, and hears that it's over.
local Go <const> = "UI_Slider_CompetitionInfo/obj_btnMode/BTN_LABEL_GORIDE"
local function says(part, button)
  wait_for("UI_Popup/WindowPopup", 5)
  local said <const> = text("UI_Popup/WindowPopup/Message")
  check(said:find(part), "the popup says: " .. said)
  answer(button)
  run_for(0.5)
end
wait_until(function() return text(Start) == "Go ride" end, 700)
click(Go)
says("last time", 1)
says("over by now", 0)
click(Go)
says("race at", 0)
