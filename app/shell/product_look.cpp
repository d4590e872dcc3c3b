#include "app/shell/product_look.h"

#include "app/shell/box_controls.h"
#include "framework/controls/boxes/message_box_screens.h"
#include "framework/controls/standard/draw_frame.h"
#include "framework/controls/standard/std_controls.h"
#include "framework/media/pools/media_host.h"
#include "framework/platform/drawing/palette.h"
#include "maker/application/orb_app.h"

namespace {

SFontRecord gFonts[] = {
    {0, kProductFace, "arialorb", ""}, {-1, kProductFace, "arialbor", ""},  // bold
};

}  // namespace

std::span<const SFontRecord> GetProductFonts() {
  for (SFontRecord& font : gFonts) font.filePath = MediaPath("FONT", font.fileName, ".ttf");
  return gFonts;
}

SProductLook::SProductLook(SOrbApp& app) {
  app.SetInterfaceFont(interfaceFont_);
  gCtrlTextColor = kWhite;
  gMsgBoxStyle.fontFace = kProductFace;
  gMsgBoxStyle.fontSize = 18;
  gMsgBoxStyle.fontStyle = kBold;
  gMsgBoxStyle.textColor = kWhite;
  gMsgBoxStyle.fillColor = 0xAA002A;
  const auto frame = std::make_shared<SDrawFrame3D>();
  frame->SetWidths(6, 2, 0);
  frame->SetColors(0x9E4880, 0x7F1F1E, 0xFFB096);
  gMsgBoxStyle.frame = frame;
  gMsgBoxStyle.buttonDownSound.Empty();
  gMsgBoxStyle.buttonUpSound.Empty();
  gMsgBoxStyle.makeButton = [] { return std::make_shared<SBoxButton>(); };
}

SProductLook::~SProductLook() {
  gMsgBoxStyle = {};
  gCtrlTextColor = kBlack;
}
