#include <malloc.h>
#include <sys/stat.h>

#include <csignal>
#include <iostream>

#include "engine/base/values/Numbers.h"
#include "server/Service.h"

namespace {

constexpr const char* Help =
    "vorlix-service --port N --data FOLDER [--files FOLDER] [--test]\n\n"
    "The service that the app signs in to, downloads from and sends its rides to. It answers on this machine only.\n\n"
    "  --port N        default 4520; 0 takes any free one\n"
    "  --data FOLDER   where accounts, rides and the mail that it sends are kept\n"
    "  --files FOLDER  what vorlix-pack made: the app's bundles and the routes\n"
    "  --test          obeys /test/…: slow, failing or absent answers, another time\n";

}  // namespace

int main(int count, char** arguments) {
  vorlix::Service::Settings settings;
  for (int i = 1; i < count; ++i) {
    std::string_view name = arguments[i];
    const char* value = i + 1 < count ? arguments[i + 1] : nullptr;
    if (name == "--help") return std::cout << Help, 0;
    if (name == "--test") {
      settings.isTest = true;
      continue;
    }
    auto port = value ? vorlix::ParseInteger(value) : std::nullopt;
    if (name == "--port" && port && *port >= 0 && *port < 65536)
      settings.port = int(*port);
    else if (name == "--data" && value)
      settings.data = value;
    else if (name == "--files" && value)
      settings.files = value;
    else
      return std::cerr << "What does " << name << " mean?\n\n" << Help, 2;
    ++i;
  }
  if (settings.data.empty()) return std::cerr << "Where to keep the data?\n\n" << Help, 2;

  mallopt(M_ARENA_MAX, 2);  // else each thread keeps what it took to check a password
  umask(077);               // accounts and letters are nobody else's business
  sigset_t ends;
  sigemptyset(&ends);
  sigaddset(&ends, SIGINT);
  sigaddset(&ends, SIGTERM);
  pthread_sigmask(SIG_BLOCK, &ends, nullptr);  // also in the threads that start from here
  try {
    vorlix::Service service(settings);
    std::cout << "Vorlix service at " << service.Address() << std::endl;
    int signal = 0;
    sigwait(&ends, &signal);
  } catch (std::exception& fault) {
    return std::cerr << fault.what() << "\n", 1;
  }
}
