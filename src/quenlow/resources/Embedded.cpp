/*
 * Hands out files of the shared catalogue by name. The getters go through the one `Instance`, but
 * those that return a resource make a new one at each call, so callers who need it again should
 * keep it.
 */
#include "resources/Embedded.h"

#include "resources/SpeechResource.h"

namespace Quenlow {

// Made at the first call and kept until the program ends.
Ref<Embedded> Embedded::Instance() {
    static const Ref<Embedded> instance = Make<Embedded>(Path);
    return instance;
}

Ref<XmlResource> Embedded::Languages::Lookup(const QString& language) {
    // The match is exact, case included: "de" finds German, while "de-DE" and "en" give null.
    return language == "de"      ? German()
           : language == "en-GB" ? England()
           : language == "es"    ? Spanish()
           : language == "pt"    ? Portuguese()
                                 : nullptr;
}

Ref<SpriteResource> Embedded::GetEmbeddedSprite(const QString& image, Point defaultPos) {
    return Make<SpriteResource>(Instance(), Folder, image, defaultPos);
}

Ref<ButtonResource> Embedded::GetEmbeddedButton(const QString& image) {
    return Make<ButtonResource>(Instance(), Folder, image);
}

Ref<Engine::Texture> Embedded::GetEmbeddedImage(const QString& image) {
    return Instance()->GetBitmap(*GetEmbeddedSprite(image));
}

Ref<SoundResource> Embedded::GetEmbeddedSound(const QString& sound, SoundType type) {
    return Make<SoundResource>(Instance(), Folder, sound, type);
}

Ref<SpeechResource> Embedded::GetEmbeddedSpeech(const QString& speech) {
    return Make<SpeechResource>(Instance(), Folder, speech);
}

Ref<FontResource> Embedded::GetEmbeddedFont(const QString& font, const QString& familyName) {
    // The last argument says that the letters aren't bold already.
    return Make<FontResource>(Instance(), Folder, font, familyName, false);
}

Ref<XmlResource> Embedded::GetEmbeddedXml(const QString& xml) {
    return Make<XmlResource>(Instance(), Folder, xml);
}

}
