-- Onto the road with a group: the ride of that name, from the list to the line.
function join_group_ride(title)
  click("UI_Menu/btn_GroupRide")
  wait_for("UI_GroupRideHome", 5)
  wait_until(function() return not visible("UI_LightLoading") end, 20)
  run_for(0.5)
  local card
  for i = 1, 8 do
    local name = "Item_GroupRide#" .. i
    if visible(name) and text(name .. "/Mask/Title") == title then card = name end
  end
  check(card, "the ride is in the list")
  click(card)
  wait_for("UI_GroupRideDetail", 10)
  run_for(1)
  if visible("UI_GroupRideDetail/Panel/Btn_Join") then
    click("UI_GroupRideDetail/Panel/Btn_Join")
    wait_for("UI_GroupRideDetail/JoineTag", 10)
    run_for(1)
  end
end

function start_group_ride()
  click("UI_GroupRideDetail/Panel/Btn_Start")
  wait_for("UI_LoadingWarmup/Btn_StartToRide", 120)
  run_for(0.5)
  click("UI_LoadingWarmup/Btn_StartToRide")
  wait_until(function() return visible("SubUI_Info/img_StartIn") end, 20)
end

-- What the results say: a line for each rider.
function group_results()
  wait_for("UI_GroupRideHistory", 60)
  wait_until(function() return not visible("UI_LightLoading") end, 20)
  run_for(1)
  local lines = {}
  for i = 1, 9 do
    local row = "UI_GroupRideHistory/Scroll View/Viewport/Content/" .. i
    if not visible(row) then break end
    lines[i] = text(row .. "/info_simple/text_Rank") .. " " .. text(row .. "/info_simple/text_DisplayName") .. " " ..
      text(row .. "/info_simple/text_Result")
  end
  return table.concat(lines, "\n")
end
