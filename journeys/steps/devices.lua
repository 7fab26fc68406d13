-- The devices page, as a finger uses it.

-- What a row shows, without the unit.
function reading(row)
  return tonumber(text(row .. "/Device_Data"):match("^[%d.]+"))
end

function wait_for_reading(row, value)
  wait_until(function() return visible(row .. "/Device_Data") and reading(row) == value end, 15)
end

-- Taps the row's button, and the device in the list of those that are found.
function choose(row, device)
  click(row)
  local nearby <const> = "UI_SelectYourSmartTrianer/Scroll View/Viewport/Content/Btn_Scan"
  if visible(nearby) then  -- trainers have makers to choose from
    picture("makers.png")
    click(nearby)
  end
  local item = "UI_DeviceList/Scroll View/Viewport/Content/" .. device .. "/btn"
  wait_for(item, 5)
  picture("found.png")
  check(click(item), device .. " can be tapped")
  wait_for("UI_DeviceConnection", 15)
end

-- The simulated trainer, found and connected by hand. The button leads to the devices.
function pair_trainer(button)
  click(button or "UI_FunBtn/BtnPair")
  wait_for("UI_DeviceConnection", 5)
  click("UI_DeviceConnection/Type_Cycling/Device_SmartTrainer/Btn_Scan")
  wait_for("UI_SelectYourSmartTrianer", 5)
  click("UI_SelectYourSmartTrianer/Scroll View/Viewport/Content/Btn_Scan")
  wait_for("UI_DeviceList/Scroll View/Viewport/Content/Sim Trainer/btn", 5)
  click("UI_DeviceList/Scroll View/Viewport/Content/Sim Trainer/btn")
  wait_until(function() return visible("UI_DeviceConnection/Type_Cycling/Device_Power/Device_Data") end, 30)
  click("UI_DevicePage/Btn_Back")
end

-- What moves a runner: the belt, and a foot pod that counts steps.
function pair_treadmill()
  click("UI_FunBtn/BtnPair")
  wait_for("UI_DeviceConnection", 5)
  click("SportType/BtnRunning")
  for _, pair in ipairs{{"Device_SmartTreadmill", "Sim Treadmill"}, {"Device_FootPod", "Sim Foot Pod"}} do
    local row, device = table.unpack(pair)
    click("UI_DeviceConnection/Type_Running/" .. row .. "/Btn_Scan")
    wait_for("UI_DeviceList/Scroll View/Viewport/Content/" .. device .. "/btn", 5)
    click("UI_DeviceList/Scroll View/Viewport/Content/" .. device .. "/btn")
    wait_until(function() return visible("UI_DeviceConnection/Type_Running/" .. row .. "/Device_Data") end, 30)
    run_for(0.5)
  end
  click("UI_DevicePage/Btn_Back")
end
