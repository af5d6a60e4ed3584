/*
 * Turns written words into keys and uses these to find recordings, syllables and loudness data
 * among the resources. `Init` has to run before sounds or syllables are looked up, since it sets
 * the folders and reads the syllable list; the static methods do without it. Recordings are
 * remembered weakly for each voice, so that callers who ask for the same word share one for as
 * long as somebody holds it.
 */
#include "talkingtext/Vocabulary.h"

#include "files/XmlDocument.h"
#include "files/XmlUtils.h"
#include "resources/ResourceFile.h"
#include "resources/SpeechResource.h"

#include <stdexcept>

namespace Quenlow {

namespace {

// Takes characters off both ends until one isn't in the set; those further inside stay. Text made
// up of nothing else becomes empty.
QString TrimAll(QStringView text, QStringView characters) {
    while (!text.isEmpty() && characters.contains(text.front()))
        text = text.mid(1);
    while (!text.isEmpty() && characters.contains(text.back()))
        text.chop(1);
    return text.toString();
}

}

void SyllableInfo::Init(SpeechResource& sound, const QStringList& syllables) {
    Sound = &sound;
    Syllables = syllables;
}

void Vocabulary::Init(ResourceFile& resources, const QString& folder, const QString& defaultActor) {
    _resources = &resources;
    _folder = folder;
    _defaultActor = defaultActor;
    _syllablesFolder = ResourceFile::Join(ResourceFile::Join(folder, defaultActor), "Syllables");
    ReadSyllables();
}

void Vocabulary::ReadSyllables() {
    const QString name = "syllables.xml";
    // Without a list, or with another root element, the map stays empty and `GetSyllable` finds
    // nothing.
    if (!_resources->VerifyResourceExists(_syllablesFolder, name))
        return;
    const Ref<XmlDocument> list = _resources->GetXml(*Make<Resource>(_resources, _syllablesFolder, name));
    if (!list || XmlUtils::Name(list->Root()) != "Syllables")
        return;
    for (const pugi::xml_node& word : list->Root().children("word")) {
        const QString id = XmlUtils::GetAttribute(word, "id");
        // The key is the word without its hyphens, while the value keeps them, as they mark the
        // syllables and belong to the file name. Two ways to divide one word, such as "teach-er"
        // and "tea-cher", therefore collide and throw.
        const QString key = QString(id).remove('-');
        if (!id.isEmpty() && !_syllables.emplace(key, id).second)
            throw std::invalid_argument("Vocabulary: duplicate key " + key.toStdString());
    }
}

// The order matters: quotation marks go first, so that the mark inside them becomes the last
// character. “Don’t!” turns into don’t!, then don’t, then don't. A word of nothing but such marks
// gives an empty key.
QString Vocabulary::CreateKey(const QString& word) {
    QString key = TrimAll(word.trimmed().toLower(), u"\"“”–—-•…").trimmed();
    if (key.isEmpty())
        return {};
    if (QStringView(u"!,-.:;?–—•…˜~").contains(key.back()))
        key.chop(1);
    key.replace(u'’', '\'').replace(u'‘', '\'');
    // Single quotation marks and apostrophes are alike by now, so those at the ends go and those
    // inside stay: 'cat' becomes cat, but don't keeps its own.
    key = TrimAll(key, u"'");
    key.removeIf([](QChar c) { return QStringView(u"!?\"“”®()—–-").contains(c); });
    // Comes after hyphens were removed, so that the one put in for the colon survives:
    // "read^alt:red" becomes "read^alt-red", which `KeyForSoundFile` understands.
    key.replace(':', '-');
    if (key.endsWith('.'))
        key.chop(1);
    return key.trimmed();
}

QString Vocabulary::KeyForSoundFile(const QString& key) {
    const qsizetype mark = key.indexOf("^alt");
    // In "read^alt-red" the mark is at 4 and the separator at 8, so the name starts at 9: "red".
    // The size is checked before the separator is read, and something must follow it; "read^alt1"
    // stays whole and has a recording of its own.
    if (mark > 0 && key.size() > mark + 5 && (key[mark + 4] == ':' || key[mark + 4] == '-'))
        return key.mid(mark + 5);
    return key;
}

Ref<SpeechResource> Vocabulary::GetSound(const QString& actor, const QString& key) {
    const QString name = KeyForSoundFile(key);
    if (name.isEmpty())
        return nullptr;
    const QString voice = actor.isEmpty() ? _defaultActor : actor;
    auto& recordings = _recordings[voice];
    // An entry may outlive its recording; then the lookup goes on as if there were none.
    if (const auto found = recordings.find(name); found != recordings.end())
        if (const Ref<SpeechResource> recording = found->second.Lock())
            return recording;
    const QString folder = ResourceFile::Join(_folder, voice), filename = name + ".mp3";
    // A miss isn't remembered, so the next call looks for the file again.
    if (!_resources->VerifyResourceExists(folder, filename))
        return nullptr;
    const Ref<SpeechResource> recording = Make<SpeechResource>(_resources, folder, filename, Make<TextResource>(name));
    // Dead entries are swept out whenever one is added, which keeps the map from growing with
    // every word ever spoken.
    std::erase_if(recordings, [](const auto& entry) { return !entry.second; });
    recordings[name] = recording;
    return recording;
}

Ref<SyllableInfo> Vocabulary::GetSyllable(const QString& key) const {
    // A word that borrows another one's recording, such as "read^alt-red", gets no syllables.
    if (KeyForSoundFile(key) != key)
        return nullptr;
    if (const auto found = _syllables.find(key); found != _syllables.end())
        return Make<SyllableInfo>(*Make<SpeechResource>(_resources, _syllablesFolder, found->second + ".mp3"),
                                  found->second.split('-'));
    if (!key.contains('\''))
        return nullptr;
    // The list may hold the word without its apostrophe. All of them are removed at once, so this
    // calls itself only one level deep. "teacher's" finds "teach-er-s", and its last syllable
    // becomes "’s", so that the pieces are as long as the written word again. The object is made
    // anew for each call, so the list itself stays unchanged.
    const Ref<SyllableInfo> syllables = GetSyllable(QString(key).remove('\''));
    if (syllables && key.endsWith("'s") && syllables->Syllables.size() >= 2 && syllables->Syllables.back() == "s")
        syllables->Syllables.back() = QStringLiteral("’s");
    return syllables;
}

Ref<Resource> Vocabulary::GetMusicSyncFile(const SoundResource* recording) {
    if (!recording || recording->Filename().isEmpty() || !recording->File())
        return nullptr;
    // The ending is added to the full file name: "a.mp3" has its data in "a.mp3.sync", in the same
    // folder.
    const QString name = recording->Filename() + ".sync";
    if (!recording->File()->VerifyResourceExists(recording->Folder(), name))
        return nullptr;
    return Make<Resource>(recording->File(), recording->Folder(), name);
}

QByteArray Vocabulary::GetMusicSyncInfo(const Resource* file) {
    if (!file || !file->File() || !file->File()->VerifyResourceExists(file->Folder(), file->Filename()))
        return {};
    return file->File()->GetBytes(*file);
}

const QStringList& Vocabulary::HeteronymList() {
    // Split at single blanks, so each piece of the literal but the last has to end with one, or
    // two words would run together. Keys are compared whole: one with an ending such as "^noun"
    // doesn't match.
    static const QStringList list =
        QString("address addresses affect alternate alternates attribute attributes bass bow bowed buffet close "
                "combine combines conduct conflict conflicts console consoles content contest contests contract "
                "contracts convert converse convict convicts deliberate desert deserts dove excuse excuses house "
                "houses incense intern invalid laminate lather lead live minute moderate multiply number nun object "
                "pasty pate perfect periodic permit present primer produce project projects pussy raven read rebel "
                "record records refuse relay rerun reside resign resume secrete secreted separate sewer slough sow "
                "subject tear use uses wind wound")
            .split(' ');
    return list;
}

}
