#include "app/editor/screen/TimeLine.h"

#include "engine/base/Clock.h"
#include "engine/scene/World.h"

namespace vorlix {

void TimeLinePlayableBehaviour::OnBehaviourPause(double time, double duration) const {
  constexpr double Seen = 0.2;
  if (time >= duration * Seen) _ccCallback({});
}

void TimeLinePlayer::Play() {
  Stop();
  m_playing = Run();
}

void TimeLinePlayer::Stop() {
  if (!IsPlaying()) return;
  m_playing.Stop();
  EndClip();
}

Step TimeLinePlayer::Run() {
  for (size_t i = 0; i < clips.size(); i = i + 1 == clips.size() && isLooping ? 0 : i + 1) {
    const auto tell = [this, message = clips[i].m_strMessage](const ccData&) { OnCompleteCalllback(message); };
    _TimeLinePlayableBehaviour.f_RegCompleteCallBack({this, tell});
    m_start = Clock::GameTime(), m_duration = double(clips[i].seconds);
    co_await Seconds(m_duration);
    EndClip();
  }
}

void TimeLinePlayer::EndClip() { _TimeLinePlayableBehaviour.OnBehaviourPause(Clock::GameTime() - m_start, m_duration); }

void TimeLinePlayer::OnCompleteCalllback(const std::string& message) {
  World::Tell(GetObject(), "OnTimeLineMessage", std::array{Value(message)});
}

void TimeLinePlayableAsset::Describe(Description<TimeLinePlayableAsset>& type) {
  type.Offers<&TimeLinePlayableAsset::m_strMessage, &TimeLinePlayableAsset::seconds>();
}
void TimeLinePlayer::Describe(Description<TimeLinePlayer>& type) {
  type.Offers<&TimeLinePlayer::clips, &TimeLinePlayer::isLooping, &TimeLinePlayer::Play, &TimeLinePlayer::Stop>();
}
void TimeLineMessageControll::Describe(Description<TimeLineMessageControll>& type) {
  type.Offers<&TimeLineMessageControll::OnTimeLineMessage>();
}
static const Registered<TimeLinePlayer, TimeLineMessageControll> registered;

}  // namespace vorlix
