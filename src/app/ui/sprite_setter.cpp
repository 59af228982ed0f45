/*
 * Puts a sprite from a list on an image and remembers the choice. Choosing by number also shows or
 * hides the object; choosing by name leaves that as it is.
 */
#include "app/ui/sprite_setter.h"

#include "engine/content/assets.h"
#include "engine/ui/image.h"

namespace client {

FIELDS(SpriteSetter, _targetImage, _sprites, _spriteName, _index)

Ref<Sprite> SpriteSetter::GetSpriteByName(std::string_view spriteName) const {
  for (const Ref<Sprite>& sprite : _sprites)
    if (sprite && sprite->name == spriteName) return sprite;
  return {};
}

void SpriteSetter::Set(std::string_view spriteName) {
  Ref<Sprite> sprite = GetSpriteByName(spriteName);
  _spriteName = sprite ? spriteName : std::string_view();
  // An unknown name also gives 0, with an empty name and no sprite.
  _index = sprite ? static_cast<int>(std::ranges::find(_sprites, sprite) - _sprites.begin()) : 0;
  _targetImage->sprite = sprite;
}

void SpriteSetter::Set(int index) {
  bool has = index >= 0 && index < Length();
  if (!has) _spriteName.clear();
  _index = has ? index : 0;
  // With three sprites, 5 falls back to sprite 0 on a hidden object. GetSprite throws on an empty
  // list, hence the test.
  _targetImage->sprite = _sprites.empty() ? Ref<Sprite>() : GetSprite(_index);
  object->SetActive(has);
}

void SpriteSetter::SetBackCard(Ref<Sprite> sprite) { _targetImage->sprite = sprite; }

}  // namespace client
