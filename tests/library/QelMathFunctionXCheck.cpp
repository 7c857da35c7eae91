// Tries functions in this program as in the one that tests the functions.
#include "platform/functions/QelMathFunctionXCheck.cpp"
