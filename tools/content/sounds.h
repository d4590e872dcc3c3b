#pragma once

class Builder;

// Makes all sound files, XWV/*.XWV: speech, effects and music.
void BuildSounds(Builder& builder);
