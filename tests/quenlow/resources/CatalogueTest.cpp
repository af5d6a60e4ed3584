/*
 * Goes through the resource catalogues of the program and checks that their entries can really be
 * shown or heard. ExpectAssetsOf visits each entry and hands it to FaultOf, which answers with an
 * empty string or a short description of the fault; for speech that includes comparing the
 * recorded words with the text. Words that are in no table are gathered by hand and go through the
 * same check. The last tests look at the identity of catalogue objects and at the frames drawn
 * around items.
 */
#include "Stage.h"

#include "controls/MessageBox.h"
#include "engine/Assets.h"
#include "engine/Clip.h"
#include "framework/Sprite.h"
#include "framework/View.h"
#include "geometry/Colors.h"
#include "host/TestWindow.h"
#include "lumbrey/LuResources.h"
#include "resources/Embedded.h"
#include "resources/SpeechResource.h"
#include "resources/SystemLanguage.h"
#include "suite/KopResources.h"
#include "suite/SpokenAmount.h"
#include "tezzaro/TzResources.h"
#include "velloro/VlResources.h"

#include <gtest/gtest.h>

#include <QRegularExpression>

namespace Quenlow {

namespace {

/// Whether the voice says what the screen shows. A clip knows the sentence from which it was cut, with its own words in
/// brackets. Figures are spoken as words.
bool SaysItsText(const SpeechResource& speech) {
    // The first pattern takes what stands between the first pair of brackets after COMMENT=. From
    // "COMMENT=Now [Well done!] again" it captures "Well done!", which becomes "welldone" once the
    // marks are removed, just as the text does.
    static const QRegularExpression spoken("COMMENT=[^[]*\\[([^]]*)"), figure("\\d"), mark("[^a-z]");
    QString text = speech.Text()->NativeText().toLower();
    // Only the first 4096 bytes are searched, so the comment has to stand near the start of the
    // file.
    const QByteArray clip = Engine::Assets::Read(speech.AssetPath(), Engine::AssetKind::Sound).left(4096);
    QString words = spoken.match(QString::fromUtf8(clip)).captured(1).toLower();
    // A text that is empty or contains a digit passes without a comparison.
    return text.isEmpty() || text.contains(figure) || text.remove(mark) == words.remove(mark);
}

/// What is wrong with an entry of a catalogue; empty when it can be shown or heard.
QString FaultOf(const Ref<Object>& entry) {
    const Ref<Resource> resource = entry.As<Resource>();
    // A catalogue may hold objects that are no resources; they have no asset that could be
    // missing.
    if (!resource)
        return {};
    if (const Ref<PdfResource> document = entry.As<PdfResource>()) {
        // Nobody could leaf to a page behind the last one.
        for (int page = 1; page <= document->PngPages() + 1; ++page) {
            // The number has at least two digits, so page 3 ends in "_03.png".
            const QString picture = QStringLiteral("%1_%2.png").arg(document->AssetName()).arg(page, 2, 10, QChar('0'));
            const bool isThere = document->File()->VerifyResourceExists(document->Folder(), picture);
            if (isThere != (page <= document->PngPages()))
                return picture;
        }
        return {};
    }
    if (!resource->IsValid())
        return "missing";
    if (const Ref<SpriteResource> sprite = entry.As<SpriteResource>()) {
        const std::vector<Ref<Engine::Picture>> pictures = sprite->SpritesSource();
        return pictures.empty() || pictures[0]->Size().isEmpty() ? "no picture" : "";
    }
    // Speech is also a sound, so it has to pass the check for a playable clip before its words are
    // compared.
    if (const Ref<SoundResource> sound = entry.As<SoundResource>()) {
        const Ref<Engine::Clip> clip = sound->AudioSource();
        if (!clip || clip->Length() <= 0)
            return "no sound";
        const Ref<SpeechResource> speech = entry.As<SpeechResource>();
        return speech && !SaysItsText(*speech) ? "says other words than " + speech->Text()->NativeText() : QString();
    }
    if (const Ref<XmlResource> document = entry.As<XmlResource>())
        return document->Document() ? "" : "no document";
    // For the remaining kinds of resource, being valid is enough.
    return {};
}

template <class Catalogue>
void ExpectAssetsOf(const QString& name) {
    // Counted because a catalogue that lists nothing would otherwise pass without a single check.
    int entries = 0;
    EachEntry<Catalogue>(name, [&](const QString& key, const Ref<Object>& entry) {
        ++entries;
        EXPECT_EQ(FaultOf(entry), "") << key.toStdString();
    });
    EXPECT_GT(entries, 0);
}

}

TEST(Catalogue, HasAnAssetForEveryEntry) {
    ExpectAssetsOf<Embedded>("Embedded");
    ExpectAssetsOf<Kopari::KopResources>("KopResources");
    ExpectAssetsOf<Lumbrey::LuResources>("LuResources");
    ExpectAssetsOf<Tezzaro::TzResources>("TzResources");
    ExpectAssetsOf<Velloro::VlResources>("VlResources");
    // The fonts are named here one by one, apart from the walk through the five catalogues.
    for (const Ref<FontResource>& font : {FontResource::ItcStone(), FontResource::LucidaSans(), FontResource::Emoji()})
        EXPECT_TRUE(font->IsValid()) << font->FullPathname().toStdString();
}

/// What stands in no table; a word that is missing would only be silent.
TEST(Catalogue, HasEveryWord) {
    using Sounds = Kopari::KopResources::Sounds;
    // Collects praise and its opposite, the numbers from 0 to 100 and the speech of some messages,
    // then checks them all in one loop.
    std::vector<Ref<SpeechResource>> words = Sounds::Feedback::Positive();
    std::ranges::copy(Sounds::Feedback::Negative(), std::back_inserter(words));
    for (int number = 0; number <= 100; ++number)
        words.push_back(Kopari::SpokenAmount::Number(number));
    using Texts = SystemLanguage::Teacher;
    for (const Ref<TextResource>& message :
         {Texts::InvalidPassword(), Texts::AreYouSureYouWantToLogout(), Texts::UserSettingsSaveError(),
          Texts::ThisGuestMostResembles(), Texts::YouAlreadyHaveMaximumClassSize(), Texts::ResultsMayBeUnsent()})
        words.push_back(MessageBox::SpeechOf(message));
    for (const Ref<SpeechResource>& word : words)
        EXPECT_EQ(FaultOf(word), "") << word->Text()->Text().toStdString();
}

// Other code may compare resources by identity, so repeated calls must return the same object,
// also when it is reached through a button. A shape without a highlight and a language without an
// exact code give null: "en-GB" is found, "en" isn't.
TEST(Catalogue, HandsOutTheSameObjects) {
    EXPECT_EQ(Embedded::IconHelp(), Embedded::IconHelp());
    EXPECT_EQ(Embedded::ExitButton()->HighlightInfo(), Embedded::HighlightEllipse96By59());
    EXPECT_EQ(Embedded::ExitButton()->HighlightArea(), Rect(2, 2, 96, 59));
    EXPECT_FALSE(SpriteResource::GetHighlightResource(HighlightShape(11)));
    EXPECT_EQ(Embedded::Languages::Lookup("en-GB"), Embedded::Languages::England());
    EXPECT_FALSE(Embedded::Languages::Lookup("en"));
}

/// A frame with borders reaches 27 units beyond the item, a round one keeps its size in the middle.
TEST(Catalogue, FramesItems) {
    Stage stage;
    const Ref<TestWindow> window = stage.Start<TestWindow>();
    const Ref<View> view = Make<View>(*window);
    const Ref<Sprite> item = Make<Sprite>(*view, *Embedded::RoundedRect26());
    item->SetSize({200, 100});
    item->Place(100, 100);
    stage.Frame();
    // Returns the bounds of the highlight relative to the item; without an area the frame goes
    // around the whole item.
    const auto boundsOf = [&](HighlightResource& frame, const std::optional<Rect>& area) {
        const Ref<Sprite> highlight = frame.CreateHighlight(*item, Colors::Yellow(), area);
        stage.Frame();
        return Rect(highlight->X(), highlight->Y(), highlight->Width(), highlight->Height());
    };
    // The area begins at 10, 5 and measures 100 by 40. With 27 more on each side it begins at -17,
    // -22 and measures 154 by 94.
    EXPECT_EQ(boundsOf(*Embedded::HighlightRect(), Rect(10, 5, 100, 40)), Rect(-17, -22, 154, 94));
    EXPECT_EQ(boundsOf(*Embedded::HighlightRect(), std::nullopt), Rect(-27, -27, 254, 154));
    // The round frames reach less far: 9 on each side makes 118 out of 100, and 12 makes 124.
    EXPECT_EQ(boundsOf(*Embedded::HighlightCircle64(), Rect(0, 0, 100, 100)), Rect(-9, -9, 118, 118));
    EXPECT_EQ(boundsOf(*Kopari::CoinOutline(100), Rect(0, 0, 100, 100)), Rect(-12, -12, 124, 124));

    // At the edge of the screen the glow is cut off, the line isn't.
    item->Place(100, 0);
    stage.Frame();
    // The item now touches the top of the screen, so the frame begins at -10.8 instead of -27,
    // while the bottom stays at 100 + 27.
    const Rect atEdge = boundsOf(*Embedded::HighlightRect(), std::nullopt);
    EXPECT_NEAR(atEdge.Y, -10.8, 0.01);
    EXPECT_NEAR(atEdge.Bottom(), 127, 0.01);
}

}
