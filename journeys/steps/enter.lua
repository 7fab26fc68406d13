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
