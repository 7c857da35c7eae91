#pragma once

// Marks what other libraries may use. Everything else stays hidden in the library that defines it. Classes
// that are thrown or cast across libraries need it too: hidden type information can't be caught by class.
#define QEL_EXPORT __attribute__((visibility("default")))
