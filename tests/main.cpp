#include <gtest/gtest.h>

#include <QGuiApplication>

/// The film decoder keeps a few bytes for itself.
extern "C" const char* __lsan_default_suppressions() {
    return "leak:libavutil\n";
}

int main(int argc, char** argv) {
    qputenv("QT_QPA_PLATFORM", "offscreen");
    qputenv("QT_MEDIA_BACKEND", "ffmpeg");
    QGuiApplication application(argc, argv);
    testing::InitGoogleTest(&argc, argv);
    return RUN_ALL_TESTS();
}
