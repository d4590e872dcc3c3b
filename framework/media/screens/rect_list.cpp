#include "framework/media/screens/rect_list.h"

#include <algorithm>
#include <utility>

namespace {

void AddPiece(SRectList& list, const SRect& piece) {
  if (!piece.IsEmpty()) list.push_back(piece);
}

// Cuts `hole` out of `rect`, which overlaps it. `rect` keeps one piece, the others go to `rest`.
void CutOut(SRect& rect, const SRect& hole, SRectList& rest) {
  const SRect r = rect;
  const SRect below{r.left, hole.bottom, r.right, r.bottom};
  const SRect right{hole.right, r.top, r.right, r.bottom};
  if (hole.left <= r.left && hole.top <= r.top) {
    if (hole.right >= r.right) {
      rect = below;
    } else {
      rect = right;
      AddPiece(rest, {r.left, hole.bottom, hole.right, r.bottom});
    }
    return;
  }
  if (hole.left <= r.left) {
    rect = {r.left, r.top, r.right, hole.top};
    AddPiece(rest, below);
    AddPiece(rest, {hole.right, hole.top, r.right, std::min(hole.bottom, r.bottom)});
    return;
  }
  rect = {r.left, r.top, hole.left, r.bottom};
  AddPiece(rest, {hole.right, std::max(hole.top, r.top), r.right, r.bottom});
  AddPiece(rest, {hole.left, hole.bottom, std::min(hole.right, r.right), r.bottom});
  AddPiece(rest, {hole.left, r.top, r.right, hole.top});
}

}  // namespace

void SubtractRectFromList(SRectList& list, const SRect& hole) {
  if (hole.IsEmpty()) return;
  SRectList rest;
  size_t kept = 0;
  for (size_t i = 0; i < list.size(); ++i) {
    SRect rect = list[i];
    if (Overlaps(rect, hole)) CutOut(rect, hole, rest);
    if (!rect.IsEmpty()) list[kept++] = rect;
  }
  list.resize(kept);
  list.insert(list.end(), rest.begin(), rest.end());
}

void AppendUnion(SRectList& list, const SRect& was, const SRect& now) {
  if (!Overlaps(was, now)) {
    AddPiece(list, was);
    AddPiece(list, now);
    return;
  }
  // Which edges of the old rectangle lie within the new one.
  bool left = now.left <= was.left && was.left < now.right;
  bool right = now.left < was.right && was.right <= now.right;
  bool top = now.top <= was.top && was.top < now.bottom;
  const bool bottom = now.top < was.bottom && was.bottom <= now.bottom;
  SRect a = was;
  SRect c = now;
  if (bottom) {
    std::swap(a, c);
    left = !left;
    right = !right;
    top = !top;
  }
  if (!top) {
    list.push_back(a);
    if (left) AddPiece(list, {c.left, c.top, a.left, c.bottom});
    if (right) AddPiece(list, {a.right, c.top, c.right, c.bottom});
    return;
  }
  if (!left && !right) {
    list.push_back(a);
    AddPiece(list, {c.left, c.top, c.right, a.top});
    return;
  }
  list.push_back(c);
  if (left && right) {
    AddPiece(list, {a.left, c.bottom, a.right, a.bottom});
  } else if (left) {
    AddPiece(list, {c.right, a.top, a.right, a.bottom});
    AddPiece(list, {a.left, c.bottom, c.right, a.bottom});
  } else {
    AddPiece(list, {a.left, a.top, c.left, a.bottom});
    AddPiece(list, {c.left, c.bottom, a.right, a.bottom});
  }
}
