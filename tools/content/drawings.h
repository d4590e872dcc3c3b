#pragma once

class Builder;

// Runs the drawing scripts content/art/pools/*.py, all at once. A script runs again only when it or
// a module that the scripts share has changed.
void DrawPictures(Builder& builder);

// Puts the drawn pools into the result: DAT/<POOL>.DAT as it is, and the pictures of each in a
// container of its own, XRS/<POOL>.xrs.
void PackPools(Builder& builder);
