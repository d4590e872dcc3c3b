#pragma once

class Builder;

// The exercises and Final Challenges of the three levels, and the tests of Dare Zovez, which are
// made of the same texts.
void BuildLessons(Builder& builder);
