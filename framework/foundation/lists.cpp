#include "framework/foundation/lists.h"

#include <algorithm>
#include <new>

SBlockPool::SBlockPool(size_t elementSize, int32_t elementsPerBlock)
    : elementSize_(std::max(elementSize, sizeof(FreeElement))),
      elementsPerBlock_(std::max(elementsPerBlock, 1)) {
  // Every piece is aligned like the block's start.
  constexpr size_t kAlignment = alignof(FreeElement);
  elementSize_ = (elementSize_ + kAlignment - 1) / kAlignment * kAlignment;
}

void* SBlockPool::Take() {
  if (!free_ && !AddBlock()) return nullptr;
  FreeElement* const element = free_;
  free_ = element->next;
  return element;
}

void SBlockPool::Give(void* element) { free_ = new (element) FreeElement{free_}; }

bool SBlockPool::AddBlock(int32_t count) {
  if (count < 1) count = elementsPerBlock_;
  std::unique_ptr<std::byte[]> block(new (std::nothrow) std::byte[count * elementSize_]);
  if (!block) return false;
  for (int32_t i = count - 1; i >= 0; --i) Give(&block[i * elementSize_]);
  blocks_.push_back(std::move(block));
  total_ += static_cast<uint32_t>(count);
  return true;
}

bool SBlockPool::Reserve(uint32_t n) {
  if (total_ >= n) return true;
  const uint32_t step = static_cast<uint32_t>(elementsPerBlock_);
  return AddBlock(static_cast<int32_t>((n + step - 1) / step * step));
}

void SBlockPool::FreeAll() {
  blocks_.clear();
  free_ = nullptr;
  total_ = 0;
}
