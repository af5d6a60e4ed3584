/*
 * Checks the figure of a student: its pictures and choices, its saved look, the name on its body,
 * its wheelchair, its movements and its way to the hub. The fixture gives a plain page in a test
 * window, on which Make puts a figure from one of the embedded looks. Most tests set a preference
 * or call the figure and read its sprites at once; those for movements let the stage's clock run
 * until the sprite gets there. Places records where each part lies, to compare sitting with
 * standing. The last tests save preferences without a figure, once with a hub of their own that
 * notes the uploads.
 */
#include "avatars/Avatar.h"
#include "Stage.h"
#include "avatars/AvatarBody.h"
#include "avatars/AvatarColorPreference.h"
#include "avatars/AvatarColors.h"
#include "avatars/AvatarEditor.h"
#include "avatars/AvatarPreference.h"
#include "avatars/AvatarPreferences.h"
#include "engine/Assets.h"
#include "files/FilePath.h"
#include "files/XmlDocument.h"
#include "framework/Sprite.h"
#include "framework/Text.h"
#include "framework/View.h"
#include "host/TestWindow.h"
#include "hub/HubRecords.h"
#include "hub/HubUtils.h"
#include "resources/AssetFolder.h"
#include "resources/Embedded.h"
#include "resources/Sound.h"
#include "resources/SpeechResource.h"
#include "users/NoHub.h"
#include "users/SystemPreferences.h"
#include "users/UserIcon.h"
#include "users/UserManager.h"

#include <QRegularExpression>

#include <gtest/gtest.h>

#include <map>

namespace Quenlow {

namespace {

// The tests use 1 to 8 and rely on some of them: 2 has the girl's voice, 4 has glasses and a
// second layer of hair, and 5 sits in a wheelchair.
Ref<XmlDocument> Look(int number) {
    return Embedded::GetEmbeddedXml(QString("Avatars/Xml/%1.xml").arg(number))->Document();
}

/// A page with one of the ready-made figures.
class AvatarTest : public testing::Test {
protected:
    // Hides the function of the same name within the fixture, so the tests have to write
    // Quenlow::Make for everything else. Blinking is off unless a test asks for it.
    Ref<Avatar> Make(int look, bool canBlink = false) { return Quenlow::Make<Avatar>(*view, *Look(look), canBlink); }

    /// Where everything is that belongs to a figure, from its corner.
    static void Places(const NativeElement& element, QPointF corner, std::map<QString, QPointF>& places) {
        // Locations are relative to the parent, so they add up on the way down: a child at (5, 60)
        // in a body at (10, 20) is noted at (15, 80). Of two elements with one name, the later one
        // stays in the map.
        for (const Ref<NativeElement>& child : element.ChildElements()) {
            const QPointF place = corner + child->Location().Native();
            places[child->Name()] = place;
            Places(*child, place, places);
        }
    }
    // Starts at zero instead of the figure's own location, so the map doesn't depend on where the
    // figure stands on the page.
    static std::map<QString, QPointF> Places(const Avatar& figure) {
        std::map<QString, QPointF> places;
        Places(figure, {}, places);
        return places;
    }

