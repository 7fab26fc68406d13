// A timeline tells the code beside it where it has come to: a clip that was seen sends its message when it ends.
#pragma once
#include "app/avatar/files/ccCallback.h"
#include "engine/scene/Component.h"

namespace vorlix {

/// What follows a clip. One that's left soon after its beginning doesn't count.
class TimeLinePlayableBehaviour {
 public:
  void f_RegCompleteCallBack(ccCallback tccCallback) { _ccCallback = std::move(tccCallback); }
  void OnBehaviourPause(double time, double duration) const;

 private:
  ccCallback _ccCallback;
};

/// A clip of a timeline, with the text that it sends.
struct TimeLinePlayableAsset {
  std::string m_strMessage;
  float seconds = 1;
  static void Describe(Description<TimeLinePlayableAsset>& type);
};

/// Plays clips one after another.
class TimeLinePlayer : public Component {
 public:
  std::vector<TimeLinePlayableAsset> clips;
  bool isLooping = false;

  void Play();
  /// The clip that's on ends here.
  void Stop();
  bool IsPlaying() const { return m_playing.IsRunning(); }
  void OnEnabled() override { Play(); }
  void OnDisabled() override { Stop(); }
  static void Describe(Description<TimeLinePlayer>& type);

 private:
  Step Run();
  void EndClip();
  void OnCompleteCalllback(const std::string& message);

  Step m_playing;
  TimeLinePlayableBehaviour _TimeLinePlayableBehaviour;
  double m_start = 0, m_duration = 0;
};

/// Beside a timeline: hands its messages on.
class TimeLineMessageControll : public Component {
 public:
  void f_RegCompleteCallBack(ccCallback tccCallback) { _ccCallback = std::move(tccCallback); }
  void OnTimeLineMessage(const std::string& strMessage) { _ccCallback(strMessage); }
  static void Describe(Description<TimeLineMessageControll>& type);

 private:
  ccCallback _ccCallback;
};

}  // namespace vorlix
