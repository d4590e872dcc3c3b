#include "app/pages/login_scenery.h"

#include "app/shell/pool_sprites.h"

void SLoginScenery::Show(SSobContainer* container, int personLayer) {
  for (int i = 0; i < 13; ++i) {
    SetUpSprite(things_[i], SString().Format("SPR_FLOATTHING_%d", i), 0, container);
  }
  SetUpSprite(car_, "SPR_CAR", personLayer, container);
  SetUpSprite(driver_, "SPR_BEARDEDGUY", personLayer, container);
}
