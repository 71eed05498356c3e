#pragma once

#include <cstdint>
#include <memory>
#include <vector>

#include "engine/maths/vectors.h"
#include "tables/kinds/hit_effect.h"

class ByteBuffer;

// The hits of one kind of damage that the client has worked out and has yet to tell the server.
struct CCTOSUseUpDataSkillDamage {
    struct Hit {
        int CRID = 0;
        float Damage = 0;
        bool IsCritical = false;
        ENUM_HIT_EFFECT Effect = ENUM_HIT_EFFECT::TYPE_NONE;
        // The rolls let the server check a critical hit. All other hits have a critical roll of 0.
        float DamageRoll = 0, CriticalRoll = 0;
        // The x and z where the target ends up; the lowest float where it stays.
        engine::Vector2 Landing;
    };
    static constexpr size_t MaxHits = 8;

    // Hits beyond MaxHits are lost, since a message holds no more.
    void Add(const Hit& hit);
    // The message is empty without hits.
    std::shared_ptr<ByteBuffer> MakeUseSkillDamageCmd() const;

    int m_dwSkillIndex = 0;
    int m_dwSkillDamageID = 0;
    std::vector<Hit> Hits;
};
