// The program runs here as it does in the tests, without a display or a person.
#include "tests/support/scripted_desktop.cpp"
