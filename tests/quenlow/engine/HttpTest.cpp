#include "engine/Http.h"
#include "Stage.h"

#include <gtest/gtest.h>

namespace Quenlow {

namespace {

TEST(Http, TalksOnlyToSafeAddresses) {
    Stage stage;
    const struct {
        const char* address;
        bool isSafe;
    } cases[] = {
        {"https://hub.example.invalid/a", true}, {"http://localhost:1/a", true},
        {"http://127.0.0.1:1/a", true},          {"http://[::1]:1/a", true},
        {"http://hub.example.invalid/a", false}, {"http://127.0.0.1.example.invalid/a", false},
        {"file:///etc/hostname", false},         {"", false},
    };
    for (const auto& [address, isSafe] : cases) {
        const Ref<Engine::HttpRequest> request = Make<Engine::HttpRequest>(QUrl(address), Engine::HttpForm());
        EXPECT_EQ(request->State() == Engine::HttpRequest::Outcome::Running, isSafe) << address;
    }
}

}

}
