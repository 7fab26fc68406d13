-- Two members find, invite, accept and remove each other.
local function open_friends()
  click("UI_SimpleInfo/BtnHead")
  wait_for("UI_PersonalProfile", 5)
  run_for(0.5)
  click("UI_PersonalProfile/UI_ProfilePage/btn_Friends")
  run_for(2)
end
local function has_friend(name)
  for i = 1, 9 do
    local row = "UI_Friends/obj_FriendList/Viewport/Content/UI_List_FriendInfo#" .. i
    if not visible(row) then return false end
    if text(row .. "/text_name") == name then return row end
  end
end

enter_lobby("rider")
open_friends()
picture("friends.png")
check(has_friend("Mei Lin"), "Mei is a friend")
check(click("obj_new_friendrequest"), "somebody asks")
wait_for("UI_FriendRequests", 2)
picture("requests.png")
click("UI_FriendRequests/ScrollInfoList/Viewport/Content/UI_List_FriendRequest/btn_accept")
run_for(2)
check(not visible("UI_FriendRequests") and has_friend("Inês Duarte"), "whoever was accepted is a friend")

click(has_friend("Mei Lin"))
wait_for("UI_FriendInfo", 2)
run_for(1)
picture("friend.png")
click("UI_FriendInfo/Scroll View/Viewport/Content/btn_remove")
answer(0)
run_for(2)
check(not has_friend("Mei Lin"), "Mei is gone")

click("UI_Friends/BTN_LABEL_SEARCH")
wait_for("UI_FriendsSearch", 2)
write("UI_FriendsSearch/input_keyword", "mei")
click("UI_FriendsSearch/btn_search")
run_for(1)
service{path = "/friend/request", method = "POST", delay = 0.5, times = 1}
click("UI_List_SearchInfo/btn_invite")
click("UI_FriendsSearch/btn_search")  -- before the answer, which then finds another list
run_for(1)
picture("found.png")
check(visible("UI_List_SearchInfo/btn_sent"), "she is invited")

click("UI_FriendsSearch/BTN_LABEL_BACK")
click("UI_PersonalProfile/UI_ProfilePage/btn_Profile")
click("UI_Profile/btn_ProfileEdit")
click("UI_PersonalInfo/ScrollInfoList/Viewport/Content/info_Account")
wait_for("UI_AccountEdit", 2)
run_for(0.5)
picture("totals.png")
click("UI_AccountEdit/btn_more")
answer(0)
enter_lobby("mei")
open_friends()
click("obj_new_friendrequest")
wait_for("UI_FriendRequests", 2)
click("UI_FriendRequests/ScrollInfoList/Viewport/Content/UI_List_FriendRequest/btn_accept")
run_for(2)
check(has_friend("Robin Rider"), "they are friends again")

-- The other one was faster: the friendship is over all the same.
click(has_friend("Robin Rider"))
wait_for("UI_FriendInfo", 2)
service{path = "/friend", method = "DELETE", code = 404, times = 1}
click("UI_FriendInfo/Scroll View/Viewport/Content/btn_remove")
answer(0)
run_for(2)
check(not visible("UI_FriendInfo"), "nobody is told of a bad connection")
