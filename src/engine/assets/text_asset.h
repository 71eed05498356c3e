// A file that is taken as it is: tables, scripts, settings.
#pragma once

#include <cstdint>
#include <memory>
#include <string>
#include <vector>

#include "engine/assets/asset.h"
#include "engine/files/file.h"

namespace engine {

class TextAsset final : public Asset {
 public:
    explicit TextAsset(std::vector<uint8_t> bytes)
        : Bytes(std::make_shared<const std::vector<uint8_t>>(std::move(bytes))) {}

    std::string Text() const { return DecodeText(*Bytes); }
    // The bytes as they stand in the file. Whoever holds the pointer keeps them, also when the asset is gone.
    const std::shared_ptr<const std::vector<uint8_t>> Bytes;
};

}  // namespace engine
