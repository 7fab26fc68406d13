// The shop: things to wear at the right, tried on at the left before a coin is spent. The library "Store" runs it.
#pragma once
#include "engine/scene/Child.h"
#include "engine/ui/Controls.h"
#include "engine/ui/ScrollView.h"

namespace vorlix {

class DressBikeRider;
class Template;
class UIScroll_AvatarTurn;

class UI_Store : public Component {
 public:
  Child<Button> BtnBack{this, "BtnBack"}, BtnBuy{this, "BtnBuy"};
  Child<ScrollView> Products{this, "Products"};

  void Init();
  void Close() { GetObject().Destroy(); }
  void OnDestroyed() override;
  void SetCoins(int coins);
  void ClearProducts();
  void AddProduct(int equipment, const std::string& title, int price, bool isOwned, Action<> onClick);
  /// Marks a thing that fits the member, unless it's owned.
  void Recommend(int equipment);
  /// Marks it, and puts it on the rider. The slot counts like the parts of an outfit, with the bike.
  void Choose(int equipment, int slot, const std::string& about);
  /// What the one button says, and whether it can be pressed.
  void SetBuy(const std::string& text, bool isOn);
  static void Describe(Description<UI_Store>& type);

 private:
  void ShowRider();
  Object* FindRow(int equipment) const;

  Child<RawImage> m_player{this, "Player"};
  Child<UIScroll_AvatarTurn> m_turn{this, "Player"};
  Child<Text> m_coins{this, "Coins/text_value"}, m_about{this, "About"}, m_buyText{this, "BtnBuy/Text"};
  Child<> m_products{this, "Products/Viewport/Content"};
  std::shared_ptr<Template> m_card;
  Ref<DressBikeRider> m_rider;
  int m_triedOn = 0;  // the slot that doesn't show the member's own
};

}  // namespace vorlix
