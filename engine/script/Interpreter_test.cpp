#include "engine/script/Interpreter.h"

#include <gmock/gmock.h>
#include <gtest/gtest.h>

#include "engine/base/Clock.h"
#include "engine/scene/World.h"

namespace vorlix {
namespace {

using testing::HasSubstr;

struct ScriptRecord {
  float weight = 70;
  std::string name;
  std::shared_ptr<ScriptRecord> friendOf;
  static void Describe(Description<ScriptRecord>& type) {
    type.Field("weight", &ScriptRecord::weight)
        .Field("name", &ScriptRecord::name)
        .Field("friend", &ScriptRecord::friendOf);
  }
};

struct ScriptPage : Component {
  Event<> Clicked;
  Delegate<float(float, float)> m_model;
  ScriptRecord m_member;
  std::string m_log;

  void AddClick(Action<> action) { Clicked.Add(action); }
  void SetModel(Delegate<float(float, float)> model) { m_model = model; }
  void Log(const std::string& text) { m_log += text; }
  void Log(const std::string& text, int times) {
    while (times-- > 0) m_log += text;
  }
  std::shared_ptr<ScriptRecord> MakeRecord(const std::string& name) {
    auto record = std::make_shared<ScriptRecord>();
    record->name = name;
    return record;
  }
  float WeightOf(const ScriptRecord& record) { return record.weight; }
  std::tuple<int, std::string> Both() { return {7, "seven"}; }
  void Fail() { throw std::runtime_error("the trainer is asleep"); }
  static ScriptPage* Open() { return &Object::Make("Page").Add<ScriptPage>(); }
  static void Describe(Description<ScriptPage>& type) {
    type.Offers<&ScriptPage::AddClick, &ScriptPage::SetModel>()
        .Operation("Log", static_cast<void (ScriptPage::*)(const std::string&)>(&ScriptPage::Log))
        .Operation("Log", static_cast<void (ScriptPage::*)(const std::string&, int)>(&ScriptPage::Log))
        .Offers<&ScriptPage::MakeRecord, &ScriptPage::WeightOf, &ScriptPage::Both, &ScriptPage::Fail,
                &ScriptPage::Open>();
  }
};
static const Registered<ScriptPage, ScriptRecord> registered;

struct ScriptTest : testing::Test {
  ScriptTest() { World::Reset(); }
  ~ScriptTest() override { World::Reset(); }
  std::string ErrorOf(std::string_view text) {
    try {
      return "no error but " + lua.Evaluate(text).ToText("nothing");
    } catch (const std::exception& error) {
      return error.what();
    }
  }
  Interpreter lua;
};

TEST_F(ScriptTest, WorksWithDescribedObjectsAndRecords) {
  lua.Evaluate("page = ScriptPage.Open()");
  auto* page = World::FindFirst<ScriptPage>();
  lua.Evaluate("page:Log('a') page:Log('b', 2)");
  EXPECT_EQ(page->m_log, "abb");
  EXPECT_EQ(lua.Evaluate("(function() local n, s = page:Both() return s .. n end)()").ToText(), "seven7");
  EXPECT_EQ(lua.Evaluate("(function() local r = page:MakeRecord('Ann') r.weight = 61.5 r.friend = ScriptRecord{name = "
                         "'Bo', weight = 80} "
                         "return r.friend.name .. page:WeightOf(r) .. page:WeightOf(r.friend) end)()")
                .ToText(),
            "Bo61.580.0");
  lua.Evaluate("page:SetActive(false)");
  EXPECT_FALSE(page->IsActive());
  lua.Evaluate("page:SetModel(function(power, slope) return power - slope end)");
  EXPECT_EQ(page->m_model(200, 5), 195);
}

TEST_F(ScriptTest, SaysWhatIsWrongAndWhere) {
  lua.Load("Login", "Login = {}\n\nfunction Login.Open() error('oops') end\nfunction Login:Name() return self.name end",
           {{1, "open.lua"}, {3, "more.lua"}});
  auto login = lua.Find("Login", "Login");
  try {
    login->Call("Open");
    FAIL();
  } catch (const std::exception& error) {
    EXPECT_THAT(error.what(), HasSubstr("more.lua:1: oops"));
  }
  auto object = lua.Make("Login", "Login");
  object->Set("name", "Zoë");
  EXPECT_EQ(object->Call("Name").ToText(), "Zoë");

  lua.Evaluate("page = ScriptPage.Open()");
  EXPECT_THAT(ErrorOf("page:Fly()"), HasSubstr("ScriptPage has no operation or field Fly"));
  EXPECT_THAT(ErrorOf("page:Log()"), HasSubstr("takes 1 or 2 arguments, not 0"));
  EXPECT_THAT(ErrorOf("page:Fail()"), HasSubstr("the trainer is asleep"));
  EXPECT_THAT(ErrorOf("page.Log('x')"), HasSubstr("Log is called with a colon"));
  EXPECT_THAT(ErrorOf("page.Log(ScriptRecord(), 'x')"), HasSubstr("Log is called with a colon"));
  EXPECT_THAT(ErrorOf("Nobody.Open()"), HasSubstr("there's no Nobody"));
  World::FindFirst<ScriptPage>()->GetObject().Destroy();
  EXPECT_THAT(ErrorOf("page:Log('x')"), HasSubstr("ScriptPage was destroyed"));
  for (auto* name : {"io", "os", "package", "debug", "load", "dofile", "require", "string.dump"})
    EXPECT_THAT(ErrorOf(std::string(name) + " ~= nil and 'open'"), testing::Not(HasSubstr("open"))) << name;
  EXPECT_THROW(lua.Load("Prepared", "\x1bLua", {}), std::runtime_error);
}

TEST_F(ScriptTest, WhatWouldNeverEndIsEnded) {
  Interpreter impatient(0.05);
  EXPECT_THROW(impatient.Evaluate("while true do end"), std::runtime_error);
  const auto step = FromValue<Step>(impatient.Evaluate("start(function() while true do end end)"));
  EXPECT_EQ(step.GetState(), Step::State::Failed);
}

TEST_F(ScriptTest, StepsWaitAndEndWithTheirOwner) {
  lua.Evaluate(
      "page = ScriptPage.Open() start(function() page:Log('a') wait(0.25) page:Log('b') wait_until(function() return "
      "page.m == nil end) end, page)");
  auto* page = World::FindFirst<ScriptPage>();
  lua.Evaluate("step = start(function() while true do page:Log('.') wait_frame() end end, page)");
  for (int i = 0; i < 3; ++i) World::RunFrame(0.1);
  EXPECT_EQ(page->m_log, "a...b.");
  page->SetActive(false);
  EXPECT_FALSE(lua.Evaluate("step:IsRunning()").ToBool());
}

TEST_F(ScriptTest, OwnedFunctionsEndWithTheirOwner) {
  lua.Evaluate("page, count = ScriptPage.Open(), 0");
  lua.Evaluate("add = owned(page, function(a, b) count = count + a + b return count end)");
  EXPECT_EQ(lua.Evaluate("add(1, 2)").ToInteger(), 3);
  World::FindFirst<ScriptPage>()->GetObject().Destroy();
  EXPECT_TRUE(lua.Evaluate("add(1, 2)").IsNull());
  EXPECT_EQ(lua.Evaluate("count").ToInteger(), 3);
}

TEST_F(ScriptTest, FunctionsOfTheAppAreFreedWithTheirLastUse) {
  struct Callback final : Callable {
    std::shared_ptr<int> mark;
    explicit Callback(std::shared_ptr<int> m) : mark(std::move(m)) {}
    Value Call(Arguments) override { return ++*mark; }
  };
  auto mark = std::make_shared<int>(0);
  auto call = lua.Evaluate("function(f) f() end").AsFunction();
  for (int i = 0; i < 20000; ++i) {
    const Value callback(std::shared_ptr<Callable>(std::make_shared<Callback>(mark)));
    call->Call({&callback, 1});
  }
  EXPECT_EQ(*mark, 20000);
  EXPECT_LT(mark.use_count(), 10000);
}

TEST(InterpreterTest, CallbacksOutliveIt) {
  World::Reset();
  auto lua = std::make_unique<Interpreter>();
  lua->Evaluate("ScriptPage.Open():AddClick(function() end)");
  auto* page = World::FindFirst<ScriptPage>();
  page->Clicked.Raise();
  lua.reset();
  page->Clicked.Raise();
  World::Reset();
}

}  // namespace
}  // namespace vorlix
