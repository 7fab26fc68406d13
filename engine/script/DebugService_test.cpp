#include "engine/script/DebugService.h"

#include <arpa/inet.h>
#include <gmock/gmock.h>
#include <sys/socket.h>
#include <unistd.h>

namespace vorlix {
namespace {

TEST(DebugServiceTest, AnswersEachLineWhole) {
  Interpreter lua;
  DebugService service(lua, 0);
  sockaddr_in address{.sin_family = AF_INET, .sin_port = htons(uint16_t(service.GetPort()))};
  address.sin_addr.s_addr = htonl(INADDR_LOOPBACK);
  const int developer = socket(AF_INET, SOCK_STREAM, 0);
  ASSERT_EQ(connect(developer, reinterpret_cast<sockaddr*>(&address), sizeof address), 0);
  // The long one is more than the connection takes at once.
  constexpr size_t Long = 12'000'000;
  const std::string lines = fmt::format("6*7\noops()\n('x'):rep({})\n", Long), last = std::string(Long, 'x') + "\"\n";
  ASSERT_EQ(send(developer, lines.data(), lines.size(), 0), ssize_t(lines.size()));

  std::string answers;
  std::vector<char> buffer(1 << 20);
  for (int i = 0; i < 20000 && !answers.ends_with(last); ++i) {
    service.Poll();
    const ssize_t count = recv(developer, buffer.data(), buffer.size(), MSG_DONTWAIT);
    if (count > 0) answers.append(buffer.data(), size_t(count));
    if (count < 0) usleep(500);
  }
  close(developer);
  EXPECT_THAT(answers.substr(0, 200),
              testing::AllOf(testing::StartsWith("42\n"), testing::HasSubstr("there's no oops")));
  EXPECT_TRUE(answers.ends_with(last));
}

}  // namespace
}  // namespace vorlix