    // Each of these three needs the one before it, so their order matters.
    Stage stage;
    Ref<TestWindow> window = stage.Start<TestWindow>();
    Ref<View> view = Quenlow::Make<View>(*window);
};

}

/// Each drawing says where in the figure it lies.
TEST_F(AvatarTest, PicturesLieWhereTheyWereDrawn) {
    int count = 0;
    const auto check = [&](SpriteResource& picture) {
        const QByteArray drawing = Engine::Assets::Read(picture.AssetPath(), Engine::AssetKind::Picture);
        // The drawing is shifted to its own origin, so its place is the shift with the signs
        // turned: translate(-39 -310) belongs at (39, 310). Without a shift both captures are
        // empty and count as 0.
        const auto shift = QRegularExpression("translate\\((-?\\d+) (-?\\d+)\\)").match(QString::fromUtf8(drawing));
        EXPECT_EQ(picture.DefaultPos(), Point(-shift.captured(1).toInt(), -shift.captured(2).toInt()))
            << picture.Filename().toStdString();
        ++count;
    };
    EachEntry<AvatarLayer>("", [&](const QString&, const Ref<Object>& entry) { check(*entry.As<SpriteResource>()); });
    using Head = AvatarLayer::Head;
    for (const auto& choices :
         {Head::Heads(), Head::Mouth(), Head::Noses(), Head::Eyes(), Head::EyesWhite(), Head::Eyebrows(),
          Head::Glasses(), Head::HairBack(), Head::Hair(), Head::FacialHair(), Head::Hats()})
        for (const auto& [key, picture] : choices->All())
            check(*picture);
    // Keeps the test from passing over empty lists. A new picture needs a new number here.
    EXPECT_EQ(count, 138);
}

TEST_F(AvatarTest, ShowsWhatIsChosen) {
    const Ref<Avatar> figure = Make(1);
    const Ref<AvatarPreference> hair = figure->HairId;
    // ghair8 has a second layer, which bhair5 lacks. A hat like hat16 only hides that layer, so it
    // is back once the hat is gone; the other hair removes it.
    hair->SetValue("ghair8");
    ASSERT_TRUE(hair->Layer2());
    EXPECT_EQ(hair->Layer2()->Z(), 0);
    EXPECT_EQ(hair->Layer2()->BackColor(), figure->HairColor->Value()) << "new hair has the old colour";
    figure->HatId->SetValue("hat16");
    EXPECT_FALSE(hair->Layer2()->Visible());
    figure->HatId->SetValue(AvatarPreference::None());
    EXPECT_FALSE(figure->HatId->Sprite());
    EXPECT_TRUE(hair->Layer2()->Visible());
    hair->SetValue("bhair5");
    EXPECT_FALSE(hair->Layer2());

    const Color red(200, 0, 0);
    // The skin is coloured before the mouths are chosen, so a new sprite has to take up the
    // present colour. Of the two mouths only mouth2 uses it.
    figure->SkinColor->SetValue(red);
    EXPECT_EQ(figure->HeadId->Sprite()->BackColor(), red);
    figure->MouthId->SetValue("mouth1");
    EXPECT_NE(figure->MouthId->Sprite()->BackColor(), red) << "lips have their own colour";
    figure->MouthId->SetValue("mouth2");
    EXPECT_EQ(figure->MouthId->Sprite()->BackColor(), red);

    // Read before the wrong key is set, so that the message below can only come from that key,
    // which must also leave the old choice in place.
    EXPECT_EQ(stage.ErrorLog(), "");
    hair->SetValue("wig");
    EXPECT_EQ(hair->Value(), "bhair5");
    EXPECT_TRUE(stage.ErrorLog().contains("AvatarPreference missing key: wig"));
}

/// A file of another version may name what doesn't exist here.
TEST_F(AvatarTest, KeepsUnknownChoices) {
    const Ref<XmlDocument> look = Look(1);
    // Written before the figure is made. The figure then shows a nose at the place of nose1, but
    // the document keeps the name it doesn't know.
    UserFile(*look).SetValue("Preferences", "NoseID", "string", "nose99");
    const Ref<Avatar> figure = Quenlow::Make<Avatar>(*view, *look, false);
    ASSERT_TRUE(figure->NoseId->Sprite());
    EXPECT_EQ(figure->NoseId->Sprite()->Location(), AvatarLayer::Head::Noses()->Find("nose1")->DefaultPos());
    EXPECT_EQ(UserFile(*look).GetValue("Preferences", "NoseID", "string", ""), "nose99");
}

/// A file without a look gives a figure that can't be seen, and that bears everything.
TEST_F(AvatarTest, MayBeEmpty) {
    const Ref<Avatar> figure = Quenlow::Make<Avatar>(*view, *Quenlow::Make<XmlDocument>("Data"), false);
    // These calls concern the body, the legs and the head, none of which is there. They must
    // neither fail nor create parts.
    figure->SetBodyLabel(Quenlow::Make<TextResource>("Ann"));
    figure->SetWheelchair(true);
    figure->SetOnlyTalk(true);
    figure->SetWalkX(10);
    figure->WalkHorizontal(10);
    EXPECT_EQ(figure->SaveChanges(), "");
    EXPECT_EQ(figure->HeadBounds().Width, 0);
    stage.Run(1s);
    EXPECT_TRUE(figure->ChildElements().empty());
}

/// Students learn to read with their own name.
TEST_F(AvatarTest, WearsTheWholeName) {
    const Ref<Avatar> figure = Make(1);
    const auto worn = [&](const QString& name) {
        figure->SetBodyLabel(Quenlow::Make<TextResource>(name));
        // The name has to fit into this width, whatever was done to it.
        EXPECT_LE(figure->Body()->CaptionText()->Width(), 76) << name.toStdString();
        return figure->Body()->CaptionText()->ToString();
    };
    for (const QString name : {"Bo", "Elizabeth", "Mohammed", "Alexander", "Christopher", "Maximilian-Leo"})
        EXPECT_EQ(worn(name), name);
    // A name too long for one line is broken at the space. One without a space, as below, is cut,
    // and what remains must be its beginning.
    EXPECT_EQ(worn("Benjamin O'Ha"), "Benjamin\nO'Ha");
    stage.Frame();
    stage.Save("avatar-long-name.png");
    const QString cut = worn("MWMWMWMWMWMWMW");
    EXPECT_TRUE(!cut.isEmpty() && QString("MWMWMWMWMWMWMW").startsWith(cut)) << cut.toStdString();
}

/// Between the choices at the left and at the right the figure shows whatever is picked for its head.
TEST_F(AvatarTest, FitsIntoTheEditor) {
    const Ref<AvatarEditor> editor = Quenlow::Make<AvatarEditor>(*window, *Look(5), "Ann");
    stage.Run(1s);
    const Ref<Avatar> figure = editor->Avatar();
    ASSERT_TRUE(figure->Wheelchair());
    const Rect strip = figure->Owner()->ActualBounds();
    // The bottom isn't compared, only the sides and the top.
    const auto check = [&](const NativeElement& part, const QString& choice) {
        const Rect place = part.ActualBounds();
        EXPECT_TRUE(place.X >= strip.X && place.Right() <= strip.Right() && place.Y >= strip.Y)
            << choice.toStdString() << ' ' << part.Name().toStdString();
    };
    // Sitting lowers the head, so standing is the harder case for tall hats.
    for (const bool sits : {true, false}) {
        figure->SetWheelchair(sits);
        // The last hair stays on while the hats are tried, and the last hat stays for the second
        // round.
        for (const Ref<AvatarPreference>& part : {figure->HairId, figure->HatId})
            for (const auto& [key, picture] : part->Choices()->All()) {
                part->SetValue(key);
                // The new picture is laid out before its bounds are read.
                stage.Frame();
                for (const Ref<NativeElement>& child : figure->ChildElements())
                    check(*child, key);
            }
    }
}

/// A head that isn't put together from choices.
TEST_F(AvatarTest, CanHaveAnotherHead) {
    const Ref<UserIcon> ann = window->UserManager()->AddUser("Ann");
    using Head = AvatarLayer::Head;
    const Avatar::AltHead head{Head::Heads()->Find("head_oval"), Head::Eyebrows()->Find("eyebrow1"),
                               Head::Eyes()->Find("eyes8"), Head::Mouth()->Find("mouth2"), Head::Talk()};
    const Ref<Avatar> figure = Quenlow::Make<Avatar>(*view, *ann, true, head);
    // Taken before the figure sits down, for the differences below.
    const auto standing = Places(*figure);
    figure->SetWheelchair(true);
    for (const char* part : {"altHead", "altEyebrows", "eyes", "MouthID", "Talk"})
        EXPECT_EQ(Places(*figure).at(part) - standing.at(part), QPointF(0, 40)) << part;
    // Saving succeeds, but goes to the file named by AltFilename, so Ann still counts as having no
    // avatar.
    EXPECT_EQ(figure->SaveChanges(), "");
    EXPECT_FALSE(ann->HasAvatar()) << "this is another file";

    const Ref<AvatarPreferences> stored =
        Quenlow::Make<AvatarPreferences>(*window, *ann, AvatarPreferences::AltFilename());
    QStringList keys;
    for (const pugi::xml_node key : stored->Document()->Root().first_child().children())
        keys += key.attribute("Name").value();
    // The fixed head and eyebrows aren't stored, only what can still be chosen. The order of the
    // keys is compared too.
    EXPECT_EQ(keys, QStringList({"TransportationID", "eyes", "MouthID"}));
    EXPECT_EQ(stage.ErrorLog(), "");
}

/// A look comes back from the hub as it went there.
TEST_F(AvatarTest, LooksTheSameByWayOfTheHub) {
    for (int number = 1; number <= 8; ++number) {
        const Ref<AvatarPreferences> there = Quenlow::Make<AvatarPreferences>(*Look(number));
        HubAvatarPreferences row = there->ToHub();
        const Ref<Avatar> figure = Quenlow::Make<Avatar>(*view, "Ann", row, false);
        EXPECT_EQ(figure->Body()->CaptionText()->ToString(), "Ann");
        EXPECT_EQ(figure->Wheelchair(), row.transportation_id == "wheelchair");
        // The look is taken afresh from the embedded file, to compare the figure with the source
        // and not with the row it was made from.
        const Ref<XmlDocument> document = Look(number);
        UserFile look(*document);
        for (const pugi::xml_node key : document->Root().child("Preferences").children()) {
            const QString name = key.attribute("Name").value(), type = key.attribute("Type").value();
            // Upper and lower case may differ after the way through the hub. A key that got lost
            // gives "-" and fails.
            EXPECT_EQ(figure->Preferences()->GetValue("Preferences", name, type, "-", false).toLower(),
                      look.GetValue("Preferences", name, type, "-").toLower())
                << number << ' ' << name.toStdString();
        }
        // A row without a skin colour must give the default one.
        row.skin_color = QString();
        EXPECT_EQ(Quenlow::Make<Avatar>(*view, "Ann", row, false)->SkinColor->Value(), AvatarColors::Skin().Default);
    }
}

TEST_F(AvatarTest, SitsDownAndStandsUp) {
    const Ref<Avatar> figure = Make(4);
    const auto standing = Places(*figure);
    for (int i = 0; i < 2; ++i) {
        figure->SetWheelchair(true);
        // The second call must change nothing; otherwise the parts would lie 80 lower instead of
        // 40.
        figure->SetWheelchair(true);
        const auto sitting = Places(*figure);
        for (const char* part : {"HeadID", "EyeID", "HairID2", "GlassesID", "Talk", "Shirt", "ArmL"})
            EXPECT_EQ(sitting.at(part) - standing.at(part), QPointF(0, 40)) << part;
        // The shoes go down by 40 with the rest, but up by 63 for the bent legs, so they end 23
        // higher than before.
        EXPECT_EQ(sitting.at("Shoes") - standing.at("Shoes"), QPointF(0, 40 - 63));
        EXPECT_EQ(sitting.at("Jeans"), QPointF(39, 310));
        EXPECT_EQ(figure->TransportationId->Value(), "wheelchair");
        figure->SetWheelchair(false);
        // Compares the whole map, so no part may be left over, missing or moved, in the second
        // round either.
        EXPECT_EQ(Places(*figure), standing);
    }
}

TEST_F(AvatarTest, Blinks) {
    const Ref<Avatar> figure = Make(1, true);
    // The height of the second layer of the eyes: 1 is open, and below 0.3 counts as shut.
    const auto open = [&] { return figure->EyeId->Layer2()->ScaleY(); };
    stage.Run(2900ms);
    EXPECT_EQ(open(), 1);
    for (int i = 0; i < 3; ++i) {
        // A blink has to begin within 4.5 seconds and be over within another 250 milliseconds.
        // Three rounds show that it goes on.
        EXPECT_TRUE(stage.RunUntil([&] { return open() < 0.3; }, 4500ms));
        EXPECT_TRUE(stage.RunUntil([&] { return open() == 1; }, 250ms));
    }
    // These eyes don't blink. Nine seconds is twice the longest wait allowed above.
    figure->EyeId->SetValue("eyes10");
    EXPECT_FALSE(stage.RunUntil([&] { return figure->EyeId->Sprite()->ScaleY() < 1; }, 9s));
}

TEST_F(AvatarTest, MovesItsLips) {
    AssetFolder assets;
    const char steps[] = {20, 0, 0, 0, 0, 0, 0, 0, 0, 0, 0, 0, 0, 99, 99, 99, 99, 99, 99, 99, 99, 99, 99, 99};
    // The length is given because the array holds zero bytes, at which a plain string would end.
    // The file is named after the clip "yes" that is played below.
    assets.Add("Embedded/yes.sync.txt", QByteArray(steps, sizeof steps));
    assets.Open();
    const Ref<Avatar> figure = Make(8);
    const Ref<Sound> yes =
        Quenlow::Make<Sound>(view.Get(), Quenlow::Make<SpeechResource>(Embedded::Instance(), Embedded::Folder, "yes"));
    figure->SetLipSyncSound(yes);
    const Point eyebrows = figure->EyebrowId->Sprite()->Location();
    stage.Frame();
    EXPECT_FALSE(stage.Shows("Talk"));
    yes->Play();
    EXPECT_TRUE(stage.RunUntil([&] { return stage.Shows("Talk"); }, 100ms));
    // The eyebrows are still at rest when the mouth starts to move. They rise by 2 a little later
    // and must be back in place when the talking ends.
    EXPECT_EQ(figure->EyebrowId->Sprite()->Location(), eyebrows);
    EXPECT_TRUE(stage.RunUntil([&] { return figure->EyebrowId->Sprite()->Y() == eyebrows.Y - 2; }, 350ms));
    EXPECT_TRUE(stage.RunUntil([&] { return !stage.Shows("Talk"); }, 2s));
    EXPECT_EQ(figure->EyebrowId->Sprite()->Location(), eyebrows);
    EXPECT_TRUE(stage.Shows("MouthID"));
    EXPECT_EQ(stage.ErrorLog(), "");
}

TEST_F(AvatarTest, WalksAndClaps) {
    const Ref<Avatar> figure = Make(1);
    // The figure is at its goal at once, while the walk itself is still being shown for a part of
    // a second.
    figure->WalkHorizontal(100);
    EXPECT_EQ(figure->X(), 100);
    EXPECT_TRUE(figure->IsWalking());
    stage.Run(600ms);
    EXPECT_FALSE(figure->IsWalking());
    EXPECT_EQ(figure->Opacity(), 1);
    // A goal far beyond the page ends the walk immediately.
    figure->WalkHorizontal(5000);
    EXPECT_FALSE(figure->IsWalking()) << "nobody sees it any more";

    const Ref<AvatarBody> body = figure->Body();
    EXPECT_EQ(body->GetTravelTime(-100), body->GetTravelTime(100));
    // Three strides leave the cycle at its half. The tolerance is for rounding.
    body->OnMove(3 * body->DistancePerStride());
    EXPECT_NEAR(body->WalkCycle(), 0.5, 0.001);
    body->SetIsClapping(true);
    // Clapping is switched on before the single clap is asked for. The hand swings below -3 and
    // must come to rest at exactly 20.
    body->Clap(200ms);
    const Ref<Sprite> hand = figure->GetLayerSprite(AvatarLayer::Ids::ArmLeftClap);
    EXPECT_TRUE(stage.RunUntil([&] { return hand->Rotate() < -3; }, 250ms));
    stage.Run(300ms);
    EXPECT_EQ(hand->Rotate(), 20);
}

/// A new look of a student whom the hub knows carries the date under which the hub gets it.
TEST_F(AvatarTest, TellsTheHub) {
    // Notes the student's name and the date of the saved look for each upload, and leaves
    // everything else to NoHub.
    struct Hub : NoHub {
        void UploadAvatar(AvatarPreferences& avatar) override {
            uploads += avatar.Student()->ToString() + ' ' +
                       avatar.Setting<StringPreference>("LastSaveDate", QString())->Value() + ';';
        }
        QString uploads;
    };
    const Ref<Hub> hub = Quenlow::Make<Hub>();
    // The hub and its account have to be in place before the first save, as it is the save that
    // uploads.
    HubSync::SetCurrent(hub);
    window->SystemPreferences()->SetHub_Username("school");
    window->SystemPreferences()->SetHub_Password("secret");
    for (const char* name : {"Ann", "Ben"}) {
        const Ref<UserIcon> student = window->UserManager()->AddUser(name);
        // Only Ben is known to the hub, so only he may appear among the uploads.
        student->HubStudentId = *name == 'B' ? "17" : "";
        const Ref<AvatarPreferences> avatar = Quenlow::Make<AvatarPreferences>(*window, *student);
        avatar->CopyFrom(*Look(2));
        EXPECT_EQ(avatar->Voice(), AvatarVoice::Girl);
        EXPECT_EQ(avatar->Save(), "");
        // Nothing has changed since the save before, so this one must not upload again.
        avatar->Save();
        EXPECT_TRUE(student->HasAvatar());
    }
    // The date is the stage's own day in UTC, so the result doesn't hang on the real clock.
    EXPECT_EQ(hub->uploads, "Ben " + HubUtils::ToSql(stage.Device().Today().toUTC()) + ';');
}

/// Without a network only the student's own settings know that the hub has him. The date sends his new look there
/// later.
TEST_F(AvatarTest, DatesAChangeWithoutTheHub) {
    // Written before the user is added, because the ID is expected on the icon straight
    // afterwards.
    FilePath::Write(FilePath::GetUserPath("Ann", "prefs.xml", true),
                    "<Data><Preferences><Key Name='HubStudentId' Type='string' Value='17'/></Preferences></Data>");
    const Ref<UserIcon> ann = window->UserManager()->AddUser("Ann");
    EXPECT_EQ(ann->HubStudentId, "17");
    const Ref<AvatarPreferences> avatar = Quenlow::Make<AvatarPreferences>(*window, *ann);
    avatar->CopyFrom(*Look(2));
    avatar->Save();
    // The date is set by the save although this test gives no hub and no account.
    EXPECT_EQ(avatar->Setting<StringPreference>("LastSaveDate", "")->PrefValue(),
              HubUtils::ToSql(stage.Device().Today().toUTC()));
}

}
