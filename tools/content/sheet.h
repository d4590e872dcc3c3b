#pragma once

#include <string>

class Builder;

// A picture for people: every animation of a pool with its name, and the frame at each of its
// labels. False when there is no such pool or the picture can't be written.
bool DrawSheet(Builder& builder, const std::string& pool, const std::string& path);
