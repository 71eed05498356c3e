#include "engine/base/round.h"

#include <gtest/gtest.h>

using engine::Round;

namespace {

struct Asker : engine::Referable {
    // A component ends like this: before its memory is free.
    void Die() { CutReferences(); }

    Round Request{this};
};

struct Plain {
    Round Request{this};
};

}  // namespace

TEST(Round, AnAnswerIsWantedUntilItsAskerAsksAnewGivesUpOrIsGone) {
    auto asker = std::make_unique<Asker>();
    Round& request = asker->Request;
    EXPECT_FALSE(Round::Ticket());
    EXPECT_FALSE(request);
    auto first = request.Begin();
    EXPECT_TRUE(first && request);
    auto second = request.Begin();
    EXPECT_TRUE(!first && second);
    request.End();
    EXPECT_FALSE(second || request);

    auto third = request.Begin();
    asker->Die();
    EXPECT_FALSE(third);

    auto plain = std::make_unique<Plain>();
    auto fourth = plain->Request.Begin();
    EXPECT_TRUE(fourth);
    plain = nullptr;
    EXPECT_FALSE(fourth);
}

TEST(Round, AnswersThatAreWantedSideBySideBecomeStaleTogether) {
    Asker asker;
    auto one = asker.Request.Join(), other = asker.Request.Join();
    EXPECT_TRUE(one && other);
    asker.Request.End();
    EXPECT_FALSE(one || other);
    EXPECT_TRUE(asker.Request.Join());
}
