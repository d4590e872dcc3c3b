#pragma once

class Builder;

// Warm-up, new keys, checkpoint and Power Booster.
void BuildDrills(Builder& builder);
