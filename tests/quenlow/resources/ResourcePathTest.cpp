/*
 * Checks how resource paths are built from a root, a folder and a name. The first two tests only
 * compare strings, so none of the pictures they name has to exist. The last one writes a real file
 * and reaches it without a ResourceFile.
 */
#include "resources/AssetFolder.h"

#include "resources/ResourceFile.h"
#include "resources/SpriteResource.h"

#include <gtest/gtest.h>

namespace Quenlow {

TEST(ResourceFile, FindsItsFolderInThePackage) {
    // The folder is what follows the last Resources segment, so a root that ends in one gives "".
    // Without such a segment the whole root counts, with backslashes turned and outer slashes
    // dropped.
    const struct {
        const char *root, *folder, *fullPathname;
    } cases[] = {
        {"Quenlow/Resources/Embedded", "Embedded", "Assets/Quenlow/Resources/Embedded"},
        {"Assets//Resources//Kopari//Resources", "", "Assets/Assets//Resources//Kopari//Resources"},
        {"\\Shop\\Pictures\\", "Shop/Pictures", "Assets/Shop/Pictures"},
        {"", "", "Assets"},
    };
    for (const auto& [root, folder, fullPathname] : cases) {
        const Ref<ResourceFile> file = Make<ResourceFile>(root);
        EXPECT_EQ(file->Folder(), folder);
        EXPECT_EQ(file->FullPathname(), fullPathname);
    }
}

TEST(Resource, SplitsItsPath) {
    const Ref<ResourceFile> file = Make<ResourceFile>("Quenlow/Resources/Embedded");
    // Folders inside the name move to the folder, and the asset path loses only the last
    // extension: shop.view.xml becomes shop.view.
    const struct {
        const char *folder, *name, *folderOf, *filename, *assetPath;
    } cases[] = {
        {"", "circle132.png", "", "circle132.png", "Embedded/circle132"},
        {"Icons\\", "/Sub/pic.png", "Icons/Sub", "pic.png", "Embedded/Icons/Sub/pic"},
        {"Icons", "shop.view.xml", "Icons", "shop.view.xml", "Embedded/Icons/shop.view"},
        {"", "Avatars/Xml/3.xml", "Avatars/Xml", "3.xml", "Embedded/Avatars/Xml/3"},
        {"", "treeClosed", "", "treeClosed", "Embedded/treeClosed"},
    };
    for (const auto& [folder, name, folderOf, filename, assetPath] : cases) {
        const Ref<Resource> resource = Make<Resource>(file, folder, name);
        EXPECT_EQ(resource->Folder(), folderOf);
        EXPECT_EQ(resource->Filename(), filename);
        EXPECT_EQ(resource->AssetPath(), assetPath);
    }
}

TEST(Resource, MayBeAFileOnDisk) {
    AssetFolder folder;
    folder.Add("50% & more #1/ü.x.png", "");
    const QString path = folder.Path("50% & more #1/ü.x.png");
    const Ref<Resource> resource = Make<Resource>(nullptr, "", path);
    // FullPathname() comes without the leading slash of an absolute path.
    EXPECT_EQ('/' + resource->FullPathname(), path);
    EXPECT_TRUE(resource->IsValid());
    EXPECT_FALSE(Make<Resource>(nullptr, "", path + 'x')->IsValid());
    EXPECT_FALSE(Make<Resource>(nullptr, "", "")->IsValid());
}

}
