-- A rider leaves a race in its middle. Its page follows the others and leads back to them, until the race is closed: five
-- minutes after the first has come in, long before it was planned.
bots{race = "harbour_sprint", count = 6}
enter_lobby()
device{power = 100, cadence = 80}
pair_trainer()
enter_sprint()
watch(false)
wait_until(function() return now().MayMove end, 330)
run_for(60)
watch(true)
run_for(0.5)
click("UI_FunBtn/BtnExit")
answer(1)
wait_for("UI_ArenaRoom#2", 60)
run_for(1)
click("UI_ArenaRoom#2")
wait_for("UI_Slider_CompetitionInfo", 5)
settle()
local Start <const> = "UI_Slider_CompetitionInfo/obj_btnMode/BTN_LABEL_GORIDE/Text"
local First <const> = "UI_Slider_CompetitionInfo/obj_Slider/Middle/UI_Route_Ranking/obj_HasRanking/obj_1"
watch(false)
run_for(200)
watch(true)
run_for(1)
picture("open.png")
check(text(Start) == "Go on" and visible(First), "he may go back: " .. text(Start))
watch(false)
run_for(280)
watch(true)
run_for(1)
picture("closed.png")
check(text(Start) ~= "Go on" and not visible(First), "it's over, and the next one has his place: " .. text(Start))
