#pragma once

namespace client {

// Shows one of its sprites on an image, by number or name.
class SpriteSetter : public Component {
  COMPONENT(SpriteSetter, Component)
 public:
  Ref<Image> _targetImage;
  std::vector<Ref<Sprite>> _sprites;
  std::string _spriteName;  // the one set by name last
  int _index = 0;           // of the one that is shown

  int Length() const { return static_cast<int>(_sprites.size()); }
  Ref<Sprite> GetSprite(int iIndex) const { return _sprites.at(iIndex); }
  Ref<Sprite> GetSpriteByName(std::string_view spriteName) const;  // none if there is none
  void Set(std::string_view spriteName);
  void Set(int index);  // a number that it has not hides its object
  void SetBackCard(Ref<Sprite> sprite);
};

}  // namespace client
