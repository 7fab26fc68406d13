-- tool: panels scripts
-- Somebody talks to a friend, and a table lies among the data.
wait_for("Page/Frames", 10)
run_for(5)
check(call("Looker", "IsInside"), "his friend stands before him")
check(read("app/Saved_data.csv"):find("Name,ID,Income", 1, true) == 1, "the table is there")
picture("scripts.png")
