/*
 * Checks which addresses a request starts for, and how it hands over long answers from a script
 * server. A request starts when it is made, so its state is read at once or in a loop that
 * processes events and takes each piece.
 */
#include "engine/Http.h"
#include "Stage.h"
#include "hub/ScriptServer.h"

#include <gtest/gtest.h>

#include <QCoreApplication>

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
    // No events run between making a request and reading its state, so a refused address must have
    // left Running by then. 127.0.0.1.example.invalid only begins like the address of this
    // computer.
    for (const auto& [address, isSafe] : cases) {
        const Ref<Engine::HttpRequest> request = Make<Engine::HttpRequest>(QUrl(address), Engine::HttpForm());
        EXPECT_EQ(request->State() == Engine::HttpRequest::Outcome::Running, isSafe) << address;
    }
}

TEST(Http, TakesLongAnswersBitByBitAndEndlessOnesNotAtAll) {
    using Outcome = Engine::HttpRequest::Outcome;
    constexpr qsizetype MB = 1024 * 1024;
    const struct {
        qsizetype size;
        bool isFile;
        Outcome outcome;
    } cases[] = {
        {5 * MB, false, Outcome::Success}, {70 * MB, false, Outcome::NetworkError}, {70 * MB, true, Outcome::Success}};
    for (const auto& [size, isFile, outcome] : cases) {
        Stage stage;
        const ScriptServer server([size = size](const auto&) { return ScriptServer::Answer{QByteArray(size, 'a')}; });
        const Ref<Engine::HttpRequest> request = Make<Engine::HttpRequest>(QUrl(server.Address()));
        if (isFile)
            request->AllowAnyLength();
        qsizetype taken = 0, most = 0;
        // The loop ends with Running, so success may not be reported before the last piece has
        // been taken.
        while (request->State() == Outcome::Running) {
            QCoreApplication::processEvents();
            if (!request->HasNews())
                continue;
            const qsizetype piece = request->Take().size();
            taken += piece;
            most = std::max(most, piece);
        }
        EXPECT_EQ(request->State(), outcome) << size;
        EXPECT_LE(most, MB);
        // The 70 MB answer that fails must also have stopped short of its size.
        EXPECT_EQ(taken == size, outcome == Outcome::Success);
    }
}

}

}
