-- Two riders share a computer: both names are kept, and one is forgotten again.
local Page <const> = "Page_SignIn/"
local function sign_out()
  click("UI_SimpleInfo/BtnHead")
  wait_for("UI_Profile", 5)
  run_for(1)
  click("UI_Profile/btn_ProfileEdit")
  run_for(0.5)
  click("UI_PersonalInfo/ScrollInfoList/Viewport/Content/info_Account")
  run_for(0.5)
  click("UI_AccountEdit/btn_more")
  answer(0)
  wait_for("Page_SignIn", 10)
  run_for(0.5)
end
local function pick(index)
  click(Page .. "Btn_Accounts")
  wait_for("UI_MenuList/Window", 2)
  run_for(0.5)
  click("UI_MenuList/Window/Viewport/Content/" .. index)
  run_for(0.5)
end

wait_for("Page_SignIn", 60)
check(not visible(Page .. "Btn_Accounts"), "nobody has been here yet")
picture_everywhere("first")
enter_lobby()
sign_out()
enter_lobby("mei")
sign_out()
click(Page .. "Btn_Accounts")
run_for(0.5)
picture("names.png")
click("UI_MenuList/Window/Viewport/Content/1")
run_for(0.5)
check(value(Page .. "Input_Acc", "text") == "rider", "the older one: " .. tostring(value(Page .. "Input_Acc", "text")))
picture_everywhere("picked")

-- A password that was changed elsewhere isn't offered again.
service{path = "/login", times = 1, body =
  '{"response_code":200,"response_data":{"response_success":false,"response_fail_reason":"EncryptPasswordFail"}}'}
click(Page .. "Btn_SignIn")
run_for(1)
picture("refused.png")
click(Page .. "Btn_Accounts")
run_for(0.5)
check(not visible("UI_MenuList/Window/Viewport/Content/2"), "the refused one is gone")
click("UI_MenuList/Window/Viewport/Content/0")
run_for(0.5)
enter_lobby()
sign_out()

pick(2)  -- to forget one
check(visible("UI_MenuList/Window"), "which one?")
click("UI_MenuList/Window/Viewport/Content/0")
run_for(0.5)
pick(0)
check(value(Page .. "Input_Acc", "text") == "mei", "only Mei is left")
