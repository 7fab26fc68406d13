-- A rider changes the language: the open page follows at once, and the choice lasts.
wait_for("Page_SignIn", 60)
check(text("Page_SignIn/LOGIN_HEAD_SNS") == "Or sign in with", "the app begins in English")
click("Page_SignIn/Btn_Lang")
wait_for("UI_MenuList/Window", 1)
run_for(0.5)
check(click("UI_MenuList/Window/Viewport/Content/1"), "the second language can be chosen")
run_for(0.1)
check(text("Page_SignIn/LOGIN_HEAD_SNS") == "或使用以下方式登入", "the page that is open follows")
picture("page.png")

restart()
wait_for("Page_SignIn", 60)
check(text("Page_SignIn/LOGIN_HEAD_SNS") == "或使用以下方式登入", "the choice lasts")
