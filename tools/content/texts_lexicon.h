#pragma once

class Builder;

// The words that the Journal's spelling check knows, as DAT/SSCEAM2.CLX. The program's reader
// (app/journal/main_lexicon.h) explains the format.
void BuildLexicon(Builder& builder);
