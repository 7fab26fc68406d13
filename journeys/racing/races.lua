-- Who was how fast: in a race that's over, in the week's time trial, and at an event. And what the page says when there
-- are no races, or no network.
local Rank <const> = "UI_Rank"
local Rows <const> = Rank .. "/Scroll View/Viewport/Content/"
local function look(name, title)
  wait_for(Rank, 10)
  settle()
  picture(name)
  check(text(Rank .. "/Scroll View/img_TopBar/text_MainTitle") == title, "the ranking of " .. title)
  check(visible(Rows .. "1"), "somebody is on it")
  click(Rank .. "/BTN_LABEL_BACK")
  run_for(0.5)
end

-- The service wants everybody to know of its event.
service{path = "/event/pushing", code = 200, data = {event_id = "gannet_week", event_route_id = "route_gannet"}}
enter_lobby()
wait_for("UI_EventPopup", 5)
run_for(1)
picture("event.png")
click("UI_EventPopup/Bg/Close")
run_for(0.5)

click("UI_Menu/btn_Competition")
wait_for("UI_ArenaRoom", 10)
settle()
picture("races.png")

-- One that's over.
click("UI_Competition/btn_Ended")
settle()
picture("ended.png")
local Entry <const> = "UI_Competition/obj_area_Ended/scroll_EndedList/Viewport/Content/Entry"
local title = text(Entry .. "/text_Title")
click(Entry)
look("ended_race.png", title)

-- One that anybody may ride this week.
click("UI_Competition/btn_Competition")
settle()
click("UI_ArenaRoom")
wait_for("UI_Slider_CompetitionInfo", 5)
settle()
picture("time_trial.png")
-- Its ranking is still being ridden: once the service is back, it comes by itself.
service{path = "/rankings", code = 503}
click("UI_Slider_CompetitionInfo/obj_Slider/Middle/UI_Route_Ranking/obj_HasRanking/btn_AllRanking")
wait_for(Rank .. "/Scroll View/UI_Notice/BtnRetry", 20)
service{reset = true}
wait_for(Rows .. "1", 20)
check(not visible("UI_Notice"), "nobody is asked to try again any more")
look("time_trial_ranking.png", "Kestrel Hill Climb")

-- A part of a route has its own climb, and three laps climb three times as much as one, before the road is here. Two
-- cards on, the page that was left of the first is in the middle.
local function climb_on(page)
  return text("UI_Slider_CompetitionInfo/obj_Slider/" .. page .. "/UI_Route_DetailInfo/UI_RouteInfoList/text_EleGain")
end
check(climb_on("Right"):find("11%.%d</size> m"), "the climb of a part: " .. climb_on("Right"))
for _ = 1, 2 do
  click("UI_Slider_CompetitionInfo/btn_rightPage")
  settle()
end
picture("laps.png")
check(climb_on("Left"):find("35%.%d</size> m"), "the climb of all laps: " .. climb_on("Left"))
click("UI_Slider_CompetitionInfo/BTN_LABEL_BACK")
settle()

-- And the event, from its route.
click("UI_Competition/BTN_LABEL_BACK")
wait_for("UI_Menu", 20)
run_for(1)
click("UI_Menu/btn_FreeRide")
wait_for("Page00/RoutesItem", 10)
run_for(0.5)
click("PageIndoor/BtnOTHER")
run_for(1)
click(find_card(function(card) return text(card .. "/img_Info_Mask/Title") == "Island Week" end))
wait_for("UI_Slider_RouteInfo", 5)
settle()
picture("event_card.png")
click("UI_Slider_RouteInfo/obj_Slider/Middle/UI_Route_Ranking/obj_HasRanking/btn_AllRanking")
look("event_ranking.png", "Island Week")
click("UI_Slider_RouteInfo/BTN_LABEL_BACK")
run_for(0.5)
click("PageIndoor/BtnHome")
wait_for("UI_Menu", 5)
run_for(0.5)

-- None at all, and no answer, are two things.
local function notice(wrong, name)
  service(wrong)
  click("UI_Competition/btn_Ended")
  settle()
  picture(name)
  service{reset = true}
  local said = text("UI_Competition/obj_area_Ended/scroll_EndedList/img_nocapaign/Text")
  click("UI_Competition/btn_Competition")
  settle()
  return said
end
click("UI_Menu/btn_Competition")
settle()
local none = notice({path = "/competitions/ended", code = 404}, "none.png")
expect_error("competitions/ended")
local unknown = notice({path = "/competitions/ended", absent = true}, "no_network.png")
check(none ~= unknown, "none and no network: " .. none .. " / " .. unknown)
service{path = "/competitions", absent = true}
expect_error("competitions/")
click("UI_Competition/obj_area_Competition/BTN_LABEL_REFRESH")
settle()
picture("no_races.png")
check(not visible("UI_ArenaRoom"), "none of those that were there")
service{reset = true}
click("UI_Competition/BTN_LABEL_BACK")
wait_for("UI_Menu", 20)
run_for(1)
