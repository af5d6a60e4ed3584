/*
 * Reads a glossary from its XML resource and finds the entry that explains a word.
 * `Glossary::Init` takes the settings and the recording from the root, then `ReadEntries` makes
 * the entries in file order and hands them one running time, against which their phrases are
 * checked. Entries copy the recording and the default actor from the glossary, so both must be set
 * before the entries are read.
 */
#include "talkingtext/Glossary.h"

#include "files/Error.h"
#include "files/XmlDocument.h"
#include "files/XmlUtils.h"
#include "resources/ResourceFile.h"
#include "resources/SoundResource.h"

namespace Quenlow {

void Glossary::Init(ResourceFile& resources, const QString& folder, const QString& filename, Vocabulary* vocabulary,
                    FontDef& font, bool ignoreTimeCode) {
    using namespace XmlUtils;
    // Set ahead of the checks, so that a glossary without a usable file still has its font.
    TextFont = &font;
    if (!resources.VerifyResourceExists(folder, filename))
        return;
    const Ref<XmlDocument> document = resources.GetXml(*Make<Resource>(&resources, folder, filename));
    if (!document || Name(document->Root()) != "glossary")
        return;
    const pugi::xml_node root = document->Root();
    Actor = GetAttribute(root, "actor");
    DisableLookups = GetBoolAttribute(root, "disableLookups", false);
    // When time codes are ignored no recording is set: `Exists()` stays false, though the entries
    // are read and can be looked up.
    if (!ignoreTimeCode) {
        if (const QString source = GetAttribute(root, "AudioSource"); !source.isEmpty())
            Sound = Make<SoundResource>(&resources, folder, source, SoundType::Speech);
        else
            Error::WriteLine("glossary missing AudioSource");
    }
    if (const pugi::xml_node question = root.child("glossaryTermQuestion"))
        TermQuestion = Make<Paragraph>(question, vocabulary, Actor, ignoreTimeCode);
    else if (root.child("glosseryTermQuestion"))
        Error::WriteLine("Glossary.xml glossaryTermQuestion is misspelled!");
    ReadEntries(root, vocabulary, ignoreTimeCode);
    _isRead = true;
}

void Glossary::ReadEntries(const pugi::xml_node& root, Vocabulary* vocabulary, bool ignoreTimeCode) {
    double time = 0;
    for (const pugi::xml_node& child : root.children("entry")) {
        // Built before its key is checked, so an entry that is then dropped has still moved `time`
        // on for those behind it.
        const Ref<GlossaryEntry> entry = Make<GlossaryEntry>(*this, child, time, vocabulary, ignoreTimeCode);
        if (entry->Key.isEmpty())
            Error::WriteLine("Glossary entry missing key: " + entry->Definition->ToString());
        else if (Keys().contains(entry->Key))
            Error::WriteLine("Glossary - duplicate key: " + entry->Key);
        else
            _entries.push_back(entry);
    }
}

Ref<GlossaryEntry> Glossary::GetEntry(const QString& key) const {
    // `ReadEntries` compares keys only with keys, so another form may equal the key of a later
    // entry. With "cells" as a form of the first entry and the key of the second, this pass finds
    // the second.
    for (const Ref<GlossaryEntry>& entry : _entries)
        if (entry->Key == key)
            return entry;
    for (const Ref<GlossaryEntry>& entry : _entries)
        if (entry->KeyAlt.contains(key))
            return entry;
    return nullptr;
}

QStringList Glossary::Keys() const {
    QStringList keys;
    for (const Ref<GlossaryEntry>& entry : _entries)
        keys += entry->Key;
    return keys;
}

void GlossaryEntry::Init(const Glossary& glossary, const pugi::xml_node& element, double& time, Vocabulary* vocabulary,
                         bool ignoreTimeCode) {
    Sound = glossary.Sound;
    Key = XmlUtils::GetAttribute(element, "key");
    Actor = XmlUtils::GetAttribute(element, "actor", glossary.Actor);
    Icon = XmlUtils::GetAttribute(element, "icon");
    for (const QString& key : XmlUtils::GetAttribute(element, "alt").split(',', Qt::SkipEmptyParts))
        KeyAlt += key.trimmed();
    Definition = Make<Paragraph>(element, vocabulary, Actor, ignoreTimeCode);
    // After phrases at 0–2 and 2–5 `time` is 5. One that starts at 4 is then reported, but stays
    // in the definition and leaves `time` at 5.
    for (const Ref<Phrase>& phrase : Definition->GetPhrases()) {
        if (!phrase->TimeCode)
            continue;
        const auto [start, end] = *phrase->TimeCode;
        if (start >= time)
            time = end;
        else if (!ignoreTimeCode)
            Error::WriteLine("Frame.FrameStart < minFrameStart : " + phrase->ToString());
    }
}

}
