#pragma once

#include <vector>

#include "framework/foundation/rect.h"

// Areas that wait: to be redrawn into a screen's port, or to be copied from there to the window.
using SRectList = std::vector<SRect>;

inline bool Overlaps(const SRect& a, const SRect& b) { return !SRect(a).Intersect(b).IsEmpty(); }

// Takes `hole` out of every rectangle of the list. What is left of a rectangle stays in its place
// or, where it falls into several pieces, goes to the end of the list. The pieces never overlap.
void SubtractRectFromList(SRectList& list, const SRect& hole);

// Adds where an object stood and where it stands now, in at most three pieces that don't overlap.
void AppendUnion(SRectList& list, const SRect& was, const SRect& now);
