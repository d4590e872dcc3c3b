// A window's controls as a stream, with their radio groups and links:
//
//   version 0x100, number of controls, one record for each control (its kind and what it writes);
//   for each radio group its index and those of its buttons; for each control with links its index
//   and the links. Both lists end with 0xFFFF, which also stands for "no control" inside them.
#pragma once

#include <memory>
#include <vector>

class ICtrlFactory;
class IControl;
class SDataStream;

bool WriteCtrlLayout(SDataStream& stream, const std::vector<IControl*>& controls);

// The controls in the order of the stream, not attached to anything. Empty when the stream is
// damaged or names a kind that the factory can't make.
bool ReadCtrlLayout(SDataStream& stream, ICtrlFactory& factory,
                    std::vector<std::unique_ptr<IControl>>& controls);
