#include "framework/media/pools/dat_parser.h"

#include <algorithm>
#include <limits>

#include "framework/foundation/data_stream.h"
#include "framework/media/pools/dat_line.h"

namespace {

constexpr int kMaxName = 80;
constexpr int kMaxSource = 16;

bool IsResourceKind(char letter) { return letter == 'R' || letter == 'r'; }

}  // namespace

int TakeResourceId(SString& source) {
  const int parenthesis = source.Find('(');
  if (parenthesis < 0) return 0;
  int32_t id = 0;
  source.Mid(parenthesis + 1).ToLong(&id);  // also of "12)"
  source = source.Left(parenthesis);
  return static_cast<int16_t>(id);
}

SDatParser::SDatParser(SDataStream& stream, const SString& fileName, int framesPerSecond,
                       bool binary)
    : stream_(stream),
      fileName_(fileName),
      frameDuration_((1000 + framesPerSecond / 2) / framesPerSecond),
      binary_(binary) {}

bool SDatParser::ReadRecord() {
  if (error_.IsEmpty() && (binary_ ? ReadBinaryRecord() : ReadTextRecord())) return true;
  CloseAnimation();
  return false;
}

void SDatParser::StartAnimation(const SString& name, int flags) {
  inAnimation_ = true;
  Animation({name, flags & 7, (flags & 8) != 0});
}

void SDatParser::CloseAnimation() {
  if (inAnimation_) EndAnimation();
  inAnimation_ = false;
}

// --- Text: one record a line

bool SDatParser::ReadTextRecord() {
  SDatLine line({}, fileName_);
  if (!SDatLine::Read(stream_, fileName_, line)) return false;

  if (line.Is("DIB")) {
    CloseAnimation();
    SDatDib dib;
    dib.name = line.Text(kMaxName);
    dib.source = line.Text(kMaxSource);
    dib.transparentIndex = line.Number(-1, 255);
    dib.preload = line.Number(0, 1) != 0;
    dib.resourceFile = line.OptionalNumber(1, 2, 1);
    if (line.Finish()) Dib(dib);
  } else if (line.Is("SOUND")) {
    CloseAnimation();
    SDatSound sound;
    sound.name = line.Text(kMaxName);
    sound.source = line.Text(kMaxSource);
    const SString kind = line.Text(8);
    sound.isResource = !kind.IsEmpty() && IsResourceKind(kind[0]);
    sound.channel = line.OptionalNumber(-128, 127, 1);
    if (line.Finish()) Sound(sound);
  } else if (line.Is("ANIMATION")) {
    CloseAnimation();
    const SString name = line.Text(kMaxName);
    const int flags = line.Number(0, 100);
    if (line.Finish()) StartAnimation(name, flags);
  } else if (line.Is("FRAME")) {
    ReadTextFrame(line);
  } else if (line.Is("BEGIN") || line.Is("END")) {
    const SString label = line.Text(kMaxName);
    if (!inAnimation_) {
      line.Fail(
          SString().Format("Error: [%s] \"%s\" with no animation!", fileName_, line.GetKeyword()));
    }
    if (line.Finish()) line.Is("BEGIN") ? BeginLabel(label, -1) : EndLabel(label, -1);
  } else {
    line.Fail(SString().Format("Error: [%s] unknown or unexpected token \"%s\":\r       \"%s\"",
                               fileName_, line.GetKeyword(), line.GetText()));
  }
  error_ = line.GetError();
  return error_.IsEmpty();
}

void SDatParser::ReadTextFrame(SDatLine& line) {
  constexpr int kMin = std::numeric_limits<int16_t>::min();
  constexpr int kMax = std::numeric_limits<int16_t>::max();
  SDatFrame frame;
  frame.picture = line.Text(kMaxName);
  frame.duration =
      line.Number(std::numeric_limits<int32_t>::min(), std::numeric_limits<int32_t>::max());
  frame.x = line.Number(kMin, kMax);
  frame.y = line.Number(kMin, kMax);
  frame.nextLabel = line.Text(kMaxName);
  frame.sound = line.Text(kMaxName);
  frame.continuousSound = line.Number(0, 1) != 0;
  frame.drawLevel = static_cast<uint8_t>(line.OptionalNumber(0, 100, 100) * 255 / 100);
  if (frame.duration < 0) {  // so many frames at the pool's rate
    const int64_t duration = -int64_t{frame.duration} * frameDuration_;
    frame.duration =
        static_cast<int>(std::min<int64_t>(duration, std::numeric_limits<int32_t>::max()));
  }
  if (line.Finish() && inAnimation_) Frame(frame);
}

