// A doubly linked list of pointers, and a pool of equal pieces of memory.
#pragma once

#include <cstddef>
#include <cstdint>
#include <memory>
#include <vector>

// The list owns its nodes, never what they point to. A node is the position in the list:
//
//   for (auto* node = list.GetHead(); node; node = node->next) Use(node->value);
template <class T>
class SPtrListOf {
 public:
  struct Node {
    Node* next;
    Node* previous;
    T* value;
  };

  SPtrListOf() = default;
  SPtrListOf(const SPtrListOf&) = delete;
  SPtrListOf& operator=(const SPtrListOf&) = delete;
  ~SPtrListOf() { RemoveAll(); }

  int32_t GetCount() const { return count_; }
  bool IsEmpty() const { return count_ == 0; }
  Node* GetHead() const { return head_; }
  Node* GetTail() const { return tail_; }

  Node* AddHead(T* value) { return Link(nullptr, head_, value); }
  Node* AddTail(T* value) { return Link(tail_, nullptr, value); }
  // Adds all values of another list, in its order.
  void AddHead(const SPtrListOf& other);
  void AddTail(const SPtrListOf& other);
  // Before no node means at the head, after no node at the tail.
  Node* InsertBefore(Node* node, T* value) {
    return node ? Link(node->previous, node, value) : AddHead(value);
  }
  Node* InsertAfter(Node* node, T* value) {
    return node ? Link(node, node->next, value) : AddTail(value);
  }

  // Null when the list is empty.
  T* RemoveHead() { return Unlink(head_); }
  T* RemoveTail() { return Unlink(tail_); }
  void RemoveAt(Node* node) { Unlink(node); }
  void RemoveAll() {
    while (head_) Unlink(head_);
  }

  // Null when there is no such node. Find searches behind `after`, or from the head.
  Node* FindIndex(int32_t index) const;
  Node* Find(const T* value, const Node* after = nullptr) const;

 private:
  Node* Link(Node* previous, Node* next, T* value);
  T* Unlink(Node* node);

  Node* head_ = nullptr;
  Node* tail_ = nullptr;
  int32_t count_ = 0;
};

using SPtrList = SPtrListOf<void>;

// Hands out pieces of memory of one size. They are taken a block at a time and go back to the
// system all together.
class SBlockPool {
 public:
  // A piece holds at least a pointer, a block at least one piece.
  SBlockPool(size_t elementSize, int32_t elementsPerBlock);
  SBlockPool(const SBlockPool&) = delete;
  SBlockPool& operator=(const SBlockPool&) = delete;

  // Null only when memory is short. The next piece is the one that was given back last, or the
  // first free one of the newest block.
  void* Take();
  void Give(void* element);

  // Adds a block of `count` pieces, or of the usual size when that is below 1.
  bool AddBlock(int32_t count = 0);
  // Makes sure that the pool has n pieces altogether, taken or free.
  bool Reserve(uint32_t n);
  // Everything that was taken is gone.
  void FreeAll();

  size_t GetElementSize() const { return elementSize_; }
  uint32_t GetBlockCount() const { return static_cast<uint32_t>(blocks_.size()); }
  uint32_t GetElementTotal() const { return total_; }

 private:
  struct FreeElement {
    FreeElement* next;
  };

  size_t elementSize_;
  int32_t elementsPerBlock_;
  std::vector<std::unique_ptr<std::byte[]>> blocks_;
  FreeElement* free_ = nullptr;
  uint32_t total_ = 0;
};

// ---------------------------------------------------------------------------------------------

template <class T>
void SPtrListOf<T>::AddHead(const SPtrListOf& other) {
  Node* const oldHead = head_;
  Node* node = other.head_;
  for (int32_t left = other.count_; left > 0; --left, node = node->next) {
    Link(oldHead ? oldHead->previous : tail_, oldHead, node->value);
  }
}

template <class T>
void SPtrListOf<T>::AddTail(const SPtrListOf& other) {
  Node* node = other.head_;
  for (int32_t left = other.count_; left > 0; --left, node = node->next) AddTail(node->value);
}

template <class T>
typename SPtrListOf<T>::Node* SPtrListOf<T>::FindIndex(int32_t index) const {
  Node* node = index >= 0 && index < count_ ? head_ : nullptr;
  while (node && index-- > 0) node = node->next;
  return node;
}

template <class T>
typename SPtrListOf<T>::Node* SPtrListOf<T>::Find(const T* value, const Node* after) const {
  Node* node = after ? after->next : head_;
  while (node && node->value != value) node = node->next;
  return node;
}

template <class T>
typename SPtrListOf<T>::Node* SPtrListOf<T>::Link(Node* previous, Node* next, T* value) {
  Node* const node = new Node{next, previous, value};
  if (previous) {
    previous->next = node;
  } else {
    head_ = node;
  }
  if (next) {
    next->previous = node;
  } else {
    tail_ = node;
  }
  ++count_;
  return node;
}

template <class T>
T* SPtrListOf<T>::Unlink(Node* node) {
  if (!node) return nullptr;
  if (node->previous) {
    node->previous->next = node->next;
  } else {
    head_ = node->next;
  }
  if (node->next) {
    node->next->previous = node->previous;
  } else {
    tail_ = node->previous;
  }
  --count_;
  T* const value = node->value;
  delete node;
  return value;
}
