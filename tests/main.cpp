#include <gtest/gtest.h>

#include <QGuiApplication>

/// The film decoder keeps a few bytes for itself.
extern "C" const char* __lsan_default_suppressions() {
    return "leak:libavutil\n";
}

/// It takes some memory of threads for that of an older C library, and crashed behind tests that had passed.
extern "C" const char* __asan_default_options() {
    return "intercept_tls_get_addr=0";
}

int main(int argc, char** argv) {
    qputenv("QT_QPA_PLATFORM", "offscreen");
    qputenv("QT_MEDIA_BACKEND", "ffmpeg");
    QGuiApplication application(argc, argv);
    testing::InitGoogleTest(&argc, argv);
    return RUN_ALL_TESTS();
}
