// What recordings need to know of rider and devices, and their way to the service.
#pragma once
#include "app/records/Recording.h"

namespace vorlix {

class Recorder : public RecordingHost {
 public:
  RecordingContext GetContext() override;
  Step RetryUploadSportRecord(LocalRecordData record, Action<PersonalActivityResponse> onSuccess,
                              Action<int> onFailed) override;
  void UploadGlucoseFit(const std::string& fileName, const Bytes& fit) override;
};

}  // namespace vorlix
