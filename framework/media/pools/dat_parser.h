#pragma once

#include <cstdint>

#include "framework/foundation/string.h"

class SDataStream;

// What the records of a pool file say. A source is the name of a resource or file, or "(12)" for
// the resource with that id.
struct SDatDib {
  SString name;
  SString source;
  int transparentIndex = -1;
  bool preload = false;
  int resourceFile = 1;  // or 2
};

struct SDatSound {
  SString name;
  SString source;
  bool isResource = false;
  int channel = 1;  // -1: any
};

struct SDatAnimation {
  SString name;
  int loopMode = 0;
  bool markLastUses = false;  // pictures are unloaded after the last frame that shows them
};

struct SDatFrame {
  SString picture;
  int duration = 0;  // milliseconds
  int x = 0;
  int y = 0;
  SString nextLabel;  // in text files; "-" for none
  int next = -1;      // in binary files
  SString sound;      // "-" for none
  bool continuousSound = false;
  bool unloadAfter = false;
  uint8_t drawLevel = 255;
};

// The number in parentheses, 0 without one. The source is left without it.
int TakeResourceId(SString& source);

// Reads the records of a pool file, written as text or in binary, and hands each to its operation.
// The first fault ends the reading.
class SDatParser {
 public:
  // The stream stands behind the header. `fileName` is the one for messages.
  SDatParser(SDataStream& stream, const SString& fileName, int framesPerSecond, bool binary);
  virtual ~SDatParser() = default;
  SDatParser(const SDatParser&) = delete;
  SDatParser& operator=(const SDatParser&) = delete;

  // Reads one record. False when there is none left, or after a fault.
  bool ReadRecord();
  const SString& GetError() const { return error_; }

 protected:
  virtual void Dib(const SDatDib&) {}
  virtual void Sound(const SDatSound&) {}
  // What follows up to `EndAnimation` belongs to this animation.
  virtual void Animation(const SDatAnimation&) {}
  virtual void Frame(const SDatFrame&) {}
  // Frame -1 is the one that is added next.
  virtual void BeginLabel(const SString& /*label*/, int /*frame*/) {}
  virtual void EndLabel(const SString& /*label*/, int /*frame*/) {}
  virtual void EndAnimation() {}

 private:
  bool ReadTextRecord();
  bool ReadBinaryRecord();
  void ReadTextFrame(class SDatLine& line);
  void ReadBinaryFrame();
  void ReadBinaryLabels(bool begin);
  void StartAnimation(const SString& name, int flags);
  void CloseAnimation();
  bool AtEnd() const;

  SDataStream& stream_;
  const SString fileName_;
  const int frameDuration_;  // milliseconds
  const bool binary_;
  bool inAnimation_ = false;
  SString error_;
};
