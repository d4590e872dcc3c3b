#pragma once

class Builder;

// The palette: the colours of content/art/palette.py with the table that finds the nearest one.
void BuildPalette(Builder& builder);

// The fonts of the program, under the names by which it installs them.
void CopyFonts(Builder& builder);
