// Values of any kind, seen as a script sees them.
#pragma once

#include "engine/base/value.h"

namespace engine {

// Compares as `==` in a script does, so a table's "__eq" has its say, and its error goes through.
bool EqualInLua(const Value& a, const Value& b);
// The elements of a script's sequence, or of any list that a script has handed over. Nil has none; anything else
// throws.
Value::List ElementsOf(const Value& list);

}  // namespace engine
