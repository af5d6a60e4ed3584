/*
 * Checks how assets are found, shared and turned into sprites, with files that each test writes
 * into an AssetFolder. The files must be added before Open makes the folder the first root; its
 * destructor sets the default roots again, so the next test doesn't see them. The tests then read
 * through Assets directly, or build SpriteResource objects and load them into a node to compare
 * type, frames and size.
 */
#include "Stage.h"

#include "resources/AssetFolder.h"
#include "resources/SpriteResource.h"

#include <QRawFont>

#include <gtest/gtest.h>

namespace Quenlow {

using Engine::AssetKind;
using Engine::Assets;

// The files share a name and differ in their ending, so the kind decides which one is read. Upper
// and lower case matter: "Pictures/shop" has no data although Shop.txt exists. Only the last
// ending is left out, hence "shop.view" for shop.view.xml.
TEST(Assets, AreFoundByPathAndKind) {
    AssetFolder folder;
    folder.AddPicture("Pictures/shop.png", 20, 10);
    folder.Add("Pictures/shop.view.xml", "<view/>");
    folder.Add("Pictures/shop.flac", "sound");
    folder.Add("Pictures/Shop.txt", "words");
    folder.Open();

    EXPECT_EQ(Assets::Read("Pictures/shop", AssetKind::Sound), "sound");
    EXPECT_EQ(Assets::Read("Pictures/Shop", AssetKind::Data), "words");
    EXPECT_EQ(Assets::Read("Pictures/shop.view", AssetKind::Data), "<view/>");
    EXPECT_TRUE(Assets::Has("Pictures/shop"));
    EXPECT_FALSE(Assets::Has("Pictures/shop", AssetKind::Data));
    EXPECT_FALSE(Assets::Has("pictures/shop"));
    // A null result means that there is no such file; an empty file would be another matter.
    EXPECT_TRUE(Assets::Read("Pictures/none", AssetKind::Any).isNull());
}

TEST(Assets, PicturesAreSharedUntilNobodyShowsThem) {
    // This reference keeps the picture in use, so UnloadUnused must leave it and the next call
    // must return the same object.
    const Ref<Engine::Picture> shown = Assets::Pictures("Embedded/iconHelp").at(0);
    const int before = Object::LiveCount();
    Assets::Pictures("Embedded/iconInfo");
    Assets::UnloadUnused();
    EXPECT_EQ(Assets::Pictures("Embedded/iconHelp").at(0), shown);
    // Fewer objects than before are fine, because unloading may also remove pictures that other
    // code had loaded and no longer shows.
    EXPECT_LE(Object::LiveCount(), before);
}

TEST(Assets, TypefacesHaveRealBoldLetters) {
    for (const char* path : {"Embedded/LSANS", "Embedded/ITCStoneSansQuenlow-Med", "LuFonts/FORMABQM"}) {
        const Ref<Engine::Font> font = Assets::Font(path);
        ASSERT_TRUE(font) << path;
        for (const bool bold : {false, true}) {
            // QRawFont gives the face that is really used for drawing. If Qt had put another
            // typeface in its place or only thickened the regular one, the family or the style
            // name would differ.
            const QRawFont face = QRawFont::fromFont(font->At(20, bold, false));
            EXPECT_EQ(face.familyName(), font->Family());
            EXPECT_EQ(face.styleName(), bold ? "Bold" : "Regular") << path;
            EXPECT_TRUE(face.supportsCharacter('8'));
        }
    }
}

/// A picture can be stored in many ways; an element shows each in its own size.
TEST(SpriteResource, ShowsEveryKindOfPicture) {
    Stage stage;
    AssetFolder folder;
    folder.AddPicture("Pics/plain.png", 200, 100);
    folder.AddPicture("Pics/fine-2x.png", 200, 100);
    folder.AddPicture("Pics/ok (Up).png", 30, 20);
    folder.AddPicture("Pics/ok (Down).png", 32, 22);
    // Two frames share a view box 60 wide, so each is 30 by 20.
    folder.Add("Pics/sheet.svg",
               R"(<svg xmlns="http://www.w3.org/2000/svg" viewBox="0 0 60 20" data-frames="Up Down"/>)");
    // Neither the unknown element nor the layer without a file name becomes a frame, so two
    // remain.
    folder.Add("Pics/layers.button.xml", R"(<b><layer id="Up" filename="ok (Up).png"/><other/>)"
                                         R"(<layer id="Down" filename="ok (Down).png"/><layer id="Lost"/></b>)");
    folder.Add("Pics/twice.sprite.xml", R"(<b><layer id="Up"/><layer id="Up"/></b>)");
    folder.Open();
    const Ref<ResourceFile> file = Make<ResourceFile>("Test/Resources");

    // Each row gives the type, the number of frames and the size to be shown. A size that is
    // passed in wins; "-2x" halves 200 by 100 to 100 by 50, but not when the file is opened by its
    // full path. "sheet.png" is found although only the SVG exists, and in the list of three names
    // plain.png adds no frame because it names no state in brackets.
    struct {
        Ref<SpriteResource> resource;
        SpriteType type;
        size_t frames;
        QSizeF size;
    } cases[] = {
        {Make<SpriteResource>(file, "Pics", "plain.png"), SpriteType::Image, 1, {200, 100}},
        {Make<SpriteResource>(file, "Pics", "plain.png", Size(42, 42)), SpriteType::Image, 1, {42, 42}},
        {Make<SpriteResource>(file, "Pics", "fine-2x.png"), SpriteType::Image, 1, {100, 50}},
        {Make<SpriteResource>(file, "Pics", "sheet.png"), SpriteType::Image, 2, {30, 20}},
        {Make<SpriteResource>(file, "Pics", "sheet.SVG"), SpriteType::Svg, 2, {30, 20}},
        {Make<SpriteResource>(file, "Pics", "layers.button.xml"), SpriteType::MultipleImages, 2, {30, 20}},
        {Make<SpriteResource>(file, "Pics", QStringList{"ok (Up).png", "ok (Down).png", "plain.png"}),
         SpriteType::MultipleImages,
         2,
         {30, 20}},
        {Make<SpriteResource>(folder.Path("Pics/fine-2x.png")), SpriteType::Raw, 1, {200, 100}},
        {Make<SpriteResource>(nullptr, folder.Path("Pics"), "plain.png", Size(50, 40)), SpriteType::Image, 1, {50, 40}},
        {Make<SpriteResource>(*Make<Engine::Texture>(7, 9), "drawn"), SpriteType::Raw, 1, {7, 9}},
    };
    for (const auto& [resource, type, frames, size] : cases) {
        SCOPED_TRACE(resource->FullPathname().toStdString());
        EXPECT_EQ(resource->Type(), type);
        EXPECT_EQ(resource->SpritesSource().size(), frames);
        const Ref<Engine::Node> node = Make<Engine::Node>("picture");
        resource->LoadNative(*resource->CreateNative(), *node);
        EXPECT_EQ(QSizeF(node->PreferredWidth(), node->PreferredHeight()), size);
    }
    // Row 5 is layers.button.xml. The element takes the size of the first layer, 30 by 20, but
    // each layer keeps its own.
    EXPECT_EQ(cases[5].resource->SpriteLayers().at("Down")->Size(), QSizeF(32, 22));
    EXPECT_EQ(cases[6].resource->SpriteLayers().size(), 2u);
    // Two layers with one id are refused when the resource is made, whereas a missing file below
    // only leaves it invalid and empty.
    EXPECT_THROW(Make<SpriteResource>(file, "Pics", "twice.sprite.xml"), std::invalid_argument);

    const Ref<SpriteResource> missing = Make<SpriteResource>(file, "Pics", "missing.png");
    EXPECT_FALSE(missing->IsValid());
    EXPECT_TRUE(missing->SpritesSource().empty());
    EXPECT_FALSE(missing->BitmapSource());
}

}
