/*
 * Builds texts: plain ones, two shared constants, and new ones derived from existing wordings,
 * which leave their source as it was.
 */
#include "resources/TextTable.h"

namespace Quenlow {

void TextResource::Init(LanguageId language, const QString& text) {
    _language = language;
    _nativeText = text;
    _text = text;
}

Ref<TextResource> TextResource::Empty() {
    static const Ref<TextResource> text = Make<TextResource>(LanguageId::DoNotLocalize, "");
    return text;
}

Ref<TextResource> TextResource::Space() {
    static const Ref<TextResource> text = Make<TextResource>(LanguageId::DoNotLocalize, " ");
    return text;
}

// The current wording, translated or not, becomes the native wording of the new text.
Ref<TextResource> TextResource::ReplaceText(const QString& find, const QString& replace) const {
    return Make<TextResource>(_language, QString(Text()).replace(find, replace));
}

Ref<TextResource> TextResource::Concat(const QStringList& list, bool insertSpace) {
    QString text;
    // A blank needs something before it: "", "a", "", "b" give "a", two blanks and "b".
    for (const QString& item : list)
        text += (insertSpace && !text.isEmpty() ? " " : "") + item;
    return Make<TextResource>(text);
}

Ref<TextResource> MakeNamedText(LanguageId language, const char* name, const char* wording) {
    if (wording)
        return Make<TextResource>(language, QString::fromUtf8(wording));
    QString text;
    // A capital gets a blank only after a small letter or digit: "Page2Up" reads "Page2 Up", but
    // "TVGuide" stays whole.
    for (QChar letter : QString(name)) {
        if (letter.isUpper() && !text.isEmpty() && (text.back().isLower() || text.back().isDigit()))
            text += ' ';
        text += letter;
    }
    return Make<TextResource>(language, text);
}

}
