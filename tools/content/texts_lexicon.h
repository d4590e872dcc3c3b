#pragma once

class Builder;

// The words that the Journal's spelling check knows, as DAT/SSCEAM2.CLX, and what sounds alike, as
// DAT/SOUNDS.CLX. The program's reader (app/journal/spelling/main_lexicon.h) explains the formats.
void BuildLexicon(Builder& builder);
