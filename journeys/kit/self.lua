-- What journeys rely on, tried on a page of their own.
wait_for("Page_SignIn", 60)  -- or it would take the keyboard later on
open("self.xml")
wait_for("Self", 1)

-- A press goes to what lies on top.
check(click("Self/Card/Buttons/Free"), "nothing covers the free button")
check(text("Card/Pressed") == "Pressed: the free button", "it's pressed")
check(not click("Corner/Covered"), "the covered one can't be reached")
check(text("Card/Pressed") == "Pressed: the cover", "what covers it gets the press")

write("Self/Card/Name", "Robin")
write("Self/Card/Name", "Mei 美")
key("Return")
check(text("Card/Greeting") == "Mei 美", "the field takes what is typed")

drag("Card/Power", 216, 0)
local power = value("Card/Power", "value")
check(power > 250 and power < 350, "the slider follows the pointer, but shows " .. power)

-- A slow answer costs no app time.
service{path = "/ping", delay = 1.5, times = 1}
call("Card/Answer", "Ask", "/ping/check")
check(not visible("Card/Answer/Text"), "the answer takes its time")
wait_for("Card/Answer/Text", 0.2)
check(service()["GET /ping/check"] == 1, "the service was asked once")
picture("page.png")

-- What a journey must notice.
check(not pcall(wait_for, "Nowhere", 1), "what isn't there isn't found")
check(not pcall(click, "Nowhere"), "nor clicked")

-- The app ends and comes back, in peace and by force. What it wrote stays, its pages don't.
restart()
check(not visible("Self"), "a new app begins anew")
kill()
open("self.xml")
check(text("Card/Pressed") == "Nothing is pressed yet", "and can be used at once")
check(#files("service/outbox") == 0, "nobody got a mail")
