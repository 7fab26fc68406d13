-- From the lobby to the line of the sprint along the harbour, which starts every ten minutes.
function enter_sprint()
  check(fetch_route("route_harbour").outcome == "done", "the route is here")
  click("UI_Menu/btn_Competition")
  wait_for("UI_ArenaRoom#2", 10)
  run_for(0.5)
  picture("races.png")
  click("UI_ArenaRoom#2")
  wait_for("UI_Slider_CompetitionInfo", 5)
  settle()
  click("UI_Slider_CompetitionInfo/obj_btnMode/BTN_LABEL_GORIDE")
  watch(false)
  answer(1)
  for _ = 1, 20 do  -- while the road is being built
    run_for(0.1)
    local speed = tonumber(text("UI_LoadingWarmup/BikeData/Speed/Value"):match("^[%d.]+"))
    check(speed < 45, "the warm-up knows what the rider weighs: " .. speed .. " km/h")
  end
  watch(true)
  wait_for("UI_LoadingWarmup/Btn_StartToRide", 120)
  run_for(0.5)
  local told <const> = text("UI_LoadingWarmup/WarmupUI/TextGruop/Text_Subtitle")
  check(told:find("start together") or told:find("began"), "nobody warms up too long")
  click("UI_LoadingWarmup/Btn_StartToRide")
end

-- From the lobby a minute into that race.
function ride_sprint()
  enter_sprint()
  watch(false)
  wait_until(function() return now().MayMove end, 700)
  run_for(60)
  watch(true)
  run_for(0.5)
end

-- Off the road to the race's page, to which the list leads back.
function leave_sprint()
  click("UI_FunBtn/BtnExit")
  answer(1)
  wait_for("UI_ArenaRoom#2", 60)
  run_for(1)
  check(text("UI_ArenaRoom#2/img_main/img_icon/text_StartIn") == "Go on", "the list leads back")
  click("UI_ArenaRoom#2")
  wait_for("UI_Slider_CompetitionInfo", 5)
  settle()
end

-- What its ranking says: a line for each of the first.
function race_results()
  wait_for("UI_Rank", 60)
  settle()
  local lines = {}
  for i = 1, 9 do
    local row = "UI_Rank/Scroll View/Viewport/Content/" .. i .. "/info_simple/"
    if not visible(row .. "text_DisplayName") then break end
    lines[i] = i .. " " .. text(row .. "text_DisplayName") .. " " .. text(row .. "text_Result")
  end
  return table.concat(lines, "\n")
end
