-- New mail lights the hint; once it's read, on any later day too, the hint stays out.
local function last_check()
  for request in pairs(service()) do
    local read = request:match("^GET /checkinfo/inbox/%[(.*)%]$")
    if read and read ~= "" then return read end
  end
end

enter_lobby()
run_for(31)
picture("hint.png")
click("UI_FunBtn/BtnMail")
wait_for("UI_MailBox", 10)
run_for(1)
picture("mail.png")
check(click("UI_MailBox/BTN_LABEL_READALL"), "all at once")
run_for(0.5)
check(click("UI_MailBox/BTN_LABEL_HOME"), "the way out")
wait_for("UI_Menu", 10)
run_for(1)
check(last_check(), "the service is asked at once, without the read ones")
picture("read.png")

kill()
wait_for("UI_Menu", 60)
service{reset = true}
run_for(31)
check(last_check(), "they're still read")
picture("later.png")
