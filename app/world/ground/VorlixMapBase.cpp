#include "app/world/ground/VorlixMapBase.h"

#include "app/core/GraphicsQuality.h"

namespace vorlix {

bool C_VorlixMapBase::IsCanBuildPrefab(std::string_view iTagName) {
  const auto quality = QualityLevel(VorlixQualitySetProcess::Quality);
  if (quality == QualityLevel::Ultra || iTagName == "Class0" || iTagName == "Untagged") return true;
  if (iTagName == "Class1") return quality >= QualityLevel::Medium;
  return iTagName == "Class2" && quality == QualityLevel::High;
}

}  // namespace vorlix
