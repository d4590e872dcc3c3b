#pragma once

class Builder;

// The words, stars, places, facts and dictations of the five activities.
void BuildActivityTexts(Builder& builder);
