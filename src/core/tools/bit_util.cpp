#include "core/tools/bit_util.h"

#include "core/logger.h"

void BitUtil::Print(uint32_t value) {
    Logger::Log(fmt::format("{}:{:b}", value, value));
}
