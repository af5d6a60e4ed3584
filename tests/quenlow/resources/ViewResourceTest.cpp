/*
 * Writes a small screen into an asset folder and reads it back through ViewResource. The XML mixes
 * good entries with repeated, empty and missing ids and files. GetSpriteList() gives the usable
 * names, GetInfo() the finished layout.
 */
#include "resources/AssetFolder.h"

#include "resources/ButtonResource.h"
#include "resources/ViewResource.h"

#include <gtest/gtest.h>

namespace Quenlow {

TEST(ViewResource, ReadsAScreen) {
    AssetFolder folder;
    for (const char* picture : {"wall", "logo", "till"})
        folder.AddPicture(QString("Views/Shop/%1.png").arg(picture), 4, 4);
    folder.Add("Views/Shop/till.sprite.xml", R"(<till shape="Rect"><layer id="a" filename="till.png"/></till>)");
    folder.Add("Views/Shop/Shop.view.xml", R"(<view width="wide" height="700" filename="wall.png">
        <sprite id="logo" x="5" y="6.5" filename="logo.png"/><sprite id="logo" filename="till.png"/>
        <sprite id="till" filename="till.sprite.xml"/><sprite id="lost" filename="lost.png"/><sprite id="none"/>
        <sprite id="" filename="till.sprite.xml"/><sprite id="" filename="till.png"/><sprite filename="till.sprite.xml"/>
        <button id="pay" x="1,000" filename="till.png"/></view>)");
    folder.Open();
    const Ref<ResourceFile> file = Make<ResourceFile>("");

    const Ref<ViewResource> view = Make<ViewResource>(*file, "Views", "Shop");
    EXPECT_EQ(view->AssetPath(), "Views/Shop/Shop.view");
    // A repeated id is listed twice. Entries without an id, without a filename or with a missing
    // picture are left out, and so is the button. With true only those with a sprite.xml remain.
    EXPECT_EQ(view->GetSpriteList(false), (QStringList{"logo", "logo", "till"}));
    EXPECT_EQ(view->GetSpriteList(true), QStringList("till"));

    ViewLayout layout;
    ASSERT_TRUE(view->GetInfo(layout));
    EXPECT_EQ(layout.Size, Size(1368, 700));
    EXPECT_EQ(layout.Backdrop->Filename(), "wall.png");
    ASSERT_EQ(layout.Sprites.size(), 5u);
    EXPECT_EQ(layout.Sprites[""]->Filename(), "till.sprite.xml");
    // Two entries share this id and the first wins; the second has no position.
    EXPECT_EQ(layout.Sprites["logo"]->DefaultPos(), Point(5, 6.5));
    // The comma in "1,000" separates thousands, and a missing y is 0.
    EXPECT_EQ(layout.Sprites["pay"]->DefaultPos(), Point(1000, 0));
    EXPECT_TRUE(layout.Sprites["pay"].As<ButtonResource>());
    EXPECT_FALSE(layout.Sprites["logo"].As<ButtonResource>());
    EXPECT_FALSE((Make<ViewResource>(*file, "Views", "Street")->GetInfo(layout)));
}

}
