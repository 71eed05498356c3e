// Values of any kind, seen as a script sees them.
#pragma once

#include "engine/base/value.h"

namespace engine {

// As `==` in a script, so a table's "__eq" has its say. Its error goes through.
bool EqualInLua(const Value& a, const Value& b);
// Of a script's sequence, or of any list that a script has handed over. Nil has none; anything else throws.
Value::List ElementsOf(const Value& list);

}  // namespace engine
