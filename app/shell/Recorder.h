// What recordings need to know of rider and devices, and their way to the service.
#pragma once
#include "app/records/Recording.h"

namespace vorlix {

class Recorder : public RecordingHost {
 public:
  RecordingContext GetContext() override;
  void RetryUploadSportRecord(const LocalRecordData& record, Action<PersonalActivityResponse> onSuccess,
                              Action<int> onFailed) override;
  /// Nobody takes them yet.
  void UploadGlucoseFit(const std::string&, const Bytes&) override {}
};

}  // namespace vorlix
