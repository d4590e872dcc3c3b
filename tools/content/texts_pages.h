#pragma once

class Builder;

// Help pages and credits. Their sources are plain text:
//
//   = Heading
//   A paragraph with a *strong* word. It ends at an empty line.
//
//   - an item of a list
//   ~
//   The next page of the same help.
void BuildPages(Builder& builder);
