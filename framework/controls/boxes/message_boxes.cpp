#include "framework/controls/boxes/message_boxes.h"

#include "framework/controls/boxes/message_box_screens.h"
#include "framework/media/sound/sound_interface.h"
#include "framework/platform/application.h"
#include "framework/platform/dialogs/message_box.h"
#include "framework/platform/windows/busy_pause.h"

uint16_t MessageBoxText(const SString& text, const SMsgBtnList& buttons, int16_t icon,
                        SSoundListObj& sounds) {
  // Once the program was told to end, nobody is asked any more.
  if (!TheApp()->IsRunning()) return buttons.GetCancelValue();
  const SBusyPause pause;
  TheApp()->BeginBusyCursor();
  SMsgBoxDialog dialog;
  dialog.Setup(text, buttons, icon, sounds);
  dialog.SetDefaultResult(buttons.GetCancelValue());
  TheApp()->EndBusyCursor();
  return dialog.DoModal();
}

uint16_t MessageBoxOK(const SString& text) { return MessageBoxText(text, MsgBtnsOK); }

uint16_t MessageBoxByID(STextId textId, const SMsgBtnList& buttons, int16_t icon,
                        SSoundListObj& sounds) {
  SString text;
  if (!text.LoadString(textId)) return buttons.GetCancelValue();
  return MessageBoxText(text, buttons, icon, sounds);
}

uint16_t MessageBoxOKByID(STextId textId) { return MessageBoxByID(textId, MsgBtnsOK); }

Announced AnnounceMessage(const SString& text, SSoundListObj& sounds, bool forceBox, bool stdLook) {
  if (!TheApp() || !TheApp()->IsRunning()) {
    if (!text.IsEmpty()) {
      ShowMessageBox(text, nullptr, kBoxOk);
      return Announced::kShown;
    }
    return sounds.Play() ? Announced::kPlayed : Announced::kNothing;
  }
  const SMsgBtnList buttons = MsgBtnsOK.WithFlag(stdLook);
  if (forceBox) {
    MessageBoxText(text, buttons, kInformationIcon, sounds);
    return Announced::kShownAndPlayed;
  }
  const bool canBeHeard = !sounds.IsEmpty() && SoundIsOn() && SoundGetVolume() != 0;
  if ((text.IsEmpty() || canBeHeard) && sounds.Play()) return Announced::kPlayed;
  if (text.IsEmpty()) return Announced::kNothing;
  MessageBoxText(text, buttons, kInformationIcon);
  // Sounds that can't be heard are played all the same: whoever waits for them is told that they
  // ended.
  if (!canBeHeard) sounds.Play();
  return Announced::kShown;
}

Announced AnnounceMessageByID(STextId textId, SSoundListObj& sounds, bool forceBox, bool stdLook) {
  return AnnounceMessage(textId, sounds, forceBox, stdLook);
}
