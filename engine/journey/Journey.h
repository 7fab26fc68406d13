// Journeys: Lua scripts that use the app as a person does. The app runs in a process of its own, so that a journey can
// end it, kill it and start it again on the same data.
//
//   wait_for("Page_SignIn", 10)                 visible within 10 s of app time, or the journey fails
//   write("Page_SignIn/Input_Acc", "rider")     touches the field and types in place of what was there
//   click("Page_SignIn/Btn_SignIn")             at its centre: what covers it gets it, and then the result is false
//   click("Map", 120, -40)                      so far from its centre, in page units; up and right are positive
//   drag("List", 0, 300)                        in the same units
//   key("Escape")
//   run_for(600)                                ten minutes of app time
//   wait_until(function() return text("Title") == "Done" end, 5)
//   check(visible("Page_Lobby"), "the lobby opens")
//   text(path), value(path, field)              what is written there; a described field of one of its components
//   pressable()                                 the paths of all that a press would reach right now
//   call(path, operation, ...)                  a described operation; static ones by the name of their class
//   open("self.xml")                            a page of the journey's own, from a template beside the script
//   resize(1024, 768)                           as if somebody pulled at the window's corner
//   minimize(true)                              puts the window away until `minimize(false)`
//   set_clock(-3)                               somebody sets this computer's clock back by three hours
//   sleep(24)                                   the computer sleeps, and a day later it goes on
//   watch(false)                                nobody looks until watch(true): nothing is drawn, and time flies
//   picture("ride.png")                         lies in the journey's folder then, as all that the app writes
//   files("app/records"), read("app/x.json")    what lies there, with subfolders; a file's text
//   put("app/x.json", "{}")                     and such a file, as if something had damaged or changed it
//   restart(), kill()                           ends it as a person would, or in the middle of whatever it does; it
//                                               begins anew as usual, or elsewhere: restart("editor")
//   change_device()                             ends it here and starts it on a second computer, or back on the first
//   expect_error("HTTP 500")                    the log may show errors with that text from now on, and has to show one
//   service{path = "/ranking", delay = 2}       see server/base/Faults.h. service{reset = true} ends it, and service()
//                                               gives how often each thing was asked: {["GET /ranking"] = 3}
//
// The first name of a path may stand anywhere; "List/Row#2" is the second row that's shown. Rooms above add operations
// of their own, see `Journeys::AddOperation`.
#pragma once
#include <functional>
#include <string>

#include "engine/base/Files.h"

namespace vorlix {

struct JourneySetup {
  fs::path Script;
  fs::path Out;         // the journey's folder
  std::string Service;  // its address; may be empty
  /// Runs the app in a process that was just made for it, with one end of a socket for `JourneyHands`.
  std::function<int(int socket)> App;
};

/// True when it held. What happened is told on the standard output.
bool RunJourney(const JourneySetup& setup);

}  // namespace vorlix
