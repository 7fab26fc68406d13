#include <gmock/gmock.h>
#include <gtest/gtest.h>

#include "engine/reflect/Json.h"

namespace vorlix {
namespace {

enum class Sport { NULL_, Ride, Run };
enum class Source { None = 0, Power = 1, Cadence = 2, Code = 404 };
inline std::vector<EnumName> NamesOf(Source) { return {{"None", 0}, {"Power", 1}, {"Cadence", 2}, {"NotFound", 404}}; }

struct Bike {
  float Weight = 9.1f;
  std::optional<std::string> Name;
  static void Describe(Description<Bike>& type) {
    type.Field("bike_weight", &Bike::Weight).Field("bike_name", &Bike::Name);
  }
};

struct Member {
  int64_t Id = 0;
  Sport Kind = Sport::Ride;
  Source From = Source::None;
  DateTime Birthday;
  double Height = 1.82;
  std::vector<Bike> Bikes;
  std::map<std::string, int> Scores;
  std::shared_ptr<Bike> Best;
  Value Anything;

  float Power(float perKilogram) const { return perKilogram * 70; }
  void SetBest(const Bike& bike) { Best = std::make_shared<Bike>(bike); }
  std::shared_ptr<Bike> GetBest() { return Best; }
  void Share(std::shared_ptr<Bike> bike) { Best = std::move(bike); }
  static std::string Greet(std::string_view name) { return "Hello " + std::string(name); }
  static void Describe(Description<Member>& type);
};
void Member::Describe(Description<Member>& type) {
  type.Field("member_id", &Member::Id)
      .Field("member_sport", &Member::Kind)
      .Field("member_source", &Member::From)
      .Field("member_birthday", &Member::Birthday)
      .Field("member_height", &Member::Height)
      .Field("member_bikes", &Member::Bikes)
      .Field("member_scores", &Member::Scores)
      .Field("member_best", &Member::Best)
      .Field("member_anything", &Member::Anything)
      .Operation("Power", &Member::Power)
      .Operation("SetBest", &Member::SetBest)
      .Operation("GetBest", &Member::GetBest)
      .Operation("Share", &Member::Share)
      .Operation("Greet", &Member::Greet);
}
static const Registered<Member, Bike> registered;

Member Sample() {
  Member member;
  member.Id = 2403010830151234567;
  member.Kind = Sport::NULL_;
  member.From = Source(3);
  member.Birthday = DateTime::Of(1990, 2, 3, 4, 5, 6);
  member.Bikes = {{70.3f, "Zoë \"Z\""}, {}};
  member.Scores = {{"a", 1}};
  return member;
}

TEST(JsonTest, WritesDeclaredOrderNamesAndExactNumbers) {
  EXPECT_EQ(
      ToJson(Sample()),
      R"({"member_id":2403010830151234567,"member_sport":"NULL","member_source":"Power, Cadence",)"
      R"("member_birthday":"1990-02-03 04:05:06.0000","member_height":1.82,)"
      R"("member_bikes":[{"bike_weight":70.3,"bike_name":"Zoë \"Z\""},{"bike_weight":9.1}],"member_scores":{"a":1}})");
  EXPECT_EQ(ToJson(Bike{2}, JsonStyle::Plain), R"({"bike_weight":2.0,"bike_name":null})");
  EXPECT_EQ(ToJson(Value("é😀"), JsonStyle::Ascii), R"("\u00e9\ud83d\ude00")");
}

TEST(JsonTest, ReadsWhatItWroteAndWhatOthersWrite) {
  auto same = [](const Member& member) { EXPECT_EQ(ToJson(member), ToJson(Sample())); };
  same(FromJson<Member>(ToJson(Sample())));
  same(FromMessagePack<Member>(ToMessagePack(Sample())));

  auto member = FromJson<Member>(
      "\xEF\xBB\xBF"
      R"({"member_height":"1.7","unknown":[1,{}],"member_sport":2,"member_id":"12",)"
      R"("member_source":"Nobody","member_bikes":null,"member_best":{"bike_weight":8},"member_anything":[1,"a"]})");
  EXPECT_EQ(member.Height, 1.7);
  EXPECT_EQ(member.Kind, Sport::Run);
  EXPECT_EQ(member.Id, 12);
  EXPECT_EQ(member.From, Source::None);
  EXPECT_EQ(member.Best->Weight, 8);
  EXPECT_EQ(ToJson(member.Anything), R"([1,"a"])");
  EXPECT_EQ(Value("1e3").ToInteger(7), 1000);
  EXPECT_EQ(Value("1e300").ToInteger(7), 7);
  EXPECT_THROW(FromJson<Member>(R"({"member_id":1,"unread":tru})"), std::runtime_error);
  EXPECT_THROW(FromMessagePack<Member>(FromHex("81a161")), std::runtime_error);
}

TEST(MessagePackTest, MatchesThePublishedExample) {
  auto value = Value::Object({{"compact", true}, {"schema", 0}});
  EXPECT_EQ(ToHex(ToMessagePack(value)), "82a7636f6d70616374c3a6736368656d6100");
  EXPECT_EQ(ToHex(ToMessagePack(1.5f)), "cb3ff8000000000000");
  EXPECT_EQ(FromMessagePack<Value>(FromHex("c403010203")), Value("AQID"));
  auto withUnknown = FromJson(R"({"unknown":[1,{"a":[2,{}]}],"member_id":12})");
  EXPECT_EQ(FromMessagePack<Member>(ToMessagePack(withUnknown)).Id, 12);
}

TEST(OperationTest, CallsByNameWithRecordsInHand) {
  Member member;
  auto& type = ClassOf<Member>();
  auto call = [&](std::string_view name, std::vector<Value> arguments) { return type.Call(&member, name, arguments); };
  EXPECT_EQ(call("Power", {4}).ToNumber(), 280);
  EXPECT_EQ(call("Greet", {"Ann"}).ToText(), "Hello Ann");
  call("SetBest", {Value::Object({{"bike_weight", 7.5}})});
  EXPECT_EQ(member.Best->Weight, 7.5f);
  // A script that gets the record works on the record itself.
  Value best = call("GetBest", {});
  static_cast<Bike*>(best.AsHandle()->record.get())->Weight = 6;
  EXPECT_EQ(member.Best->Weight, 6);
  const auto same = std::exchange(member.Best, nullptr);
  call("Share", {best});
  EXPECT_EQ(member.Best, same);
  auto message = [&](std::string_view name, std::vector<Value> arguments) {
    try {
      call(name, arguments);
    } catch (const std::exception& error) {
      return std::string(error.what());
    }
    return std::string();
  };
  EXPECT_EQ(message("Fly", {}), "Member has no operation Fly");
  EXPECT_EQ(message("Power", {}), "Member.Power takes 1 arguments, not 0");
}

}  // namespace
}  // namespace vorlix
