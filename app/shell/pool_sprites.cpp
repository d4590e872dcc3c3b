#include "app/shell/pool_sprites.h"

#include "framework/media/pools/dat_file_manager.h"

void SetUpSprite(SASprite& sprite, const SString& animation, int layer, SSobContainer* container) {
  sprite.SetAnimation(SDatFileManager::GetPoolAnimation(animation, true));
  sprite.SetLayer(layer);
  sprite.SetContainer(container);
}

bool IsInSection(SASprite& sprite, const SString& section) {
  const SAnimation* animation = sprite.GetAnimation();
  const int first = animation ? animation->FindBeginLabel(section) : -1;
  const int frame = sprite.Player().GetFrame();
  return first >= 0 && frame >= first && frame < animation->FindEndLabel(section);
}
