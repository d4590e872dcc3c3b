#pragma once

#include <initializer_list>
#include <map>

#include "app/shell/mission_info.h"
#include "app/shell/rollover_button.h"
#include "app/shell/screen_names.h"
#include "app/shell/tpw_app.h"
#include "framework/media/screens/sob_screen.h"
#include "framework/media/sound/sound_list.h"

// What all screens have in common on which a student works: the bar of buttons that lead to the
// other activities, the panel with the state of the mission, and the guard against Caps Lock.
//
// A screen takes the parts that it wants (`SetUpNavButtons`, `SetUpMissionInfo` in its `Started`),
// and overrides the operations behind the buttons where it has to finish something first, or
// refuses. Its pool bears its name. Overrides of `Opened`, `Update` and `KeyDown` call the
// ones of this class.
class STPWScreen : public SSobScreen {
 public:
  // The ids of the buttons. kNavAll stands for all of them.
  enum NavButton : uint16_t {
    kNavLesson = 1000,
    kNavNotebook,
    kNavCharts,
    kNavPrint,
    kNavMainMenu,
    kNavRodururu,
    kNavZidoviduziDadeva,
    kNavDareZovez,
    kNavRadeduvezOrididu,
    kNavZivAdavevi,
    kNavAll,
  };

  // Where the hint of a button in the lowest row of a page lies, unless it is raised.
  static constexpr SHintPlace kHintOnButton{{SHintRule::kCentred}, {SHintRule::kBeginsAt, 0.1}};

  // The size is that of a page, over the background picture of the pool if it has one.
  STPWScreen(SScreenContainer* host, const SString& name);
  ~STPWScreen() override;

  void Opened() override;
  void Update() override;
  int KeyDown(uint8_t code, const KeyEvent& event, char ch) override;
  bool ReceiveCtrlNotify(uint16_t id, uint16_t code) override;
  std::unique_ptr<ICtrlDefaultRing> CreateDefaultRing() override;  // none: the art shows the focus

  // Adds a sound of the loaded pools; a missing one is reported and left out.
  static void AddSound(SSoundListObj& sounds, const SString& name);

 protected:
  // --- The bar. To be set up again when the mission has changed: what is enabled follows from it.
  void SetUpNavButtons(uint16_t id, int layer);
  void EnableNavButtons(uint16_t id, bool on);
  void RemoveNavButtons(uint16_t id);
  // Where the hint appears that shows the button's key.
  void SetNavHintPlace(uint16_t id, const SHintPlace& place);

  // --- What the buttons do
  virtual void GoLesson();  // asks first when the lesson is done already
  virtual void GoJournal() { GoTo(screen::kJournal); }
  virtual void GoCharts() { GoTo(screen::kCharts); }
  virtual void Print() {}
  virtual void GoMainMenu() { GoTo(screen::kMain); }
  virtual void GoRodururu() { GoTo(screen::kRodururu); }
  virtual void GoZidoviduziDadeva() { GoTo(screen::kZidoviduzi); }
  virtual void GoDareZovez();
  virtual void GoRadeduvezOrididu();
  virtual void GoZivAdavevi() { GoTo(screen::kZivAdavevi); }

  // Changes the page.
  void GoTo(const SString& screenName);

  // --- The panel: its buttons lie on `layer`, the panel up to three layers above
  void SetUpMissionInfo(int layer, bool enabled = true) {
    missionInfo_.SetUp(*this, layer, enabled);
  }
  SSobMissionInfo& GetMissionInfo() { return missionInfo_; }

  // --- For lessons and activities
  STPWApp& App() const { return STPWApp::Get(); }
  const STeacherOptionsDob& Options() const { return App().GetOptions(); }
  bool UsesLargeText() const;

  // --- Speech: one voice at a time
  // Adds the name of a key to a sentence.
  static void AddKeyName(SSoundListObj& sentence, char key);
  // Speaks a sentence instead of whatever is being said.
  static void Say(SSoundListObj& sentence);
  void Narrate(std::initializer_list<const char*> sounds) const;  // if the teacher wants a narrator
  // Says the name of a key that is due, if the student is to hear such names, unless a sentence is
  // being spoken.
  void SayKeyName(char key) const;

  void PlayEffect(const SString& sound) const;  // unless the teacher wants no sound effects

  // Marks the activity as done, for all to see, and stores what came out of it. False when that
  // couldn't be stored.
  bool RecordResult(const SActivityResult& result);
  // The lesson of the present mission is done. The scores are those of its final challenge, -1 for
  // what wasn't measured. False when they couldn't be stored.
  bool RecordLessonResult(int16_t postAccuracy, int16_t postWpm);

  bool watchesCapsLock_ = true;

 private:
  struct NavInfo;
  static const NavInfo kNavInfo[];
  bool IsNavButtonEnabled(uint16_t id) const;
  template <class Do>
  void ForNavButtons(uint16_t id, Do action);

  std::map<uint16_t, SSobRODibButton> navButtons_;
  SSobMissionInfo missionInfo_;
};