// --- Binary: a letter, then its values

bool SDatParser::AtEnd() const {
  return stream_.HasError() || stream_.GetSource().GetPosition() >= stream_.GetSource().GetSize();
}

bool SDatParser::ReadBinaryRecord() {
  if (AtEnd()) return false;
  char tag = 0;
  stream_.ReadValue(&tag);
  if (tag == 'D') {
    CloseAnimation();
    SDatDib dib;
    int16_t transparentIndex = -1;
    uint8_t preload = 0;
    uint8_t resourceFile = 1;
    stream_.ReadString(&dib.name);
    stream_.ReadString(&dib.source);
    stream_.ReadValue(&transparentIndex);
    stream_.ReadValue(&preload);
    if (stream_.ReadValue(&resourceFile)) {
      dib.transparentIndex = transparentIndex;
      dib.preload = preload != 0;
      dib.resourceFile = resourceFile;
      Dib(dib);
    }
  } else if (tag == 'S') {
    CloseAnimation();
    SDatSound sound;
    char kind = 0;
    int8_t channel = 0;
    stream_.ReadString(&sound.name);
    stream_.ReadString(&sound.source);
    stream_.ReadValue(&kind);
    if (stream_.ReadValue(&channel)) {
      sound.isResource = IsResourceKind(kind);
      sound.channel = channel;
      Sound(sound);
    }
  } else if (tag == 'A') {
    CloseAnimation();
    SString name;
    uint16_t flags = 0;
    uint16_t capacity = 0;  // the table grows as it needs
    stream_.ReadString(&name);
    stream_.ReadValue(&flags);
    if (stream_.ReadValue(&capacity)) StartAnimation(name, flags);
  } else if (tag == 'F') {
    ReadBinaryFrame();
  } else if (tag == 'B' || tag == 'E') {
    ReadBinaryLabels(tag == 'B');
  } else {
    error_.Format("Error: [%s] Invalid keyword '%c'", fileName_, tag);
    return false;
  }
  if (stream_.HasError()) {
    error_.Format("Error: [%s] The file ends within a record.", fileName_);
  }
  return error_.IsEmpty();
}

void SDatParser::ReadBinaryFrame() {
  SDatFrame frame;
  int32_t duration = 0;
  int16_t x = 0;
  int16_t y = 0;
  int16_t next = -1;
  uint8_t continuousSound = 0;
  uint8_t unloadAfter = 0;
  stream_.ReadString(&frame.picture);
  stream_.ReadValue(&duration);
  stream_.ReadValue(&x);
  stream_.ReadValue(&y);
  stream_.ReadValue(&next);
  stream_.ReadString(&frame.sound);
  stream_.ReadValue(&continuousSound);
  stream_.ReadValue(&unloadAfter);
  // A letter follows, or a draw level, which is below 256 and so begins with 0.
  if (!AtEnd() && stream_.GetSource().PeekByte() == 0) {
    uint16_t level = 0;
    stream_.ReadValue(&level);
    frame.drawLevel = static_cast<uint8_t>(level);
  }
  if (stream_.HasError() || !inAnimation_) return;
  frame.duration = duration;
  frame.x = x;
  frame.y = y;
  frame.next = next;
  frame.continuousSound = continuousSound != 0;
  frame.unloadAfter = unloadAfter != 0;
  Frame(frame);
}

void SDatParser::ReadBinaryLabels(bool begin) {
  uint16_t count = 0;
  stream_.ReadValue(&count);
  for (int i = 0; i < count && !stream_.HasError(); ++i) {
    SString label;
    uint16_t frame = 0;
    stream_.ReadString(&label);
    if (!stream_.ReadValue(&frame) || !inAnimation_) continue;
    begin ? BeginLabel(label, frame) : EndLabel(label, frame);
  }
}
