#pragma once

#include <vector>

class Builder;
struct SpokenSound;

// Makes everything in the folder DAT that is text, from content/texts, and checks it: a student
// must be able to type every line with the keys of the mission, and see all of it.
void BuildTexts(Builder& builder);

// The lines that Radeduvez Orididu speaks: sound files DS<mission>_<line>, with lines from 0.
std::vector<SpokenSound> ReadDictation(Builder& builder);
