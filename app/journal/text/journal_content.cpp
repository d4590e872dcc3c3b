#include "app/journal/text/journal_content.h"

#include <algorithm>

#include "framework/platform/drawing/dib.h"

namespace {

void SerializeImage(SDataStream& stream, std::shared_ptr<SDib>& image, SJournalImages* images) {
  if (images) {
    const auto known = images->numbers.find(image.get());
    auto number =
        static_cast<uint32_t>(known == images->numbers.end() ? images->list.size() : known->second);
    Exchange(stream, number);
    if (number < images->list.size()) return void(image = images->list[number]);
  }
  if (stream.IsReading()) image = std::make_shared<SDib>();
  image->Serialize(stream);
  if (!images) return;
  images->numbers[image.get()] = images->list.size();
  images->list.push_back(image);
}

}  // namespace

void SerializePictures(SDataStream& stream, std::vector<SJournalPicture>& pictures,
                       SJournalImages* images, bool* areMissing) {
  constexpr int16_t kMissing = -1;
  auto count = areMissing && *areMissing ? kMissing : static_cast<int16_t>(pictures.size());
  Exchange(stream, count);
  if (areMissing) *areMissing = count == kMissing;
  for (int i = 0; i < count && !stream.HasError(); ++i) {
    if (stream.IsReading()) pictures.emplace_back();
    SRect& rect = pictures[i].rect;
    for (int32_t* edge : {&rect.left, &rect.top, &rect.right, &rect.bottom}) {
      auto place = static_cast<int16_t>(*edge);
      Exchange(stream, place);
      if (stream.IsReading()) *edge = place;
    }
    Exchange(stream, pictures[i].scale);
    SerializeImage(stream, pictures[i].image, images);
  }
  // Far down in a long text the places of pictures don't fit. The text must still be read.
  if (stream.IsReading())
    std::erase_if(pictures, [](const SJournalPicture& picture) { return !picture.CanBeShown(); });
}
