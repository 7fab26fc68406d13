// Shops that work with us.
#pragma once
#include "engine/reflect/Description.h"
#include "engine/reflect/NullableText.h"

namespace vorlix {

enum class PartnerStoreType { BIKE, MALL };

/// A partner shop.
struct PartnerStoreData {
  int ID = 0;
  int TexID = 0;
  NullableText StoreName;
  NullableText LogoURL;
  NullableText Email;
  PartnerStoreType Type{};
  NullableText Principal;
  NullableText Country;
  int Postal = 0;
  NullableText Address;
  NullableText Telephone;
  NullableText WebURL;
  DateTime CreateTime;
  DateTime UpdateTime;
  static void Describe(Description<PartnerStoreData>& type);
};

}  // namespace vorlix
