#pragma once

#include "core/Ref.h"
#include "resources/LanguageId.h"

#include <QString>
#include <QStringList>

#include <optional>

namespace Quenlow {

/// A text that the program shows or speaks. It keeps its English wording beside the translated one. Two texts are the
/// same only when they are the same object, however they read.
class TextResource : public Object {
public:
    void Init(const QString& text) { Init(LanguageId::UserLanguage, text); }
    void Init(LanguageId language, const QString& text);

    /// The shared empty text, and a single blank.
    static Ref<TextResource> Empty();
    static Ref<TextResource> Space();

    /// The current wording.
    const QString& Text() const { return _text ? *_text : _nativeText; }
    /// For translations; without a wording the native one is back.
    void SetText(const std::optional<QString>& text) { _text = text; }
    const QString& NativeText() const { return _nativeText; }
    LanguageId Language() const { return _language; }
    bool AltLanguageAssigned() const { return _text.has_value(); }
    QString ToString() const { return Text(); }

    /// A new text in which every `find` has been replaced, as placeholders such as "[user]" are.
    Ref<TextResource> ReplaceText(const QString& find, const QString& replace) const;

    /// A new text from several texts and strings, with a blank between them. Missing ones add nothing but the blank.
    template <class... Items>
    static Ref<TextResource> Concat(const Items&... items) {
        return Concat(QStringList{Wording(items)...}, true);
    }
    static Ref<TextResource> Concat(const QStringList& list, bool insertSpace);

    /// Sorts by the native wording: below 0 when this one comes first. Texts compare by character codes, with a string
    /// as people sort.
    int CompareTo(const TextResource& other) const { return _nativeText.compare(other._nativeText); }
    int CompareTo(const QString& other) const { return _nativeText.localeAwareCompare(other); }

private:
    static QString Wording(const TextResource* text) { return text ? text->Text() : QString(); }
    static QString Wording(const QString& text) { return text; }

    QString _nativeText;
    LanguageId _language = LanguageId::UserLanguage;
    std::optional<QString> _text;
};

}
