-- From an empty folder to the lobby with a new account, with what people type wrong on the way. Then the app is started
-- again: it knows its rider, and has nothing to download.
local Password <const> = "up-the-h1ll!"

local function error_at(path) return visible(path .. "/Message") and text(path .. "/Message") or "" end
local function expect_error_at(path, part)
  check(error_at(path):find(part, 1, true), path .. " says \"" .. error_at(path) .. "\", not \"…" .. part .. "…\"")
end

wait_for("Page_SignIn", 60)
picture("1 sign-in.png")

-- Somebody who isn't there, and somebody else's password.
check(not value("Page_SignIn/Btn_SignIn", "interactable"), "there's nothing to send yet")
write("Page_SignIn/Input_Acc", "ann")
write("Page_SignIn/Input_Pw", "guess")
click("Page_SignIn/Btn_SignIn")
run_for(0.2)
expect_error_at("Page_SignIn/Input_Acc", "don't know this account")
write("Page_SignIn/Input_Acc", "rider")
click("Page_SignIn/Btn_SignIn")
run_for(0.2)
expect_error_at("Page_SignIn/Input_Pw", "isn't the password")
picture("2 wrong password.png")

-- A new account: first all that can go wrong.
click("Page_SignIn/Btn_Register")
wait_for("Page_CreateAcc", 1)
write("Page_CreateAcc/Input_Email", "ann at home")
write("Page_CreateAcc/Input_Pw", "short")
write("Page_CreateAcc/Input_RePw", "short")
click("Page_CreateAcc/Btn_Next")
expect_error_at("Page_CreateAcc/Input_Email", "isn't an e-mail address")
expect_error_at("Page_CreateAcc/Input_Pw", "At least 8")
write("Page_CreateAcc/Input_Email", "rider@example.test")
write("Page_CreateAcc/Input_Pw", Password)
write("Page_CreateAcc/Input_RePw", Password)
click("Page_CreateAcc/Btn_Next")
run_for(0.2)
expect_error_at("Page_CreateAcc/Input_Email", "already has an account")
write("Page_CreateAcc/Input_Email", "ann@example.test")
click("Page_CreateAcc/Btn_Next")

wait_for("Page_FillProfile", 1)
write("Page_FillProfile/Input_Id", "rider")
write("Page_FillProfile/Input_Display", "Ann 安")
write("Page_FillProfile/Input_HeightCm", "168")
write("Page_FillProfile/Input_WeightKg", "61.5")
click("Page_FillProfile/Btn_Gender")
wait_for("UI_MenuList", 1)
picture("3 gender.png")
click("UI_MenuList/Window/Viewport/Content/1")
check(text("Page_FillProfile/Btn_Gender/Text") == "Woman", "the list's choice stands on the button")
write("Page_FillProfile/Input_Birth/Input_Year", "1990")
write("Page_FillProfile/Input_Birth/Input_Month", "2")
write("Page_FillProfile/Input_Birth/Input_Day", "30")
click("Page_FillProfile/Btn_Done")
expect_error_at("Page_FillProfile/Input_Birth", "no such day")
write("Page_FillProfile/Input_Birth/Input_Day", "28")
click("Page_FillProfile/Btn_Done")
run_for(0.2)
expect_error_at("Page_FillProfile/Input_Id", "has this name")
picture("4 taken name.png")
write("Page_FillProfile/Input_Id", "ann")
click("Page_FillProfile/Btn_Done")

wait_for("Page_SignUpOk", 1)
check(text("Page_SignUpOk/Text_Email") == "ann@example.test", "the address is named")
check(#files("service/outbox") == 1, "a mail asks to confirm it")
click("Page_SignUpOk/Btn_OK")
wait_for("Page_SelectAvatar", 1)
click("Page_SelectAvatar/SelectGroup/item_3_2")
click("Page_SelectAvatar/BtnPlus")
run_for(1)
picture("5 avatar.png")
click("Page_SelectAvatar/BtnDone")
wait_for("Page_SelectServer", 1)
run_for(1)
check(text("Page_SelectServer/Text_Hello") == "Hello Ann 安", "the app greets her")
picture("6 ready.png")
click("Page_SelectServer/Btn_Ready")
wait_for("UI_Lobby", 10)
run_for(2)
check(not visible("UI_AccountBG"), "nothing stands in front of the lobby")
picture("7 lobby.png")

-- Nobody who gets hold of the app's files learns the password.
for _, file in ipairs(files("app")) do
  check(not read("app/" .. file):find(Password, 1, true), "the password lies open in " .. file)
end
check(not read("app.log"):find(Password, 1, true), "the password stands in the log")

-- The second start leads straight into the lobby.
local before = service()
restart()
wait_for("UI_Lobby", 10)
check(not visible("Page_SignIn"), "a known rider doesn't sign in again")
for request, count in pairs(service()) do
  check(not request:find("/files", 1, true) or count == before[request], request .. " was downloaded again")
end
