#pragma once
#include "engine/scene/Child.h"
#include "engine/ui/Controls.h"

namespace vorlix {

/// One of the people to choose from.
class Item_Avatar : public Component {
 public:
  void Mark(bool isChosen) { m_icon->SetActive(!isChosen), m_iconChosen->SetActive(isChosen); }
  Button* operator->() const { return m_button.operator->(); }
  static void Describe(Description<Item_Avatar>& type);

 private:
  Child<Button> m_button{this, ""};
  Child<> m_icon{this, "icon"}, m_iconChosen{this, "iconF"};
};

/// What the rider looks like: one of six people, and how strong.
class Page_SelectAvatar : public Component {
 public:
  Action<int, int> OnSelectClick;  // race and gender

  void Init();
  void SetupSelectButtons(Action<int, int> action) { OnSelectClick = std::move(action); }
  /// The action gets race, gender and body value.
  void SetupDoneButton(Action<int, int, int> action);
  /// Without one a member has to choose.
  void SetupBackButton(Action<> action);
  void SetupMuscleBar(Action<float> action) { m_muscleBar->Changed.Add(std::move(action)); }
  void SetMuscleValue(float value) { m_muscleBar->SetValue(value); }
  float GetMuscleValue() const { return m_muscleBar->GetValue(); }
  /// Marks one as chosen; race 1 to 3, gender 1 or 2.
  void SetSelectIcon(int race, int gender);
  void SetAvatarTexture(TexturePtr texture) { m_avatar->SetTexture(std::move(texture)); }
  /// Where the rider stands. It lies in the account frame, so it's let go with `Exit`.
  Object* GetCharTran() const { return m_char.Get(); }
  void Exit();

  void OnDestroyed() override { Exit(); }
  static void Describe(Description<Page_SelectAvatar>& type);

 private:
  static constexpr int Races = 3, Genders = 2;
  Item_Avatar& Item(int race, int gender) const;

  Children<Item_Avatar> m_first{this, "SelectGroup/item_1_{0}", 1, Genders},
      m_second{this, "SelectGroup/item_2_{0}", 1, Genders}, m_third{this, "SelectGroup/item_3_{0}", 1, Genders};
  Child<Slider> m_muscleBar{this, "MuscleBar"};
  Child<Button> m_btnMinus{this, "BtnMinus"}, m_btnPlus{this, "BtnPlus"}, m_btnDone{this, "BtnDone"},
      m_btnBack{this, "BtnBack"};
  Child<RawImage> m_avatar{this, "Avatar"};
  Child<> m_char{this, "Char"};
  int m_tempRace = 0, m_tempGender = 0;
};

}  // namespace vorlix
