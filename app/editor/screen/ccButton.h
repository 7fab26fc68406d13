// The button of the editor's menus and lists, and setters for controls that may be missing.
#pragma once
#include "app/editor/framework/ccUIEventListener.h"
#include "engine/scene/Child.h"
#include "engine/ui/Graphics.h"

namespace vorlix {

class GridPageView;
class RoamingCamera;
class ScrollDlg;
class ScrollDlg_Multilayer;

/// Each gives whether there is such a control.
struct GameUITools {
  static bool f_SetImage(Image* image, bool isOn);
  static bool f_SetImage(Image* image, Sprite sprite);
  /// Whether it catches the pointer.
  static bool f_SetImageRay(Image* image, bool isOn);
  /// A key of the language tables follows the language; anything else is shown as it is.
  static bool f_SetText(Text* text, const std::string& value);

  static Text* f_InitCommon_Text(const Object& object) { return object.Get<Text>(); }
  static Image* f_InitCommon_Image(const Object& object) { return object.Get<Image>(); }
  // An object's own one, made when it has none.
  static ScrollDlg& f_CreateScrollDlg(Object& object);
  static ScrollDlg_Multilayer& f_CreateScrollDlgMultilayer(Object& object);
  static GridPageView& f_CreateGridPage(Object& object);
  static void f_OpenOrCloseWaitTip(bool, bool) {}  // nothing here takes that long

  // The camera keeps what it looks at when there's nothing else. Settings come from the target, or from another object.
  static void f_SetSRCamera(RoamingCamera* camera, Object* target) { f_SetSRCamera(camera, target, target); }
  static void f_SetSRCamera(RoamingCamera* camera, Object* target, const Object* tParameter);
};

/// What stands for an entry: an icon, a picture of the wardrobe, or a disc of its colour ("214-168-96").
struct ItemPicture {
  Sprite sprite;
  Colour colour;
  static ItemPicture Find(const std::string& name);
};

/// A caption and a picture, and what shows that the pointer is over it or that it's chosen.
class ccButton : public Component {
 public:
  Child<Text> _Text{this, "Text", Optional};
  Child<Image> m_LogoImage{this, "Logo", Optional}, m_HoverImage{this, "Hover", Optional},
      m_SelectImage{this, "Select", Optional};
  Child<> _BG{this, "BG", Optional};
  Sprite m_HoverSprite, m_PressSprite;  // for a template of its own look

  void f_Init(const std::string& text, bool hasHover);
  void f_Init(const ItemPicture& picture, const std::string& text, bool hasHover) {
    f_Init(text, hasHover), f_Init(picture);
  }
  void f_Init(const ItemPicture& picture);
  void f_InitText(const std::string& text) { GameUITools::f_SetText(_Text.Get(), text); }
  void f_InitInfor(const ItemPicture& picture, const std::string& text) { f_Init(picture), f_InitText(text); }
  std::string f_GetText() const { return _Text ? _Text->GetText() : ""; }

  void CallBack_OnHaver(Object&, const ccData& isOver, const ccData&);
  void f_UnHover() { Show(m_HoverImage.Get(), false); }
  void f_Select() { Show(m_SelectImage.Get(), _bSel = true); }
  void f_UnSelect() { Show(m_SelectImage.Get(), _bSel = false); }
  bool IsSelected() const { return _bSel; }
  void f_Show() { GameUITools::f_SetImage(m_LogoImage.Get(), m_LogoImage && m_LogoImage->GetSprite()); }
  void f_UnShow() { GameUITools::f_SetImage(m_LogoImage.Get(), false); }
  void f_ShowBG() { _BG ? _BG->SetActive(true) : void(); }
  void f_UnShowBG() { _BG ? _BG->SetActive(false) : void(); }
  void f_Interactable() { _bInteractable = true; }
  void f_Disteractable() { _bInteractable = false; }

  void OnCreated() override { f_UnHover(), f_UnSelect(); }
  void OnDisabled() override { f_UnHover(); }
  static void Describe(Description<ccButton>& type);

 private:
  static void Show(Image* image, bool isShown) { image ? image->SetActive(isShown) : void(); }
  bool _bSel = false, _bInteractable = true;
};

}  // namespace vorlix
