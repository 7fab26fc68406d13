#include "app/editor/screen/ccButton.h"

#include "app/avatar/bicycle/BicycleAvater.h"
#include "app/avatar/stages/SR_Camera.h"
#include "app/core/VorlixSystem.h"
#include "app/core/language/ChangeLanguage.h"
#include "app/core/language/LanguageManager.h"
#include "app/core/resources/VorlixResource.h"
#include "engine/base/Log.h"

namespace vorlix {

// ---- Setters

bool GameUITools::f_SetImage(Image* image, bool isOn) {
  if (image) image->SetEnabled(isOn);
  return image;
}

bool GameUITools::f_SetImage(Image* image, Sprite sprite) {
  if (image) image->SetSprite(std::move(sprite));
  return image;
}

bool GameUITools::f_SetImageRay(Image* image, bool isOn) {
  if (image) image->SetCatchesPointer(isOn);
  return image;
}

bool GameUITools::f_SetText(Text* text, const std::string& value) {
  if (!text) return false;
  const bool isKey = LanguageManager::Instance().ContainKey(value);
  if (isKey || text->Get<ChangeLanguage>()) {
    auto& language = text->GetObject().GetOrAdd<ChangeLanguage>();
    language.KeepsText = !isKey;
    if (isKey) language.SetKey(value);
  }
  if (!isKey) text->SetText(value);
  return true;
}

void GameUITools::f_SetSRCamera(RoamingCamera* camera, Object* target, const Object* tParameter) {
  if (!target) return Log::Info("SR_Camera_Target為空！");
  if (!camera) return Log::Error("主攝影機未設置SR_Camera組件");
  camera->SetTarget(*target, tParameter);
}

// ---- Pictures

ItemPicture ItemPicture::Find(const std::string& name) {
  if (name.empty()) return {};
  if (name.find_first_not_of("0123456789-") == name.npos)
    return {Sprites::Find("circle"), BicycleAvaterPart::GenHueColor(name)};
  // Whatever the tables name lies in a bundle of its own.
  const char* source = name.starts_with("img_") ? "AvatarDesign" : "Texture";
  const auto picture = VorlixSystem::Resource ? VorlixSystem::Resource->GetTexture(name, source) : nullptr;
  return {picture ? Sprite(picture) : Sprite(), {}};
}

// ---- The button

void ccButton::f_Init(const std::string& text, bool hasHover) {
  f_UnHover(), f_UnSelect();
  if (hasHover) ccUIEventListener::Get(GetObject()).f_RegHover({this, &ccButton::CallBack_OnHaver});
  f_InitText(text);
}

void ccButton::f_Init(const ItemPicture& picture) {
  if (!GameUITools::f_SetImage(m_LogoImage.Get(), picture.sprite)) return;
  m_LogoImage->SetColour(picture.colour);
  f_Show();  // without a picture there would be a plain area
}

void ccButton::CallBack_OnHaver(Object&, const ccData& isOver, const ccData&) {
  const bool* over = isOver.As<bool>();
  if (_bInteractable) Show(m_HoverImage.Get(), over && *over);
}

void ccButton::Describe(Description<ccButton>& type) { type.Offers<&ccButton::IsSelected, &ccButton::f_GetText>(); }
static const Registered<ccButton> registered;

}  // namespace vorlix
