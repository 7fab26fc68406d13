#include "engine/base/values/Maths.h"

#include <gtest/gtest.h>

#include "engine/base/values/Gradient.h"

namespace vorlix {
namespace {

void ExpectNear(Vec3 value, Vec3 expected, float tolerance = 1e-4f) {
  EXPECT_LT(glm::distance(value, expected), tolerance) << value.x << " " << value.y << " " << value.z << ", expected "
                                                       << expected.x << " " << expected.y << " " << expected.z;
}

TEST(MathsTest, TurnsClockwiseSeenFromAbove) {
  Quat east = FromEuler({0, 90, 0});
  ExpectNear(east * Forward, Right);
  ExpectNear(east * Right, -Forward);
  ExpectNear(FromEuler({90, 0, 0}) * Forward, -Up);
  // About z, then x, then y.
  ExpectNear(FromEuler({90, 90, 90}) * Right, Right);
  EXPECT_FLOAT_EQ(SignedAngle(Forward, Right, Up), 90);
  EXPECT_FLOAT_EQ(SignedAngle(Right, Forward, Up), -90);
}

TEST(MathsTest, ReadsAnglesBack) {
  for (Vec3 angles : {Vec3(0), Vec3(10, 200, 30), Vec3(350, 0.5f, 270), Vec3(90, 40, 0), Vec3(270, 300, 0)}) {
    Quat rotation = FromEuler(angles);
    ExpectNear(ToEuler(rotation), angles, 0.05f);
    ExpectNear(ToEuler(-rotation), angles, 0.05f);
  }
}

TEST(MathsTest, LooksAlongADirection) {
  for (Vec3 direction : {Vec3(1, 0, 0), Vec3(-1, 2, 3), Vec3(0, 5, 0), Vec3(0, -1, 0)}) {
    Quat rotation = LookRotation(direction);
    ExpectNear(rotation * Forward, glm::normalize(direction));
    EXPECT_GE((rotation * Up).y, -1e-4f);
  }
  EXPECT_EQ(LookRotation(Vec3(0)), Quat(1, 0, 0, 0));
  EXPECT_EQ(AngleAxis(90, Vec3(0)), Quat(1, 0, 0, 0));
  EXPECT_EQ(Normalized(Vec3(1e-6f, 0, 0)), Vec3(0));
}

TEST(MathsTest, SpringsToItsTargetWithoutPassingIt) {
  float velocity = 0, value = 10;
  for (int i = 0; i < 50; ++i) value = SmoothDamp(value, 0, velocity, 1, 0.02f);
  EXPECT_NEAR(value, 10 * 3 * std::exp(-2.f), 0.01f);  // what a critically damped spring has left
  velocity = 100;
  for (int i = 0; i < 50; ++i) EXPECT_LE(value = SmoothDamp(value, 5, velocity, 0.3f, 0.02f), 5);
  EXPECT_FLOAT_EQ(value, 5);
  velocity = 0, value = 0;
  for (int i = 0; i < 50; ++i) value = SmoothDamp(value, 1000, velocity, 0.1f, 0.02f, 3);
  EXPECT_NEAR(value, 3, 0.5f);
}

TEST(MathsTest, ReadsColours) {
  Colour colour;
  EXPECT_TRUE(ParseColour("#f08", colour));
  EXPECT_EQ(colour, (Colour{1, 0, 136 / 255.f, 1}));
  EXPECT_TRUE(ParseColour("00ff0080", colour));
  EXPECT_EQ(colour, (Colour{0, 1, 0, 128 / 255.f}));
  for (auto* text : {"", "#12", "#12345g", "red"}) EXPECT_FALSE(ParseColour(text, colour)) << text;
  EXPECT_EQ(colour, (Colour{0, 1, 0, 128 / 255.f}));
}

TEST(Gradient, MixesBetweenItsKeys) {
  Gradient dawn = Gradient::Parse("4:#000 6:2,1,0.5,0.5");
  EXPECT_EQ(dawn.At(0), (Colour{0, 0, 0, 1}));
  EXPECT_EQ(dawn.At(5), (Colour{1, 0.5f, 0.25f, 0.75f}));
  EXPECT_EQ(dawn.At(9), (Colour{2, 1, 0.5f, 0.5f}));
  EXPECT_EQ(Gradient().At(3), Colour());
  dawn.Put(5, {1, 0, 0, 1}), dawn.Put(6, {0, 1, 0, 1});
  EXPECT_EQ(dawn.ToText(), "4:0,0,0 5:1,0,0 6:0,1,0");
  EXPECT_EQ(Gradient::Parse(dawn.ToText()), dawn);
  for (auto* wrong : {"1", "1:", "x:#fff", "1:#ffff", "1:1,2", "2:#fff 1:#000"})
    EXPECT_THROW(Gradient::Parse(wrong), std::runtime_error) << wrong;
}

}  // namespace
}  // namespace vorlix
