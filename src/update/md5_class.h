#pragma once

#include <string>

#include "engine/base/codecs.h"

// MD5 digests as 32 hexadecimal digits in capitals.
class CMd5Class {
 public:
    static std::string Encrypt(const std::string& str) { return engine::UpperHex(engine::Md5(str)); }
    static std::string GetHashForFile(const std::string& filename) {
        return engine::UpperHex(engine::Md5OfFile(filename));
    }
};
