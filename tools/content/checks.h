#pragma once

class Builder;

// Looks at the finished pools with the program's own readers: whether each is sound in itself, and
// whether it has every name and label of content/names.txt, so that no screen waits for ever.
void CheckPools(Builder& builder);

// Whether each sound file can be heard, and speech lasts as long as its words need.
void CheckSounds(Builder& builder);
