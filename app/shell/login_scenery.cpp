#include "app/shell/login_scenery.h"

#include "framework/media/dat_file_manager.h"

void SLoginScenery::Show(SSobContainer* container, int personLayer) {
  const auto show = [&](SASprite& sprite, const SString& name, int layer) {
    sprite.SetAnimation(SDatFileManager::GetPoolAnimation(name, true));
    sprite.SetLayer(layer);
    sprite.SetContainer(container);
  };
  for (int i = 0; i < 13; ++i) show(things_[i], SString().Format("SPR_FLOATTHING_%d", i), 0);
  show(car_, "SPR_CAR", personLayer);
  show(driver_, "SPR_BEARDEDGUY", personLayer);
}
