-- A member comes back: in peace, without a network, while the account is in use elsewhere, and after it was taken over.
local Popup <const> = "UI_Popup/WindowPopup"

local function expect_question(part)
  wait_for(Popup, 15)
  run_for(0.3)
  local said = text(Popup .. "/Message")
  check(said:find(part, 1, true), "the popup says \"" .. said .. "\", not \"…" .. part .. "…\"")
end
local function answer(button) check(click(Popup .. "/ButtonRoot/Button" .. button), "the popup's button can be reached") end

-- With the keyboard alone.
wait_for("Page_SignIn", 60)
write("Page_SignIn/Input_Acc", "rider@example.test")
key("Tab")
write("Page_SignIn/Input_Pw", "ride1234")
key("Return")
wait_for("Page_SelectServer", 1)
click("Page_SelectServer/Btn_Ready")
wait_for("UI_Lobby", 10)

-- The network comes back after a while.
expect_error("/login/")
service{path = "/login", absent = true}
restart()
expect_question("connection failed")
picture("no network.png")
answer(0)
expect_question("connection failed")
service{reset = true}
answer(0)
wait_for("UI_Lobby", 10)

-- An answer that takes too long.
service{path = "/login", code = 408, times = 1}
restart()
wait_for("Page_SignIn", 10)
run_for(1)
write("Page_SignIn/Input_Acc", "rider")
write("Page_SignIn/Input_Pw", "ride1234")
click("Page_SignIn/Btn_SignIn")
wait_for("Page_SelectServer", 1)
click("Page_SelectServer/Btn_Back")
wait_for("Page_SignIn", 1)
write("Page_SignIn/Input_Acc", "mei")
write("Page_SignIn/Input_Pw", "ride1234")
click("Page_SignIn/Btn_SignIn")
wait_for("Page_SelectServer", 1)
check(text("Page_SelectServer/Text_Hello") == "Hello Mei Lin", "another member is greeted by her own name")
click("Page_SelectServer/Btn_Ready")
wait_for("UI_Lobby", 10)

-- The account is in use on another device.
service{path = "/login", code = 200, data = {response_success = false, response_fail_reason = "LoginConflict"}, times = 1}
restart()
expect_question("another device")
picture("in use elsewhere.png")
answer(0)
wait_for("UI_Lobby", 10)

-- Now the other device takes it back.
service{path = "/ping/check", code = 401, times = 1}
expect_question("signed in elsewhere")
answer(0)
wait_for("Page_SignIn", 5)
check(not visible("UI_Lobby"), "the lobby is closed")
restart()
wait_for("Page_SignIn", 10)
run_for(1)
check(visible("Page_SignIn"), "nobody signs in by itself after that")
