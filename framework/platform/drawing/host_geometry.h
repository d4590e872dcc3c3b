// Points and rectangles as the host takes and gives them. It lies below the foundation's own types,
// and so has plain ones of the same meaning.
#pragma once

#include "framework/foundation/rect.h"
#include "host/desktop/surface.h"

inline host::Point ToHost(const SPoint& point) { return {point.x, point.y}; }
inline host::Rect ToHost(const SRect& r) { return {r.left, r.top, r.right, r.bottom}; }

inline SPoint FromHost(const host::Point& point) { return {point.x, point.y}; }
inline SRect FromHost(const host::Rect& r) { return {r.left, r.top, r.right, r.bottom}; }
