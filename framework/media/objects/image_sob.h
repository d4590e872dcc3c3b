// Images that several screen objects can share, and the object that shows one.
#pragma once

#include <memory>

#include "framework/foundation/color.h"
#include "framework/media/objects/sob.h"

class SDib;
class SDrawObj;

class SImage {
 public:
  static constexpr int32_t kNoSize = 32767;  // fits any bounds

  virtual ~SImage() = default;
  virtual SSize GetSize() const { return {kNoSize, kNoSize}; }
  virtual void Draw(SDrawObj& port, const SRect& clip, const SRect& bounds) = 0;
};

using SImageRef = std::shared_ptr<SImage>;

class SFillImage : public SImage {
 public:
  explicit SFillImage(SColor color) : color_(color) {}
  void Draw(SDrawObj& port, const SRect& clip, const SRect& bounds) override;

 private:
  const SColor color_;
};

// A picture, repeated until it fills the bounds. Pictures of a media pool are only borrowed: pass
// them with a deleter that does nothing (see `BorrowPicture`).
class SDibImage : public SImage {
 public:
  explicit SDibImage(std::shared_ptr<SDib> picture = nullptr) : picture_(std::move(picture)) {}
  void SetDib(std::shared_ptr<SDib> picture) { picture_ = std::move(picture); }
  void Draw(SDrawObj& port, const SRect& clip, const SRect& bounds) override;

 protected:
  std::shared_ptr<SDib> picture_;
};

// A picture of which the middle is shown when it is larger than the bounds.
class SCenteredDibImage : public SDibImage {
 public:
  using SDibImage::SDibImage;
  SSize GetSize() const override;
  void Draw(SDrawObj& port, const SRect& clip, const SRect& bounds) override;
};

// For a picture that somebody else owns and keeps for long enough.
std::shared_ptr<SDib> BorrowPicture(SDib* picture);

class SImageSob : public SSob {
 public:
  explicit SImageSob(SImageRef image = nullptr) : image_(std::move(image)) {}

  void SetBounds(const SRect& rect) { Change(bounds_, rect); }
  void SetImage(SImageRef image);
  SSize GetImageSize() const;

  void Draw(const SRect& area, SScreenPort& port) override;

 private:
  SImageRef image_;
};
