// What a gender of a race wears, and how it's built, as files hold it: whole numbers of 4 bytes.
#pragma once
#include "app/avatar/files/DesignTables.h"

namespace vorlix {

struct AvatarFiles {
  /// "Male_Fair_Race.Avat", for Role, Avatar or Race.
  static std::string NameFor(int gender, int race, std::string_view what);
  // Empty, and an error in the log, when nobody has saved one.
  static Bytes f_CreateRoleBuf(int gender, int race) { return ReadOrLog(gender, race, "Role"); }
  static Bytes f_CreateAvatarBuf(int gender, int race) { return ReadOrLog(gender, race, "Avatar"); }
  /// The same without a word in the log.
  static Bytes FindAvatarBuf(int gender, int race);
  /// The neutral body when nobody has saved one.
  static Bytes f_CreateRaceBuf(int gender, int race);
  static Bytes f_DefaultAvatarBuf();
  static Bytes f_DefaultRaceBuf();
  /// The measure at which a body is as it was made.
  static float NeutralMeasure(int gender);

 private:
  static Bytes ReadOrLog(int gender, int race, std::string_view what);
};

}  // namespace vorlix
