#pragma once

#include "core/Ref.h"

#include <QByteArray>
#include <QStringList>

#include <map>

namespace Quenlow {

class Resource;
class ResourceFile;
class SoundResource;
class SpeechResource;

/// A word spoken syllable by syllable.
class SyllableInfo : public Object {
public:
    void Init(SpeechResource& sound, const QStringList& syllables);

    Ref<SpeechResource> Sound;
    QStringList Syllables;
};

/// Finds the recordings of single words, by voice and key. A key is the word in lower case without punctuation; words
/// that are written alike but spoken differently carry an ending such as "^verb_past".
class Vocabulary : public Object {
public:
    /// Reads the list of syllables. Throws `std::invalid_argument` when it holds a word twice.
    void Init(ResourceFile& resources, const QString& folder, const QString& defaultActor);

    const QString& Folder() const { return _folder; }

    static QString CreateKey(const QString& word);
    /// What the word's recording is called: "read^alt-red" sounds like "red".
    static QString KeyForSoundFile(const QString& key);
    /// Null when the voice hasn't recorded the word. Without a voice the default one speaks.
    Ref<SpeechResource> GetSound(const QString& actor, const QString& key);
    Ref<SpeechResource> GetSound(const QString& key) { return GetSound({}, key); }
    /// Null for a word that isn't on the list.
    Ref<SyllableInfo> GetSyllable(const QString& key) const;

    /// How loud a recording of music is, one byte for each frame.
    static Ref<Resource> GetMusicSyncFile(const SoundResource* recording);
    static QByteArray GetMusicSyncInfo(const Resource* file);

    /// Words that are written alike but have several meanings.
    static const QStringList& HeteronymList();
    static bool IsHeteronym(const QString& key) { return HeteronymList().contains(key); }

private:
    void ReadSyllables();

    Ref<ResourceFile> _resources;
    QString _folder, _defaultActor, _syllablesFolder;
    /// "teachers" -> "teach-er-s"
    std::map<QString, QString> _syllables;
    /// By voice and file name. Whoever uses a recording keeps it.
    std::map<QString, std::map<QString, Weak<SpeechResource>>> _recordings;
};

}
