-- From the sign-in page to the lobby.
function enter_lobby(account, password)
  wait_for("Page_SignIn/Input_Acc", 120)
  write("Page_SignIn/Input_Acc", account or "rider")
  write("Page_SignIn/Input_Pw", password or "ride1234")
  click("Page_SignIn/Btn_SignIn")
  wait_for("Page_SelectServer/Btn_Ready", 20)
  click("Page_SelectServer/Btn_Ready")
  wait_for("UI_Menu", 60)
  run_for(1)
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

-- The shared popup: its left button is 0, the right one 1.
function answer(button)
  wait_for("UI_Popup/WindowPopup", 20)
  run_for(0.5)
  click("UI_Popup/WindowPopup/ButtonRoot/Button" .. button)
end

-- Until nothing is being fetched and the page stands still.
function settle()
  run_for(0.3)
  wait_until(function() return not visible("UI_LightLoading") end, 60)
  run_for(1)
end

-- A page as it's seen in both languages, and in an old window. `open` opens it once more, where a page writes its texts
-- when it opens.
function picture_everywhere(name, open)
  for _, key in ipairs{"zh-TW", "en-US"} do
    language(key)
    if open then open() end
    run_for(0.7)
    picture(("%s %s.png"):format(name, key))
  end
  resize(1024, 768)
  run_for(0.3)
  picture(name .. " 4x3.png")
  resize(1920, 1080)
  run_for(0.3)
end
