/*
 * Plays both the search service and the host of the pictures with a ScriptServer, and checks what
 * the dialog asks for and shows. The environment variables lead the dialog to this server and give
 * it two keys. Searches are answered with whatever Find or a test has put into the answer, while
 * pictures are painted on the spot. The requests are recorded in lists, and the tests wait until
 * these have grown.
 */
#include "users/ImageWebSearch.h"
#include "Network.h"
#include "controls/DialogTest.h"
#include "hub/ScriptServer.h"
#include "resources/SpriteResource.h"

#include <QBuffer>
#include <QJsonArray>
#include <QJsonDocument>
#include <QJsonObject>

namespace Quenlow {

namespace {

QByteArray Square(int number) {
    QImage square(60, 60, QImage::Format_RGB32);
    // Steps of 11 degrees keep 32 pictures apart: number 31 gets the hue 341, still below 360.
    square.fill(QColor::fromHsv(number * 11 % 360, 160, 220));
    QBuffer file;
    square.save(&file, "PNG");
    return file.data();
}

/// A service that finds coloured squares.
struct ImageWebSearchTest : DialogTest {
    ImageWebSearchTest() {
        qputenv("KOPARI_IMAGE_SEARCH", server.Address().toUtf8());
        qputenv("KOPARI_IMAGE_SEARCH_KEY_1", "first");
        qputenv("KOPARI_IMAGE_SEARCH_KEY_2", "second");
    }
    ~ImageWebSearchTest() override {
        for (const char* name : {"KOPARI_IMAGE_SEARCH", "KOPARI_IMAGE_SEARCH_KEY_1", "KOPARI_IMAGE_SEARCH_KEY_2"})
            qunsetenv(name);
    }

    ScriptServer::Answer Answer(ScriptServer::Form form) {
        const QString path = form[""];
        if (path.startsWith("/bing")) {
            searches += path;
            EXPECT_TRUE(server.Head().contains("content-type: application/json\r\n")) << server.Head().data();
            keys += server.Head().contains("key: first") ? "first" : "second";
            return answer;
        }
        asked += path;
        // "/small/4" splits at the slashes into nothing, "small" and "4", so section 2 is the
        // number. The small 4 is answered with text that is no picture, and the dialog has to ask
        // for "/large/4". Number 0 fails both ways, as its large one is a 404.
        const int number = path.section('/', 2).toInt();
        // Of every fourth picture there is only the large one, and of the first one nothing.
        return path.startsWith("/small") && number % 4 == 0 ? ScriptServer::Answer{"no picture"}
               : number == 0                                ? ScriptServer::Answer{{}, 404}
                                                            : ScriptServer::Answer{Square(number)};
    }
    // Only prepares the answer, so it has to be called before the search is sent. There may be
    // more matches than pictures, as the pages are counted from the matches.
    void Find(int pictures, int matches) {
        QJsonArray found;
        for (int i = 0; i < pictures; ++i)
            found += QJsonObject{{"thumbnailUrl", server.Address() + "/small/" + QString::number(i)},
                                 {"contentUrl", server.Address() + "/large/" + QString::number(i)}};
        answer = {QJsonDocument(QJsonObject{{"totalEstimatedMatches", matches}, {"value", found}}).toJson()};
    }
    bool Wait(const std::function<bool()>& holds) { return RunWithNetwork(stage, holds); }

    ScriptServer server{[this](const ScriptServer::Form& form) { return Answer(form); }};
    ScriptServer::Answer answer;
    QStringList searches, keys, asked;
};

}

TEST_F(ImageWebSearchTest, FindsPictures) {
    Find(32, 70);
    const Ref<ImageWebSearch> dialog = Make<ImageWebSearch>(*window, "cats & dogs=2");
    Ref<SpriteResource> chosen;
    dialog->Chosen.Add(page, [&](SpriteResource& picture) { chosen = &picture; });
    ASSERT_TRUE(Wait([&] { return asked.contains("/small/31"); }));
    stage.Run(1s);
    stage.Save("image-search.png");
    EXPECT_TRUE(stage.Shows("Page 1 of 3"));
    // 32 small ones, and the large ones of 0, 4, 8 and so on up to 28, which are 8.
    EXPECT_EQ(asked.size(), 32 + 8);
    EXPECT_EQ(searches.back(), "/bing/v5.0/images/search?q=cats%20%26%20dogs%3D2&count=32&offset=0&mkt=en-us&"
                               "aspect=Square&size=Medium&safeSearch=Moderate");
    stage.Click(868, 699);
    ASSERT_TRUE(Wait([&] { return searches.size() == 2; }));
    EXPECT_TRUE(searches.back().contains("&count=32&offset=32&"));
    // The second page gets the same answer and so the same addresses. A second request for one of
    // them shows that the new page is loading.
    ASSERT_TRUE(Wait([&] { return asked.count("/small/4") == 2; }));
    stage.Run(1s);
    stage.Click(400, 220);
    stage.Run(1s);
    stage.Click("OK");
    stage.Run(1s);
    ASSERT_TRUE(chosen);
    EXPECT_EQ(chosen->Filename(), "1");
    EXPECT_TRUE(dialog->Destroyed());
    const qsizetype before = asked.size();
    stage.Run(2s);
    EXPECT_LE(asked.size(), before + 1) << "nobody looks at these pictures any more";
    EXPECT_EQ(stage.ErrorLog(), "");
}

TEST_F(ImageWebSearchTest, SearchesForWhatIsTyped) {
    Make<ImageWebSearch>(*window);
    stage.Run(1s);
    stage.Click("Search");
    stage.Run(1s);
    EXPECT_TRUE(searches.isEmpty());
    stage.Click(684, 100);
    stage.Run(1s);
    stage.Type("coin");
    stage.Run(1s);
    stage.Save("image-search-typing.png");
    Find(0, 0);
    stage.Press(Engine::KeyReturn);
    ASSERT_TRUE(Wait([&] { return stage.Shows("No Results"); }));
    EXPECT_TRUE(searches.size() == 1 && searches[0].contains("?q=coin&"));
    stage.Run(1s);
    stage.Save("image-search-none.png");
}

TEST_F(ImageWebSearchTest, TakesTheOtherKeyAfterAFailure) {
    const ScriptServer::Answer failures[] = {{{}, 401}, {{}, 500}, {{}, 200, 0}, {"<html>", 200}};
    for (const ScriptServer::Answer& failure : failures) {
        answer = failure;
        const Ref<ImageWebSearch> dialog = Make<ImageWebSearch>(*window, "coin");
        const qsizetype before = searches.size();
        ASSERT_TRUE(Wait([&] { return searches.size() > before; }));
        const bool isPage = !failure.body.isEmpty();
        // What can't be read as JSON goes to the error log, while the other failures put up a
        // message.
        EXPECT_TRUE(Wait([&] { return isPage ? stage.ErrorLog() != "" : stage.Shows("Internet Error"); }));
        stage.Run(1s);
        if (!isPage) {
            stage.Save("image-search-error.png");
            stage.Click("OK");
        }
        dialog->Close();
        stage.Run(1s);
    }
    // Four dialogs have sent one search each. The key changes after every failure, and the next
    // dialog goes on with the changed one.
    EXPECT_EQ(keys.join(' ').toStdString(), "first second first second");
}

}
